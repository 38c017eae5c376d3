/*
 * Describes the columns of the statistics tables as data: caption, row field, second value, width
 * and sorting. Fixed lists go through `sharedColumns`, which makes their columns read-only because
 * several screens may use the same list. Where columns or totals depend on an answer, a function
 * builds a new list on each call. The keys have to match the field names of the rows, since the
 * table finds its values through them.
 */
import { type Columns, sharedColumns, type TableColumn } from "@/component/table/types";
import { closeRate, totalOf } from "@/core/numbers/figure";
import type { Id } from "@/core/reading/answer";

/** A second caption under the first. */
const under = (subTitle: string) => ({ subTitle, subAlign: "column" }) as const;

/**
 * Reused as the first column of three lists below, so a change here reaches the potential, follow
 * and finish tables alike.
 */
const DEPARTMENT: TableColumn = {
  label: "部门",
  key: "name",
  subValueKey: "sellerNumStr",
  extraAlign: "right",
};

export const performanceTableHeader = sharedColumns([
  { label: "部门", key: "name", subValueKey: "sellerNum" },
  { label: "目标", key: "prefTarget", sort: true },
  { label: "发生", key: "proPerf", ...under("(完成率)"), sort: true, extraAlign: "bottom" },
  { label: "回款", key: "payPerf", ...under("(完成率)"), sort: true, extraAlign: "bottom" },
]);

/**
 * Unlike the department list, no column here has `sort`.
 */
export const staffPerformanceTableHeader = sharedColumns([
  { label: "员工", key: "staffName" },
  { label: "目标", key: "prefTarget" },
  { label: "发生", key: "proPerf", ...under("(完成率)"), extraAlign: "bottom" },
  { label: "回款", key: "payPerf", ...under("(完成率)"), extraAlign: "bottom" },
]);

/**
 * `defaultSort` makes this table open sorted by `unReachNum`. The follow list has the same column
 * without the mark.
 */
export const potentialTableHeader = sharedColumns([
  DEPARTMENT,
  { label: "总商机", key: "potentialNum", ...under("(人均)"), sort: true },
  { label: "自建商机", key: "selfPotentialNum", ...under("(人均)"), sort: true },
  { label: "未达标人数", key: "unReachNum", ...under("(人数)"), sort: true, defaultSort: true },
]);

export const followTableHeader = sharedColumns([
  DEPARTMENT,
  { label: "跟进", key: "followNum", ...under("(次数)"), sort: true },
  { label: "深度跟进", key: "deepFollowNum", ...under("(次数)"), sort: true },
  { label: "已评论", key: "commentFollowNum", ...under("(次数)"), sort: true },
  { label: "未达标人数", key: "unReachNum", ...under("(人数)"), sort: true },
]);

/**
 * With neither a `defaultSort` mark nor a `sortField`, the table opens unsorted, although three
 * columns can be sorted.
 */
export const finishTableHeader = sharedColumns([
  DEPARTMENT,
  { label: "跟进", key: "serveNum", ...under("(次数)"), sort: true },
  { label: "成交", key: "formalNum", ...under("(人数)"), sort: true },
  { label: "人均成交", key: "avgFormalNum", ...under("(人数)"), sort: true },
]);

/**
 * Every column has a width, 495 in total, so none is left to share the remaining space.
 */
export const productSellTableHeader = sharedColumns([
  { label: "产品线", key: "statDimensionName", width: 70, extraAlign: "right" },
  { label: "新客", key: "newCustomerMoney", width: 85 },
  { label: "老客", key: "oldCustomerMoney", width: 85 },
  { label: "应续费", key: "shouldRenewMoney", width: 85 },
  { label: "已续费", key: "alreadyRenewMoney", width: 85 },
  { label: "收入贡献", key: "contributeRatio", width: 85, sortDataType: "percent" },
]);

const MARKET: TableColumn = { label: "市场", key: "marketName", subValueKey: "cityName" };
/**
 * Kept apart because two market lists contain these columns in the same order. The second value
 * under each is the matching total field.
 */
