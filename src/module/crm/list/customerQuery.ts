import { CommonStore } from "@/session/commonStore";
import { sortEnum } from "@/session/enums/formalCustomer";
import type { IFilterData } from "../taskEnums";
import type { SortItem } from "./BatchListStore";

// How the filter values of the customer lists become fields of a request.

const bothWays = (what: string, orderBy: string, down: sortEnum, up: sortEnum): SortItem[] => [
  { key: down, title: `按${what}倒序`, orderBy, orderByDesc: true },
  { key: up, title: `按${what}升序`, orderBy, orderByDesc: false },
];

export const CUSTOMER_SORTS = [
  ...bothWays("成交时间", "formal_date", sortEnum.formal_date, sortEnum.formal_date_asc),
  ...bothWays("设备数", "device_num", sortEnum.device_num, sortEnum.device_num_asc),
  ...bothWays("店员数", "clerk_num", sortEnum.clerk_num, sortEnum.clerk_num_asc),
];

/** The field that carries the product line of each chosen device type. */
const LINE_FIELDS = {
  devType: "sysTypeBit",
  excludeDevType: "excludeSysTypeBit",
  recommendDevType: "recommendSysTypeBit",
} as const;

type ProductField = keyof typeof LINE_FIELDS;
export const PRODUCT_FIELDS = Object.keys(LINE_FIELDS) as ProductField[];

/** The bit of the chosen device type's product line; "" without a choice or a known line. */
export function getSysTypeBit(values: IFilterData = {}, field = "devType"): string | number {
  if (values[field] === undefined) return "";
  const devices = CommonStore.sysDevTypeList.flatMap((line) => line.devTypeList);
  return devices.find((device) => device.codeValue === values[field])?.sysTypeBit ?? "";
}

/**
 * Each product choice with its line's bit; a bit already in the values wins. A whole line ("all_8")
 * isn't a device type, so only its bit filters the list.
 */
export function productFields(values: IFilterData, fields: ProductField[]): IFilterData {
  const sent: IFilterData = {};
  for (const field of fields) {
    const lineField = LINE_FIELDS[field];
    sent[lineField] = values[lineField] || getSysTypeBit(values, field);
    if (String(values[field]).includes("all_")) sent[field] = "";
  }
  return sent;
}

/** For an empty multiple choice the server expects null, not an empty list. */
export const listOrNull = (chosen: unknown): unknown[] | null =>
  Array.isArray(chosen) && chosen.length > 0 ? [...chosen] : null;

/** Turns filter values into what every query of "customer-list" sends, except for 交接获得. */
export function customerFields(values: IFilterData, products: ProductField[]): IFilterData {
  const { deviceNumberRange, ...others } = values;
  const devices = listOrNull(deviceNumberRange);
  return {
    ...others,
    ...productFields(values, products),
    ...(devices && { deviceNumMin: devices[0], deviceNumMax: devices[1] }),
    revenueLevels: listOrNull(values.revenueLevels),
    includeNotServe: Boolean(values.includeNotServe),
  };
}
