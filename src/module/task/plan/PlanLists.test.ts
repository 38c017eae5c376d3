/*
 * Drives a real `PlanLists` against a server whose answers are held back until the test gives
 * them. A test starts one or more reads, hands over raw pages or errors in a chosen order, and
 * then checks the store's fields and the requests that were made. This makes overlapping reads
 * repeatable, so the tests can pin down which read wins, what a failure leaves on show and how
 * completions fit in between.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { recordTaskLoad } from "@/core/usage/taskLoadReceipts";
import { heldCall } from "@/testing/heldCall";
import { PlanLists } from "./PlanLists";
import { planTransport } from "./planLink";
import { readPlanContext } from "./protocol/planContext";
import type { PlanActionEntry } from "./protocol/planEntry";
import { TaskPlanError } from "./protocol/planError";
import { planItem } from "./protocol/planItem";

vi.mock("@/core/usage/taskLoadReceipts");
// The mock of `recordTaskLoad` is shared by the whole file, so calls left from one test would be
// counted in the next.
beforeEach(() => vi.clearAllMocks());

const DAY = "2026-03-05";
/**
 * The defaults add up: `summary(1)` has 1 closed and 5 pending, which makes 6 effective. A test
 * that needs a bad summary overrides one count.
 */
const summary = (closedCount: number, pendingCount = 5) => ({
  effectiveCount: closedCount + pendingCount,
  closedCount,
  followedCount: 0,
  pendingCount,
  handledCount: closedCount,
  extraHandledCount: 0,
});
const item = (n: number, more = {}) => ({
  planTaskRef: `t${n}`,
  subjectRevision: "1",
  allowedActions: ["COMPLETE"],
  card: { opportunityId: n, taskType: "repurchase_care" },
  ...more,
});
/**
 * With a total of 45, a full list is pages of 20, 20 and 5. Task numbers start at `from`, so
 * `page(20)` holds t20 to t39 and follows `page(0)` without a gap or a repeat.
 */
const page = (from: number, length = 20, more = {}) => ({
  items: Array.from({ length }, (_, n) => item(from + n)),
  totalCount: 45,
  batch: { batchId: "b", revision: "7", businessDate: DAY },
  trackingRevision: "9",
  summary: summary(0),
  ...more,
});
const refusal = (reasonCode: string) => new TaskPlanError(reasonCode, "不行");

/**
 * `login` is an object so that a test can end the login after the store was built. `planContext`
 * answers with the day after `DAY`, which only matters once the store enters a new day.
 */
function open(context = {}, providerType?: string) {
  const server = heldCall<object, unknown>();
  const login = { isCurrent: true };
  const planContext = vi.fn(async () => readPlanContext({ businessDate: "2026-03-06" }));
  const planPage = async (_identity: unknown, view: string, query: object) => {
    const answer = await server.call({ view, ...query });
    // An answer that is an `Error` is thrown here, so tests can queue failures and pages in the
    // same list.
    if (answer instanceof Error) throw answer;
    return answer;
  };
  const identity = { sessionId: "s", phoneSn: "p", staffId: "1" };
  const transport = { ...planTransport, planContext, planPage };
  const lists = new PlanLists(identity, () => login.isCurrent, transport, providerType);
  lists.takeContext(readPlanContext({ businessDate: DAY, ...context }));
  /** Starts something and gives it these answers in turn. */
  const run = async (start: () => unknown, ...answers: unknown[]) => {
    // Not awaited: the read can't finish before the answers below are given, so waiting here would
    // hang.
    start();
    for (const answer of answers) await server.answer(answer);
  };
  // The cast is enough because `applyCompletion` reads nothing of the entry but
  // `payload.businessDate`.
  const complete = (n: number, receipt = {}, businessDate = DAY) =>
    lists.applyCompletion(
      planItem(item(n)),
      { payload: { businessDate } } as PlanActionEntry,
      receipt,
    );
  return { lists, server, login, planContext, run, complete };
}

/**
 * Leaves t0 to t39 on show with `page` at 2 and one page still to come. It has used two requests,
 * so the first request of a test is the third in `server.requests`.
 */
