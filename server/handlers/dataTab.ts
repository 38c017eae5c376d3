/*
 * Answers requests for one employee's work figures, with the employee taken from the session and
 * not from the body. The dashboard gathers the display values of several metrics for today, and
 * the metric detail opens one metric for a chosen day and pages through the hits behind it. Both
 * get their numbers from `metricOf`, and both inactive-friend answers come from `inactiveFriends`.
 * Nothing is stored here, so each answer is computed from the world at the time of the request.
 */
import { dateTimeOf, dayOf, dayStart } from "../businessTime";
import { type Call, count, type Handlers, Malformed, page, text } from "../call";
import { contribution, inactiveFriends, METRICS, type Metric, metricOf } from "../metrics";
import { friendsOf } from "../world/contacts";

function dashboard({ world, session }: Call) {
  const { staffId } = session.staff;
  const statDate = dayOf(world.now());
  // A missing display value becomes null, because JSON would drop an undefined field from the
  // answer.
  const value = (metric: Metric) =>
    metricOf(world, staffId, metric, statDate).summary.displayValue ?? null;
  const inactive = inactiveFriends(world, staffId);
  const total = friendsOf(world, staffId).length;
  // The subtraction relies on every inactive friend also being in `friendsOf`. The rate below is a
  // percentage with one decimal: 7 active friends of 9 give Math.round(777.8) / 10 = 77.8. Without
  // friends it is 0, as 0 / 0 would be NaN.
  const active = total - inactive.length;
  return {
    statDate,
    generatedAt: dateTimeOf(world.now()),
    workphoneIdentity: { phoneSn: session.phoneSn, staffId: String(staffId) },
    digitalAssets: {
      newFriends: value("NEW_FRIENDS"),
      totalFriends: value("TOTAL_FRIENDS"),
      yesterdayChatFriends: value("YESTERDAY_CHAT_FRIENDS"),
      friendActiveRate: total === 0 ? 0 : Math.round((active / total) * 1000) / 10,
    },
    serviceData: {
      totalCommunicatedCustomers: value("TODAY_COMMUNICATED_FRIENDS"),
      conversationCount: value("TODAY_MESSAGE_COUNT"),
      totalDurationMinutes: value("TODAY_TOTAL_DURATION"),
      avgDurationPerCustomerMinutes: value("TODAY_AVG_DURATION_PER_FRIEND"),
      avgResponseSeconds: value("TODAY_AVG_RESPONSE"),
    },
    inactiveFriends: page(inactive, 1, 20),
    inactiveFriendsTotal: inactive.length,
  };
}

function inactiveList({ world, session, body }: Call) {
  const all = inactiveFriends(world, session.staff.staffId);
  // Paging comes after the full list is built, since `total` has to count every inactive friend
  // and not just this page.
  const list = page(all, count(body, "pageIndex", 1), count(body, "pageSize", 20));
  return { list, total: all.length };
}

function metricDetail({ world, session, body }: Call) {
  const metricType = text(body, "metricType");
  if (!(metricType in METRICS)) throw new Malformed("metricType: unknown");
  // Only an omitted `baseDate` means today; a given one has to be text that names a real day, or
  // `dayStart` yields NaN.
  const baseDate = body.baseDate === undefined ? dayOf(world.now()) : text(body, "baseDate");
  if (Number.isNaN(dayStart(baseDate))) throw new Malformed("baseDate: no such day");
  const pageIndex = count(body, "pageIndex", 1);
  const pageSize = count(body, "pageSize", 20);
  const metric = metricOf(world, session.staff.staffId, metricType as Metric, baseDate);
  // `hasMore` compares the rows up to the end of this page with all hits: for 45 hits and pages of
  // 20, page 2 gives 40 < 45 and page 3 gives 60 < 45, which is false.
  return {
    metricType,
    baseDate,
    statDate: metric.statDate,
    generatedAt: dateTimeOf(world.now()),
    summary: metric.summary,
    list: page(metric.hits, pageIndex, pageSize).map((hit) => contribution(world, hit)),
    total: metric.hits.length,
    pageIndex,
    pageSize,
    hasMore: pageIndex * pageSize < metric.hits.length,
  };
}

export const dataTab: Handlers = {
  "/api/workphone/tab/data/dashboard": dashboard,
  "/api/workphone/tab/data/inactive-friends": inactiveList,
  "/api/workphone/tab/data/metric-detail": metricDetail,
};
