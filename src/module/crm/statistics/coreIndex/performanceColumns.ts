/*
 * Defines the columns of the performance tables, with keys that name fields of their rows. KINDS
 * describes the three kinds of performance once, and both V2 lists are built from it: departments
 * show the rate beneath the amount, staff in a separate column. A change to KINDS therefore
 * reaches both tables.
 */
import { sharedColumns, type TableColumn } from "@/component/table/types";

// The column lists of the performance screens.

/** In ten thousands with one decimal and without a unit: 123456 is "12.3". */
export function formatNumberExtended(amount: unknown): string {
  // parseFloat reads the leading number and ignores what follows, so null and plain words give
  // NaN. NaN and 0 are both falsy and end as "0", whereas a small amount such as 400 gives "0.0".
  const number = Number.parseFloat(String(amount));
  return number ? (number / 10_000).toFixed(1) : "0";
}

/** `performance` is what was paid (回款); `payPerformance`, despite its name, the contest's figure. */
const KINDS = [
  { name: "发生", amount: "proPerformance", rate: "proCompleteRate", tint: "#FFFAF5" },
  { name: "回款", amount: "performance", rate: "completeRate", tint: "#F0FAFF" },
  { name: "竞赛", amount: "payPerformance", rate: "payCompleteRate", tint: "#FFF6F5" },
];

/**
 * The first entry of KINDS carries the default sort, so reordering KINDS changes how both tables
 * are sorted at first.
 */
const amountColumn = ({ name, amount }: (typeof KINDS)[number], index: number): TableColumn => ({
  label: `${name}业绩`,
  key: amount,
  width: 100,
  sort: true,
  ...(index === 0 && { defaultSort: true }),
});

const NEW_CUSTOMERS: TableColumn[] = [
  { label: "批发新客", key: "wholesaleNewCustomerNum", sort: true },
  { label: "零售新客", key: "retailNewCustomerNum", sort: true },
];

/**
 * Each kind takes one column that shows the amount but sorts by its rate: 发生业绩 displays
 * proPerformance and orders by proCompleteRate.
 */
export const departmentHeadersV2 = sharedColumns([
  {
    label: "部门",
    key: "depName",
    subTitle: "(目标)",
    subAlign: "column",
    subValueKey: "targetFormat",
    width: 100,
  },
  ...KINDS.map(
    (kind, index): TableColumn => ({
      ...amountColumn(kind, index),
      subValueKey: kind.rate,
      sortField: kind.rate,
      sortDataType: "percent",
    }),
  ),
  ...NEW_CUSTOMERS,
]);

/**
 * Each kind yields two neighbouring columns with a common tint, and each sorts by its own key.
 * With three columns before them and two after, the table has eleven.
 */
export const staffHeadersV2 = sharedColumns([
  { label: "序号", key: "indexNum", width: 50 },
  { label: "人员", key: "staffName" },
  { label: "目标", key: "target", width: 100, sort: true },
  ...KINDS.flatMap((kind, index): TableColumn[] => [
    { ...amountColumn(kind, index), bgColor: kind.tint },
    {
      label: `${kind.name}完成率`,
      key: kind.rate,
      sort: true,
      sortDataType: "percent",
      bgColor: kind.tint,
    },
  ]),
  ...NEW_CUSTOMERS.map((column) => ({ ...column, bgColor: "#F2FCF5" })),
]);

export const detailTableHeader = sharedColumns([
  { label: "客户", key: "customerName" },
  { label: "收款时间", key: "payDate", textType: "date" },
  { label: "名称", key: "matName" },
  { label: "金额", key: "totalSum" },
]);

/**
 * Only the first column depends on kind. Each call builds a new array, so a caller that needs a
 * steady reference has to keep the result.
 */
export const managerTableHeader = (kind: "dep" | "staff" = "dep"): TableColumn[] => [
  kind === "staff" ? { label: "员工", key: "staffName" } : { label: "部门", key: "depName" },
  { label: "日业绩", key: "dayPerformance", width: 90 },
  { label: "月业绩", key: "monthPerformance", width: 90 },
  { label: "月目标", key: "monthTarget", width: 90 },
  { label: "月完成率", key: "monthCompleteRate" },
];

export const staffTableHeader = sharedColumns([
  { label: "客户", key: "customerName", width: 100 },
  { label: "名称", key: "matName", width: 100 },
  { label: "金额", key: "totalSum" },
  { label: "发生", key: "proDate", textType: "date" },
  { label: "回款", key: "payDate", textType: "date" },
  { label: "竞赛", key: "competeDate", textType: "date" },
]);