async function withTwoPages() {
  const opened = open();
  await opened.run(() => opened.lists.refresh(), page(0));
  await opened.run(() => opened.lists.loadMore(), page(20));
  return opened;
}

const IDLE = { loading: false, refreshing: false, loadingMore: false };

it("each view has its own query, and a later page names the revision of the first", async () => {
  const { lists, server, run } = await withTwoPages();
  await run(() => lists.select("tracking", "invite", "WAITING"), page(0));
  await run(() => lists.loadMore(), page(20));
  await run(() => lists.select("other", "rkNew"), page(0));
  const invite = {
    category: "promise_followup",
    taskType: "promise_followup",
    subType: "邀约到店",
  };
  const tracking = { view: "tracking", filter: "WAITING", ...invite };
  // `toEqual` ignores keys that are undefined, so a first page needs no expected revision here and
  // the `other` view no filter.
  expect(server.requests).toEqual(
    [
      { view: "today", page: 1, businessDate: DAY },
      { view: "today", page: 2, businessDate: DAY, expectedBatchRevision: "7" },
      { ...tracking, page: 1 },
      { ...tracking, page: 2, expectedTrackingRevision: "9" },
      { view: "other", page: 1 },
    ].map((query) => ({ ...query, pageSize: 20 })),
  );
  // Only a list of the today view replaces `today`, so its two pages outlast the visits to the
  // other views.
  expect(lists.today?.items).toHaveLength(40);
});

it("a list read to its end is read one page further if it has grown, and no more", async () => {
  const { lists, run } = await withTwoPages();
  // This third page is the last, so the next refresh wants 3 + 1 pages. It finds 61 tasks and ends
  // on page 4 with one task. The refresh after that wants 5 pages and stops there, with 100 of 125
  // tasks read. The pull then goes back to page 1.
  await run(() => lists.loadMore(), page(40, 5));
  const grown = { totalCount: 61 };
  const pages = [0, 20, 40].map((from) => page(from, 20, grown));
  await run(() => lists.refreshQuietly(), ...pages, page(60, 1, grown));
  expect(lists).toMatchObject({ page: 4, hasMore: false });
  const filled = [0, 20, 40, 60, 80].map((from) => page(from, 20, { totalCount: 125 }));
  await run(() => lists.refreshQuietly(), ...filled);
  expect(lists).toMatchObject({ page: 5, readsInFlight: 0, hasMore: true });
  await run(() => lists.refreshByPull(), page(0, 20, grown));
  expect(lists).toMatchObject({ page: 1, hasMore: true });
});

// One answer for each broken part: more tasks than the page size, a total that is text, a missing
// card, and a task without a reference.
it.each([
  page(0, 21),
  page(0, 1, { totalCount: "12" }),
  page(0, 1, { items: [item(1, { card: null })] }),
  page(0, 1, { items: [item(1, { planTaskRef: "" })] }),
])("keeps the list when an answer is broken", async (broken) => {
  const { lists, run } = await withTwoPages();
  await run(() => lists.refresh(), broken);
  expect(lists).toMatchObject({ ...IDLE, error: "任务返回不完整，请重试", page: 2 });
  expect(lists.data?.items).toHaveLength(40);
});

it("drops a summary that doesn't add up, and the actions of an item without a revision", async () => {
  const { lists, run } = open();
  // The second value is the largest signed 64-bit integer and the third is one more. The first two
  // keep their action; the one too large, the one with a leading zero and the plain number lose
  // theirs, but all five tasks stay in the list.
  const revisions = ["0", "9223372036854775807", "9223372036854775808", "0123", 5];
  const items = revisions.map((subjectRevision, n) => item(n, { subjectRevision }));
  await run(
    () => lists.refresh(),
    page(0, 0, { items, summary: { ...summary(1), effectiveCount: 9 } }),
  );
  expect(lists.data?.summary).toBeUndefined();
  expect(lists.data?.items.map((one) => one.allowedActions.length)).toEqual([1, 1, 0, 0, 0]);
  expect(lists).toMatchObject({ hasMore: false, categoryTotalCount: 45 });
});

