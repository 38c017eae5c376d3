/*
 * Binds the home's server calls to readers that check each answer before the rest of the code sees
 * it. A call made through `asking` awaits the envelope, takes its data out with `dataOf` and
 * passes them to the reader, so callers get typed data or a rejected promise. The exported types
 * are derived from the readers, so changing a field there changes the type with it.
 */
import type { Envelope } from "@/core/http/jxFetch";
import { asFigure } from "@/core/numbers/figure";
import {
  asDate,
  asFlag,
  asId,
  asNumber,
  asNumberOrZero,
  asOptionalRecord,
  asPage,
  asRecord,
  asText,
  asTextOrEmpty,
  type Check,
  type Checked,
} from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";
import { asOpportunityOverview } from "@/module/crm/statistics/cards/cardData";
import * as gateway from "@/session/api/gateway";
import { accepted } from "@/session/api/request";

/** Binds a gateway method; the call returns the data of its answer, as `read` reads them. */
const asking =
  <Data>(call: (fields?: object) => Promise<Envelope>, read: Check<Data>) =>
  async (fields?: object): Promise<Data> =>
    read(dataOf(await call(fields)));

/**
 * A count that is missing or null is left out rather than read as 0, which lets the store keep the
 * number it already shows.
 */
const readFollowCounts = asRecord({
  beFollowedCount: asNumber,
  followCount: asNumber,
  readyForFormalCount: asNumber,
  potentialCount: asNumber,
});
const readFormalCounts = asRecord({
  toServerNum: asNumber,
  overdueNum: asNumber,
  toJoinNum: asNumber,
  formalUserNum: asNumber,
});
/**
 * Here a missing count does read as 0, while an answer with no data at all stays recognizable as
 * such, so that the store can keep its old counts.
 */
const readPeriodCounts = asOptionalRecord({
  allCount: asNumberOrZero,
  deepFollowCount: asNumberOrZero,
  newCustomerCount: asNumberOrZero,
});
/** Keeps the other fields too: the check's form gets the whole cycle. */
const readCheckCycle = asRecord({ id: asId });
const readTasks = asPage({
  taskType: asTextOrEmpty,
  taskRuleId: asId,
  taskName: asTextOrEmpty,
  finishItemNum: asNumberOrZero,
  itemNum: asNumberOrZero,
});
/**
 * The id may be missing, which the review card takes to mean that there is nothing to show.
 */
const readReview = asRecord({
  id: asId,
  submitStatus: asNumber,
  staffName: asTextOrEmpty,
  title: asTextOrEmpty,
  submitDate: asDate,
  content: asTextOrEmpty,
});
const readPerformance = asPage({
  depName: asText,
  staffName: asText,
  dayPerformance: asFigure,
  monthPerformance: asFigure,
  monthTarget: asFigure,
  monthCompleteRate: asFigure,
});

/**
 * `Required` promises more than the reader does, since an answer can lack counts. The type holds
 * only after the answer has been merged over a full set, as HomePageStore does.
 */
export type FollowCounts = Required<Checked<typeof readFollowCounts>>;
export type FormalCounts = Required<Checked<typeof readFormalCounts>>;
/**
 * Leaves out the case of no data, which callers of `periodCounts` still have to handle.
 */
export type PeriodCounts = NonNullable<Checked<typeof readPeriodCounts>>;
export type CheckCycle = Checked<typeof readCheckCycle>;
/**
 * The type of one row of the page.
 */
export type TaskRow = Checked<typeof readTasks>["rows"][number];
export type ShownReview = Checked<typeof readReview>;
export type PerformanceRow = Checked<typeof readPerformance>["rows"][number];

export const homeApi = {
  followCounts: asking(gateway.fetchFollowStat, readFollowCounts),
  formalCounts: asking(gateway.fetchFormalStat, readFormalCounts),
  periodCounts: asking(gateway.fetchSimpleStatic, readPeriodCounts),
  marketPermission: asking(gateway.marketEntryPermission, asOptionalRecord({ val: asFlag })),
  checkCycle: asking(gateway.digitalAssetCurrentCheck, readCheckCycle),
  // Goes through `accepted` instead of a reader, and the store passes its result on as unknown.
  refund: (code: object) => gateway.scanRefundEnroll(code).then(accepted),
  departmentTasks: asking(gateway.fetchDeptTaskStat, readTasks),
  resignedStaff: asking(gateway.getToJoinStaffNum, asRecord({ val: asNumberOrZero })),
  shownReview: asking(gateway.getStaffShowReview, readReview),
  opportunityOverview: asking(gateway.getSellerPotentialOverview, asOpportunityOverview),
  departmentPerformance: asking(gateway.depPerformanceSimpleStat, readPerformance),
  staffPerformance: asking(gateway.staffPerformanceSimpleStat, readPerformance),
};
