/*
 * Reads the server's answer about a customer into a checked record and turns parts of it into
 * display text. The types are derived from the reader, so a field added there reaches the
 * components at once.
 */
import {
  asDate,
  asFlag,
  asList,
  asNumber,
  asOptionalRecord,
  asRecord,
  asRows,
  asText,
  type Checked,
} from "@/core/reading/answer";

/**
 * Must accept `{}` too, since that gives the record shown before the first answer; the lists read
 * with `asRows` are then empty arrays.
 */
export const readDetail = asRecord({
  name: asText,
  city: asText,
  lastServeDate: asDate,
  isCollected: asFlag,
  wxContactInfo: asOptionalRecord({ avatar: asText }),
  customerInfo: asOptionalRecord({ tags: asList(asList(asText)) }),
  realMobile: asText,
  /** Masked: what somebody without the permission reads. */
  mobile: asText,
  hasPermission: asFlag,
  bindWeComUsers: asRows({ roleName: asText, userName: asText }),
  wxContacts: asRows({ nickName: asText, bindTag: asText }),
  snAndSysTypes: asRows({ sysTypeName: asText, snShort: asText }),
  shopInfos: asRows({
    sysType: asNumber,
    shopName: asText,
    address: asText,
    revenueLevel: asNumber,
    receiptActiveLevel: asNumber,
    clerkNum: asNumber,
    owingGoods: asNumber,
  }),
  addressList: asRows({ addressType: asText, detailAddress: asText }),
  belongName: asText,
  formalDate: asDate,
  sourceName: asText,
});

export type CustomerDetail = Checked<typeof readDetail>;
export type Shop = CustomerDetail["shopInfos"][number];

export const titleOf = ({ city, name = "" }: CustomerDetail): string =>
  city ? `${city}-${name}` : name;

type Names = Partial<Record<number, string>>;

/**
 * The keys are powers of two, and a shop is looked up by its exact value: a sum such as 3 has no
 * name here.
 */
const PRODUCT_LINES: Names = {
  1: "Mivra",
  2: "Quenda",
  4: "Corvane",
  8: "Fabrel",
  16: "Wistra",
  32: "Nubra",
  64: "Memora",
  128: "Velmot",
};

// Unlike on the list's card, a revenue level can be E here, and 欠货模式 is only off or on.
const LEVELS: Names = ["A", "B", "C", "D", "E"];
const OWING_GOODS: Names = ["停用", "启用"];

/**
 * Code 0 is a real entry, the first name; only a missing or unknown code gives "-".
 */
const nameOf = (names: Names, code = -1) => names[code] ?? "-";

/** undefined for a shop without a product line; "" for an unknown line. */
export const productLineOf = ({ sysType }: Shop): string | undefined =>
  sysType ? (PRODUCT_LINES[sysType] ?? "") : undefined;

/**
 * Both levels always appear, the other two only when sent, and 0 clerks counts as sent. With
 * `revenueLevel` 4 and `owingGoods` 1 alone, the result is 等级：E, 小票活跃：- and 欠货模式：启用.
 */
export function figuresOf({ revenueLevel, receiptActiveLevel, clerkNum, owingGoods }: Shop) {
  return [
    `等级：${nameOf(LEVELS, revenueLevel)}`,
    `小票活跃：${nameOf(LEVELS, receiptActiveLevel)}`,
    ...(clerkNum === undefined ? [] : [`店员数：${clerkNum}`]),
    ...(owingGoods === undefined ? [] : [`欠货模式：${nameOf(OWING_GOODS, owingGoods)}`]),
  ];
}
