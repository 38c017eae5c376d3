import type { Envelope } from "@/core/http/jxFetch";
import { refused, refusedByCode } from "@/core/log/failure";
import {
  anything,
  filledText,
  finiteNumber,
  flag,
  isFilledText,
  isRecord,
  list,
  map,
  mismatch,
  nullable,
  oneOf,
  optional,
  parse,
  record,
  safeCount,
  text,
  trimmedText,
  where,
  withDefault,
} from "@/core/reading/answer";
import { getKnownCapabilities } from "../../capability";
import type { CurrentUser } from "../../user";
import { readFrom } from "../request";

// Reads of the business system. Only the fields named here are passed on.

type User = CurrentUser | null | undefined;

const r1Failure = () => new Error("r1_business_contract_invalid");
const r2Failure = () => new Error("r2_business_contract_invalid");

const textOrEmpty = withDefault(text, "");
const zeroOrOne = oneOf([0, 1]);

const businessContext = record({
  providerType: oneOf(["MVR", "QNDA"]),
  providerName: trimmedText,
  unitId: trimmedText,
  unitName: text,
  staffId: trimmedText,
  staffName: text,
  shops: list(
    record({
      shopId: trimmedText,
      shopName: text,
      shopType: text,
      isDefault: zeroOrOne,
      enabled: zeroOrOne,
    }),
  ),
  permissions: optional(
    record({
      customerDetail: flag,
      customerBalance: flag,
      customerSales: flag,
      customerFulfillment: flag,
      customerAnalytics: flag,
    }),
  ),
  displayPolicy: optional(
    record({
      balanceScope: oneOf(["CURRENT_SHOP", "ALL_VISIBLE_SHOPS"]),
      fulfillmentMode: oneOf(["DELIVERY", "ORDER"]),
      currencySymbol: trimmedText,
      amountVisible: flag,
    }),
  ),
  capabilities: map(list(anything), (codes) => getKnownCapabilities(codes as string[])),
});

/** The id as a string. Only the older Mivra contract may send just the number. */
function customerIdOf(user: User, customerIdText: unknown, id: unknown): string {
  const numeric = Number.isSafeInteger(id) ? String(id) : undefined;
  if (isFilledText(customerIdText)) {
    const customerId = customerIdText.trim();
    return numeric === undefined || numeric === customerId ? customerId : mismatch(".id");
  }
  const isLegacy = user?.contractMode === "LEGACY_MVR" && user.providerType === "MVR";
  return isLegacy && numeric && Number(id) > 0 ? numeric : mismatch(".customerIdText");
}

const businessCustomer = (user: User) =>
  map(
    record({
      customerIdText: anything,
      id: anything,
      name: text,
      mobile: textOrEmpty,
      address: textOrEmpty,
      vipCode: textOrEmpty,
      shopIdText: textOrEmpty,
      shopName: textOrEmpty,
      sellerStaffIdText: textOrEmpty,
      sellerName: textOrEmpty,
      avatar: textOrEmpty,
    }),
    ({ customerIdText, id, name, shopIdText, sellerStaffIdText, ...sameNames }) => ({
      customerId: customerIdOf(user, customerIdText, id),
      customerName: name,
      shopId: shopIdText,
      sellerStaffId: sellerStaffIdText,
      ...sameNames,
    }),
  );

const customerSales = record({
  totalAmount: withDefault(finiteNumber, null),
  lastOrderDate: textOrEmpty,
  bound: withDefault(flag, false),
});

const businessCustomerSaleSummary = (user: User) => {
  const customer = businessCustomer(user);
  return (row: unknown) => ({ ...customer(row), ...customerSales(row) });
};

export const parseBusinessContext = (data: unknown) => parse(businessContext, data, r1Failure);

/** An empty list may come without its count. */
export const parseBusinessCustomerList = (data: unknown, user: User) =>
  parse(
    map(
      record({ rows: list(businessCustomer(user)), count: optional(safeCount) }),
      ({ rows, count: total = rows.length === 0 ? 0 : mismatch(".count") }) => ({ rows, total }),
    ),
    data,
    r1Failure,
  );

export const parseBusinessCustomerSaleSummaryList = (data: unknown, user: User) =>
  parse(
    record({ rows: list(businessCustomerSaleSummary(user)), total: safeCount }),
    data,
    r1Failure,
  );

const product = record({
  styleId: filledText,
  styleCode: text,
  styleName: text,
  salePrice: nullable(finiteNumber),
  totalInvnum: safeCount,
  thumbnailUrl: nullable(text),
  originUrl: nullable(text),
  skus: list(
    record({
      matId: nullable(where(finiteNumber, Number.isInteger)),
      matIdText: filledText,
      colorName: text,
      sizeName: text,
      // Negative when stock is owed, a fraction for cloth.
      invnum: finiteNumber,
    }),
  ),
});

export const parseBusinessProductSearch = (data: unknown, requestedPage: number) =>
  parse(
    record({
      pageNo: where(safeCount, (page) => page >= 1 && page === requestedPage),
      total: safeCount,
      items: list(product),
    }),
    data,
    r2Failure,
  );

/** Data is read from a success only; an answer with a positive code is passed on as it came. */
export function normalizeR1Success<T>(answer: unknown, parseData: (data: unknown) => T) {
  if (!isRecord(answer) || typeof answer.code !== "number") throw refused("code", r1Failure());
  if (answer.code !== 0) return refusedByCode(answer.code, answer as Envelope<T>);
  if (answer.data === null || answer.data === undefined) throw refused("data", r1Failure());
  return { ...answer, data: parseData(answer.data) } as Envelope<T>;
}

export const getBusinessCustomerList = async (query: object, user: User) =>
  normalizeR1Success(await readFrom("/api/workphone/customer/list", query), (data) =>
    parseBusinessCustomerList(data, user),
  );

export const getBusinessCustomerSaleSummaries = async (query: object, user: User) =>
  normalizeR1Success(await readFrom("/api/workphone/customer/sale-list", query), (data) =>
    parseBusinessCustomerSaleSummaryList(data, user),
  );

export const getBusinessContext = async (sessionId?: string) =>
  normalizeR1Success(
    await readFrom("/api/workphone/business/context", { sessionId }),
    parseBusinessContext,
  );

export async function getBusinessProductSearch({
  keyword,
  pageNo = 1,
}: {
  keyword?: string;
  pageNo?: number;
}) {
  const isKeyword = keyword === undefined || typeof keyword === "string";
  if (!isKeyword || !Number.isSafeInteger(pageNo) || pageNo < 1) {
    throw new Error("r2_business_request_invalid");
  }
  return normalizeR1Success(
    await readFrom("/api/workphone/product/search", { keyword, pageNo }),
    (data) => parseBusinessProductSearch(data, pageNo),
  );
}