it("tells the server of each page that has arrived", async () => {
  const { lists, run } = await withTwoPages();
  const proof = (token: string) => ({ taskLoadProof: { phoneSn: "p", token, ids: ["1"] } });
  // Both proofs are sent with the ids of the whole joined list, 20 + 2 = 22, not with those of
  // their own page. The two pages read at the start carry no proof and so cause no call.
  await run(() => lists.refresh(), page(0, 20, proof("a")), page(20, 2, proof("b")));
  const { calls } = vi.mocked(recordTaskLoad).mock;
  expect(calls.map(([session, sent, ids]) => [session, sent?.token, ids.length])).toEqual([
    ["s", "a", 22],
    ["s", "b", 22],
  ]);
});

describe("a list that changes between two pages", () => {
  it.each([
    ["an early end", page(20, 0)],
    ["a task that comes twice", page(19)],
    ["another total", page(20, 20, { totalCount: 44 })],
    ["another revision", page(20, 20, { trackingRevision: "10" })],
    ["the server's word", refusal("REVISION_CHANGED")],
  ])("is read once more after %s, and never shown mixed", async (_sign, changed) => {
    const { lists, run } = await withTwoPages();
    // Four answers make two attempts of two pages. The second attempt is the last, so its failure
    // becomes the error, and the old list stays.
    await run(() => lists.refresh(), page(0), changed, page(0), changed);
    expect(lists.error).toMatch(/任务暂不可用，请重试|不行/);
    expect(lists).toMatchObject({ ...IDLE, page: 2 });

    await run(() => lists.refreshQuietly(), page(0), changed, page(100), page(120));
    expect(lists.error).toBe("");
    // Index 39 is the last task of `page(120)`. A list that still held the first attempt's t0 to
    // t19 would give another number.
    expect(lists.data?.items.map((one) => one.card.opportunityId)[39]).toBe(139);
  });

  it("reloads when the next page shows the change; a pull that is refused starts over", async () => {
    const { lists, run } = await withTwoPages();
    // t39 is already on show, so this page proves that the list has moved. The store then reads
    // both pages again, from t100, instead of adding to the old ones.
    await run(() => lists.loadMore(), page(39, 5), page(100), page(120));
    expect(lists.data?.items[0]?.planTaskRef).toBe("t100");
    await run(() => lists.refreshByPull(), refusal("REVISION_CHANGED"), page(200));
    expect(lists).toMatchObject({ ...IDLE, page: 1, error: "" });
  });
});

describe("failures", () => {
  it("a failed page waits for a retry; a lost permission clears the list", async () => {
    const { lists, server, run } = await withTwoPages();
    await run(() => lists.loadMore(), new Error("断网"));
    // Returns without a request because `loadMoreError` is set, hence three requests in all: two
    // pages and the one that failed.
    await lists.loadMore();
    expect(server.requests).toHaveLength(3);
    expect(lists).toMatchObject({ ...IDLE, loadMoreError: "断网", error: "" });
    await run(() => lists.loadMore(true), refusal("ACTOR_CHANGED"));
    expect(lists).toMatchObject({ ...IDLE, data: undefined, today: undefined, error: "不行" });
  });

  it("a new day replaces the context and asks for that day from then on", async () => {
    const { lists, server, planContext, run } = await withTwoPages();
    const given = lists.context;
    // The first attempt can't get the new day's context, so the list is cleared but the old
    // context stays. The second attempt gets it.
    planContext.mockRejectedValueOnce(new Error(""));
    await run(() => lists.refresh(), refusal("BUSINESS_DAY_CHANGED"));
    expect(lists).toMatchObject({ ...IDLE, data: undefined, error: "今日安排暂不可用，请重试" });
    await run(() => lists.refreshQuietly(), refusal("BUSINESS_DAY_CHANGED"));
    expect(lists.error).toBe("已经进入新的一天，请刷新后重新确认；填写内容已保留");
    lists.refresh();
    expect(server.requests.at(-1)).toMatchObject({ businessDate: "2026-03-06" });
    // The old context object must keep its day, because it belongs to the caller.
    expect(given?.businessDate).toBe(DAY);
  });
});

