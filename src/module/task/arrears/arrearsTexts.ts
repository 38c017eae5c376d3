/*
 * Words what the arrears screen says about empty lists, shops, sellers and payments, and decides
 * how sellers are searched and which phone numbers can be dialled.
 */
import type { ArrearsVisit, FilterTrouble } from "./ArrearsVisit";
import type { ArrearsSellerItem } from "./adapters";

export function emptyText(trouble: FilterTrouble | undefined, providerName: string): string {
  const texts = {
    loading: "正在加载筛选条件…",
    unavailable: `${providerName}服务暂时不可用，请稍后重试`,
    failed: "门店加载失败，请点击上方重试",
  };
  return trouble ? texts[trouble] : "当前周期暂无欠款客户";
}

export function shopLabel({ trouble, store }: ArrearsVisit): string {
  // During a reload with filters already there, the chosen shop's name stays instead.
  if (trouble === "loading" && !store.filtersReady) return "门店加载中";
  if (trouble === "unavailable") return `${store.providerName}不可用`;
  return trouble === "failed" ? "加载失败，重试" : store.shopName || "选择门店";
}

export const ALL_SELLERS = "全部店员";

/**
 * Without a code the name stands alone, and without either the id does.
 */
export const sellerLabel = ({ id, name, code }: ArrearsSellerItem): string =>
  code ? `${code}，${name}` : name || id;

/**
 * A blank search matches every seller, since any text includes "".
 */
export const matchesSeller = ({ name, code }: ArrearsSellerItem, search: string): boolean =>
  `${name} ${code}`.toLowerCase().includes(search.trim().toLowerCase());

/** A whole date goes without its century. */
export const lastPaidText = (date: string): string =>
  `最近回款 ${/^\d{4}-\d\d-\d\d$/.test(date) ? date.slice(2) : date}`;

/** Undefined for anything that can't be dialled. */
export function dialableNumber(phone = ""): string | undefined {
  // "139 0000-3001" becomes "13900003001"; a plus sign stays and fails the test below.
  const digits = phone.replace(/[\s-]/g, "");
  return /^\d{7,15}$/.test(digits) ? digits : undefined;
}