const MARKET_CHANGES: Columns = [
  { label: "新增商机", key: "newPotentialNum", sort: true, subValueKey: "totalPotentialNum" },
  { label: "新客成交", key: "newFormalNum", sort: true, subValueKey: "totalFormalNum" },
  {
    label: "竞品替换",
    key: "competitorReplaceNum",
    sort: true,
    subValueKey: "totalCompetitorReplaceNum",
  },
];

export const marketStateTableHeader = sharedColumns([MARKET, ...MARKET_CHANGES]);

export const fullMarketStateTableHeader = sharedColumns([
  MARKET,
  { label: "档口数量", key: "stallNum", sort: true },
  ...MARKET_CHANGES,
  { label: "竞品新增", key: "competitorNum", sort: true, subValueKey: "totalCompetitorNum" },
]);

/**
 * The displayed fields are texts such as "3/9", so `sortField` names a separate field to sort by.
 * Header totals start at 0; as the list is read-only, a screen has to put its own totals in a
 * copy. The two columns without a width share what the fixed 110 leaves.
 */
export const taskFinishTableHeader = sharedColumns([
  { label: "序号", key: "indexNum", width: 50 },
  { label: "人员", key: "staffName", width: 60 },
  {
    label: "自建商机",
    key: "selfPotentialNumStr",
    sort: true,
    sortField: "potentialFinishNum",
    value: 0,
  },
  {
    label: "深度跟进",
    key: "deepFollowNumStr",
    sort: true,
    sortField: "deepFollowFinishNum",
    value: 0,
  },
]);

export const customerDistributeCityHeader = sharedColumns([{ label: "城市", key: "city" }]);

/**
 * Used when the server sends no groups. Only the first column is marked for the opening sort.
 */
const STANDARD_REACH = sharedColumns([
  { label: "100%及以上", key: "above100", sort: true, defaultSort: true, width: 100 },
  { label: "80%~99%", key: "between80_99", sort: true, width: 90 },
  { label: "60%~79%", key: "between60_79", sort: true, width: 90 },
  { label: "60%以下", key: "below60", sort: true, width: 90 },
]);

/** The staff analysis: a column for each of the server's groups, or the standard ones. */
export function getAnalysisHeaderData(
  groups: readonly { groupRuleId: Id; groupRuleName?: string }[],
): Columns {
  // An id may be a number, while a column key is text. Group 7 gives the key "7" and the second
  // value `subValue_7`, so rows must carry fields with these names. No group column is marked for
  // the opening sort, so the table starts unsorted.
  const ofGroups = groups.map(({ groupRuleId, groupRuleName }) => ({
    label: groupRuleName,
    key: String(groupRuleId),
    subValueKey: `subValue_${groupRuleId}`,
    sort: true,
    width: 100,
  }));
  return [
    { label: "部门", key: "depName", extraAlign: "right" },
    ...(groups.length > 0 ? ofGroups : STANDARD_REACH),
  ];
}

/**
 * Each count may be absent from a row; `totalOf` then adds nothing for it.
 */
type DealCounts = Partial<Record<"customerNum" | "formalNum" | "notFormalNum", number>>;

/** Deals by product intention, headed by the sums of the rows. */
export function getCustomerAnalysisHeader(rows: readonly DealCounts[]): Columns {
  const sum = (field: keyof DealCounts) => totalOf(rows, field);
  const [customers, deals] = [sum("customerNum"), sum("formalNum")];
  // The rate comes from the sums, not from the mean of the rows' rates. With 23 deals of 30
  // customers and none of 10, it is 23 / 40 = 58%, whereas the mean would be about 38%. For no
  // rows the sums and the rate are 0. The list is new on each call, so a caller that needs a
  // stable one must keep it itself.
  return [
    { label: "产品意向", key: "name" },
    { label: "总数", key: "customerNum", sort: true, value: customers },
    { label: "未成交", key: "notFormalNum", sort: true, value: sum("notFormalNum") },
    { label: "成交", key: "formalNum", sort: true, value: deals },
    {
      label: "成交率",
      key: "formalRate",
      sort: true,
      defaultSort: true,
      sortDataType: "percent",
      value: closeRate(deals, customers),
    },
  ];
}
