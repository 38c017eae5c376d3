/*
 * Defines the customer fields of the binding screen and the texts its card shows for them.
 */
import { asFlag, asId, asNumber, asText, type Checked, type record } from "@/core/reading/answer";

/** A customer as the binding screen lists it. Pelmar's have a `categoryLine` instead of figures. */
export const customerSaleFields = {
  id: asId,
  name: asText,
  mobile: asText,
  /** It has a WeChat contact already. */
  bound: asFlag,
  totalAmount: asNumber,
  currencySymbol: asText,
  amountVisible: asFlag,
  lastOrderDate: asText,
  categoryLine: asText,
};

export type CustomerSaleItem = Checked<ReturnType<typeof record<typeof customerSaleFields>>>;

export function maskMobile(mobile: string | undefined): string {
  if (!mobile) return "暂无手机号";
  // With 11 characters the first three and last four stay: 13912345678 becomes 139****5678. Other
  // lengths are shown whole.
  return mobile.length === 11 ? `${mobile.slice(0, 3)}****${mobile.slice(7)}` : mobile;
}

/**
 * Skips the century, so "2024-03-05 10:00" gives "24-03-05".
 */
export const fmtLastOrder = (date: string | undefined): string =>
  /^\d\d(\d\d-\d\d-\d\d)/.exec(date ?? "")?.[1] ?? (date || "-");

export function saleAmount({ amountVisible, totalAmount, currencySymbol }: CustomerSaleItem) {
  // Hidden comes before missing; an undefined flag counts as visible.
  if (amountVisible === false) return { text: "***", isShown: false };
  if (totalAmount === undefined) return { text: "-", isShown: false };
  return { text: `${currencySymbol || "￥"}${totalAmount}`, isShown: true };
}
