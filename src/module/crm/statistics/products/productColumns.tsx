/*
 * Builds the columns of the product sales tables from the shared header. The tab names the first
 * column; each amount gets totals under its label and a second line in its cells, both looked up
 * by the column's key. Every call returns new column objects, so the shared ones stay as they are.
 */
import type { Columns, TableRow } from "@/component/table/types";
import { colors } from "@/core/look/colors";
import { asFigure } from "@/core/numbers/figure";
import { productSellTableHeader } from "../columns";
import { renderRateInfo } from "../renderRateInfo";

export enum EProductSellTabKey {
  SYSTEM = "system",
  PRODUCT = "product",
}

/**
 * The first is the tab the card starts on, and `statType` goes into the requests as it stands.
 */
export const tabItems = [
  { key: EProductSellTabKey.SYSTEM, title: "产品线", statType: 0 },
  { key: EProductSellTabKey.PRODUCT, title: "产品", statType: 1 },
] as const;

export type ProductTab = (typeof tabItems)[number];

type FieldPairs = Partial<Record<string, [first: string, second: string]>>;

/** The two fields of the total row that stand under a column's label. */
export const headerValueMap: FieldPairs = {
  newCustomerMoney: ["newCustomerCount", "newCustomerMoney"],
  oldCustomerMoney: ["oldCustomerCount", "oldCustomerMoney"],
  shouldRenewMoney: ["shouldRenewCount", "shouldRenewMoney"],
  alreadyRenewMoney: ["alreadyRenewMoney", "alreadyRenewRatio"],
};

/** The two fields of a row that stand under an amount. */
const SECOND_LINES: FieldPairs = {
  newCustomerMoney: ["newCustomerCount", "newCustomerMoneyRatio"],
  oldCustomerMoney: ["oldCustomerCount", "oldCustomerMoneyRatio"],
  shouldRenewMoney: ["shouldRenewCount", "shouldRenewDeviceCount"],
  alreadyRenewMoney: ["alreadyRenewCount", "alreadyRenewRatio"],
};

/**
 * A figure that is missing counts as 0, so before a total row has arrived the header shows zeros.
 */
const figureOf = (row: object, field: string) => asFigure((row as TableRow)[field]) ?? 0;

function amountExtras(key: string, totalRow: object) {
  const [totals, secondLine] = [headerValueMap[key], SECOND_LINES[key]];
  if (!totals || !secondLine) return undefined;
  // Despite its name, `rate` isn't a ratio for `shouldRenewMoney`: there it holds the number of
  // devices.
  const [count, rate] = secondLine;
  // The column's own field is money, which comes in ten thousands.
  const written = (field: string) => `${figureOf(totalRow, field)}${field === key ? "w" : ""}`;
  // With a count of 3 and money of 12, `newCustomerMoney` reads "3/12w". For `alreadyRenewMoney`
  // the money stands first, so 12 and a ratio of 50 read "12w/50".
  return {
    value: totals.map(written).join("/"),
    // The label's text is fixed from the total row, while this reads the same column's second line
    // from the row being drawn.
    renderCellExtra: (row: object) =>
      renderRateInfo(figureOf(row, count), figureOf(row, rate), colors.fontGray, colors.fontGray),
  };
}

/**
 * The first column gets neither `sort` nor extras. A later column without an entry in the maps
 * gets only `sort`, since spreading undefined adds nothing.
 */
export const getProcessedHeaders = (
  totalRow: object = {},
  tabKey: string = EProductSellTabKey.SYSTEM,
  sort = false,
): Columns =>
  productSellTableHeader.map((column, index) =>
    index === 0
      ? { ...column, label: tabKey === EProductSellTabKey.PRODUCT ? "产品" : "产品线" }
      : { ...column, sort, ...amountExtras(column.key, totalRow) },
  );