describe("which read wins", () => {
  it("during a pull, a quiet refresh runs only if forced, and clears the pull's flags", async () => {
    const { lists, server } = await withTwoPages();
    lists.refreshByPull();
    await Promise.all([lists.loadMore(), lists.refreshQuietly(), lists.refreshByPull()]);
    expect(server.requests).toHaveLength(3);
    lists.refreshQuietly({ force: true });
    // Goes to the pull, which the forced refresh has overtaken. Its page is dropped and its flags
    // stay up until the newer read ends.
    await server.answer(page(100));
    expect(lists).toMatchObject({ loading: true, refreshing: true });
    await server.answer(page(200, 3));
    expect(lists).toMatchObject(IDLE);
    expect(lists.data?.items[0]?.planTaskRef).toBe("t200");
  });

  it("another category keeps the counts, another view clears them", async () => {
    const { lists, run } = await withTwoPages();
    lists.loadMore();
    // The error answers the `loadMore` above, not the new selection. That read is late by then, so
    // its failure must not show up in the new list.
    await run(() => lists.select("today", "invite"), new Error("late"));
    expect(lists).toMatchObject({ data: undefined, categoryTotalCount: 45, loadMoreError: "" });
    lists.select("other");
    expect(lists).toMatchObject({ category: "invite", categoryTotalCount: undefined });
  });

  it.each(["disposed", "under another login"])("none, in a store that is %s", async (state) => {
    const { lists, server, login } = open();
    lists.refresh();
    if (state === "disposed") lists.dispose();
    else login.isCurrent = false;
    await server.answer(page(0));
    await lists.refresh();
    expect(lists.data).toBeUndefined();
    expect(server.requests).toHaveLength(1);
  });
});

describe("a completion", () => {
  it("removes its task at once, and no slow answer or lagging server brings it back", async () => {
    const { lists, server, run, complete } = open();
    const categoryCounts = [
      { taskType: "repurchase", count: 1 },
      { taskType: "repurchase", subType: "大客复购", count: 2 },
    ];
    // The total comes from the rows, 1 + 2 = 3, and not from the page's 45. Two completions bring
    // it to 1; the repeated one is ignored.
    await run(() => lists.refresh(), page(0, 3, { categoryCounts }));
    lists.refreshByPull();
    for (const n of [0, 1, 1]) complete(n);
    await server.answer(page(0, 3));
    expect(lists).toMatchObject({ ...IDLE, categoryTotalCount: 1 });
    expect(lists.categoryCounts.map((row) => row.count)).toEqual([0, 2]);

    // The first call starts a read and the other two only ask for one more after it. That makes
    // two requests, on top of the two above. Both answers still list t0 and t1, which are filtered
    // out as completed.
    const queue = () => [1, 2, 3].map(() => lists.queueCompletionRefresh());
    await run(queue, page(0, 3), page(0, 3));
    expect(server.requests).toHaveLength(4);
    expect(lists.data?.items.map((one) => one.planTaskRef)).toEqual(["t2"]);
  });

  it("updates the summary, unless a later one has come or it is for another day", async () => {
    const { lists, complete } = await withTwoPages();
    const closedAfter = (n: number, eventId: string, day = DAY) => {
      complete(n, { eventId, summary: summary(n) }, day);
      return lists.today?.summary?.closedCount;
    };
    // Event ids are compared as numbers: as text, "100" would come before "99". The third receipt
    // is older than the second, and the fourth is newer but for another day, so the count stays at
    // 2.
    expect([
      closedAfter(1, "99"),
      closedAfter(2, "100"),
      closedAfter(3, "99"),
      closedAfter(4, "101", "2026-03-04"),
    ]).toEqual([1, 2, 2, 2]);
  });
});

it("has no category for the boss's summary where the boss's types are named", () => {
  const taskContract = {
    schemaVersion: 1,
    mode: "GOVERNED",
    modeEpoch: "1",
    visibleVersion: "1",
    transitionState: "ACTIVE",
  };
  const { lists } = open({}, "QNDA");
  lists.select("today", "bossAssigned");
  expect(lists.category).toBe("bossAssigned");
  // The provider type alone left the category in place. With this contract the boss's types are
  // named, and taking the context moves the selection back to "all".
  lists.takeContext(readPlanContext({ taskContract }));
  expect(lists.category).toBe("all");
});
