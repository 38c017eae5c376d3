/*
 * Builds the arrears query and turns raw answers into typed rows, shops and sellers. Each response
 * adapter takes the content out of its envelope and maps the list inside it item by item. Bad
 * amounts become 0 and missing names become empty text, whereas an item id that is missing or
 * contradictory throws, which loses the whole answer and not just that item.
 */
import { refused } from "@/core/log/failure";
import { fieldsOf, isPositiveWhole } from "@/core/reading/answer";

// What the arrears calls send and answer. Ids come as strings and, from older servers, as numbers:
// an answer in which the two disagree is refused, or a statement could go to the wrong shop.

export interface ArrearsRow {
  /**
   * Taken from `customerIdText` or, without it, from `dwid` as text.
   */
  customerId: string;
  /** The business system's older id. */
  dwid?: number;
  name: string;
  /** Owed within the period. All amounts are in 元. */
  arrears: number;
  totalArrears: number;
  prepaid: number;
  /** Days since the customer last took goods. */
  idleDays?: number;
  phone?: string;
  lastPaidDate?: string;
}

export interface ArrearsShopItem {
  id: string;
  name: string;
}

export interface ArrearsSellerItem extends ArrearsShopItem {
  /** The staff number. */
  code: string;
}

interface ArrearsFilter {
  prodate1: string;
  prodate2: string;
  shopId?: string | number | undefined;
  sellerId?: string | undefined;
  pageNo?: number;
  pageSize?: number;
}

/**
 * Asks for page 1 of 20 rows unless told otherwise. A blank or missing id is left out as a key,
 * not sent empty; a `shopId` of 12 is sent as "12".
 */
export function buildArrearsQuery(filter: ArrearsFilter) {
  const { prodate1, prodate2, pageNo = 1, pageSize = 20, sellerId } = filter;
  const shopId = toText(filter.shopId);
  const chosen = { ...(shopId && { shopId }), ...(sellerId && { sellerId }) };
  return { prodate1, prodate2, pageNo, pageSize, ...chosen };
}

type Fields = Record<string, unknown>;

/**
 * Accepts an answer wrapped in `data` as well as a bare one.
 */
const contentOf = (envelope: unknown) => fieldsOf(fieldsOf(envelope).data ?? envelope);
/**
 * Anything other than an array reads as an empty list.
 */
const listOf = (value: unknown): Fields[] => (Array.isArray(value) ? value.map(fieldsOf) : []);

const toText = (value: unknown) => String(value ?? "");
/**
 * "12.5" gives 12.5; "abc", null and infinite values give 0.
 */
const toNum = (value: unknown) => (Number.isFinite(Number(value)) ? Number(value) : 0);
/**
 * Trims, and turns blank text into undefined. A number gives undefined too.
 */
const nonEmptyText = (value: unknown) => (typeof value === "string" && value.trim()) || undefined;

/**
 * 88 becomes "88", while 0 and 12.5 give undefined.
 */
const safeLegacyIdText = (value: unknown) =>
  nonEmptyText(value) ?? (isPositiveWhole(value) ? String(value) : undefined);

/**
 * Returns the error for the caller to throw, which lets TypeScript see that `id` is set after the
 * check in `requiredId`.
 */
const invalidId = (kind: string, why: string) =>
  refused(`${kind} id`, new Error(`arrears_${kind}_id_${why}`));

/**
 * Compares both forms as text: " 88 " and 88 agree on "88", "88" and 89 throw. If just one is
 * there it is used, and if neither is, the result is undefined.
 */
function compatibleId(kind: string, idText: unknown, olderId: unknown): string | undefined {
  const [id, older] = [nonEmptyText(idText), safeLegacyIdText(olderId)];
  if (id && older && id !== older) throw invalidId(kind, "mismatch");
  return id ?? older;
}

function requiredId(kind: string, idText: unknown, olderId?: unknown): string {
  const id = compatibleId(kind, idText, olderId);
  if (!id) throw invalidId(kind, "required");
  return id;
}

/**
 * Without a boolean `businessAvailable`, only an `mvrBound` of exactly false means unavailable.
 */
const isBusinessAvailable = ({ businessAvailable, mvrBound }: Fields) =>
  typeof businessAvailable === "boolean" ? businessAvailable : mvrBound !== false;

export function adaptArrearsRow(raw: Fields): ArrearsRow {
  // Checked before the id is worked out, so a `dwid` of 12.5 counts as missing and can't become
  // the customer's id.
  const dwid = isPositiveWhole(raw.dwid) ? raw.dwid : undefined;
  const phone = toText(raw.phone);
  const lastPaidDate = toText(raw.lastPaidDate).trim();
  // The spreads leave an optional field out entirely instead of setting it to undefined. An
  // `idleDays` of 0 is kept, as only null and undefined count as missing.
  return {
    customerId: requiredId("customer", raw.customerIdText, dwid),
    ...(dwid !== undefined && { dwid }),
    name: toText(raw.name),
    arrears: toNum(raw.arrears),
    totalArrears: toNum(raw.totalArrears),
    prepaid: toNum(raw.prepaid),
    ...(raw.idleDays !== undefined && raw.idleDays !== null && { idleDays: toNum(raw.idleDays) }),
    ...(phone && { phone }),
    ...(lastPaidDate && { lastPaidDate }),
  };
}

export function adaptArrearsResponse(envelope: unknown) {
  const data = contentOf(envelope);
  return {
    list: listOf(data.rows).map(adaptArrearsRow),
    total: toNum(data.total),
    businessAvailable: isBusinessAvailable(data),
  };
}

export function adaptArrearsShopResponse(envelope: unknown) {
  const data = contentOf(envelope);
  const shops: ArrearsShopItem[] = listOf(data.shops).map((shop) => ({
    id: requiredId("shop", shop.shopIdText, shop.id),
    name: toText(shop.name),
  }));
  // May be missing, but two forms that disagree still refuse the answer, even if the shops are
  // fine.
  const defaultShopId = compatibleId("default_shop", data.userShopIdText, data.userShopId);
  return { businessAvailable: isBusinessAvailable(data), defaultShopId, shops };
}

export function adaptArrearsSellerResponse(envelope: unknown) {
  // Checked first, or a failed answer without `sellers` would pass for an empty list. A missing
  // code counts as success.
  if ((fieldsOf(envelope).code ?? 0) !== 0) throw new Error("arrears_seller_load_failed");
  const data = contentOf(envelope);
  const sellers: ArrearsSellerItem[] = listOf(data.sellers).map((seller) => ({
    id: requiredId("seller", seller.id),
    name: toText(seller.name),
    code: toText(seller.code),
  }));
  return { defaultSellerId: nonEmptyText(data.userSellerIdText), sellers };
}
