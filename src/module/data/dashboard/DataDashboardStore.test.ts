/*
 * Checks when the dashboard store loads, what it keeps after a failure, and how the list of
 * inactive friends grows, reloads and ends. The first friends come with the dashboard and the
 * further ones from a paged request. In most tests both calls are held open, so the order of the
 * answers is part of the test. The clock is passed in too, which makes the age of the figures and
 * the change of day exact.
 */
import { expect, it } from "vitest";
import type { Envelope } from "@/core/http/jxFetch";
import { RefreshState } from "@/core/list/refreshState";
import type {
  DataDashboard,
  InactiveFriendItem,
  InactiveFriendPage,
  MetricSummary,
  MetricType,
} from "@/session/api/bff/metrics";
import { losesNoRow } from "@/testing/changingList";
import { heldCall } from "@/testing/heldCall";
import { DataDashboardStore } from "./DataDashboardStore";

const { Idle, HeaderRefreshing, FooterRefreshing, NoMoreData, Failure } = RefreshState;

/**
 * `friends(20, 20)` gives the ids "20" to "39".
 */
const friends = (first: number, count: number): InactiveFriendItem[] =>
  Array.from({ length: count }, (_, at) => ({ wxContactId: `${first + at}`, nickname: "阿芳" }));

/**
 * The 20 friends here are page 1 of 45, so two more pages of 20 reach the end. `statDate` is the
 * day on which the test clock starts.
 */
const dashboard = {
  digitalAssets: { newFriends: 2, totalFriends: 44, yesterdayChatFriends: 4, friendActiveRate: 45 },
  serviceData: {
    totalCommunicatedCustomers: 8,
    conversationCount: 38,
    totalDurationMinutes: 40.7,
    avgDurationPerCustomerMinutes: 5.1,
    avgResponseSeconds: 68.8,
  },
  statDate: "2024-05-06",
  workphoneIdentity: { staffId: "1" },
  inactiveFriends: friends(1, 20),
  inactiveFriendsTotal: 45,
} satisfies DataDashboard;

/** A store at 23:59:50 in UTC+8 whose answers come when the test says so. */
function openTab(phoneSn: string | null = "WP1") {
  // The offset is written out, so the moment doesn't depend on the time zone of the machine.
  const clock = { now: Date.parse("2024-05-06T23:59:50+08:00") };
  const dashboards = heldCall<object | undefined, Envelope<DataDashboard>>();
  const pages = heldCall<object, Envelope<InactiveFriendPage>>();
  const store = new DataDashboardStore(() => clock.now, {
    // A test passes null for a missing serial number, because undefined would bring in the default
    // "WP1".
    phoneSn: () => phoneSn ?? undefined,
    getDataDashboard: dashboards.call,
    getInactiveFriends: pages.call,
  });
  // Called without data, it answers with code 0 and nothing in it, which the store has to treat as
  // a failed load.
  const show = (data?: DataDashboard) => dashboards.answer({ code: 0, data });
  const turnPage = (data?: InactiveFriendPage) => pages.answer({ code: 0, data });
  return { store, clock, dashboards, pages, show, turnPage };
}

async function openLoadedTab(changes: DataDashboard = {}) {
  const tab = openTab();
  tab.store.refreshIfStale();
  await tab.show({ ...dashboard, ...changes });
  return tab;
}

it("loads at a visit when the figures are old or of another day", async () => {
  const { store, clock, dashboards, show } = openTab();
  const { requests } = dashboards;
  store.refreshIfStale();
  // The second visit finds a load under way and sends nothing. A load by a visit also leaves the
  // list at Idle, so no pull-down spinner appears.
  store.refreshIfStale();
  expect(store.inactiveRefreshState).toBe(Idle);
  expect(requests).toEqual([{ phoneSn: "WP1" }]);
  await show(dashboard);

  // One millisecond short of ten seconds, the figures are still fresh enough.
  clock.now += 9_999;
  store.refreshIfStale();
  expect(requests).toHaveLength(1);

  // Now they are ten seconds old, and 23:59:50 has become midnight.
  clock.now += 1; // 00:00:00
  store.refreshIfStale();
  await show(dashboard);
  // The answer still carried the date of May 6, so one millisecond is enough for another load.
  // Once an answer is dated May 7, the age alone counts again.
  clock.now += 1;
  store.refreshIfStale();
  await show({ ...dashboard, statDate: "2024-05-07" });
  expect(requests).toHaveLength(3);

  store.refreshIfStale();
  clock.now += 10_000;
  store.refreshIfStale();
  expect(requests).toHaveLength(4);
  await show({ ...dashboard, statDate: "2024-05-07" });

  clock.now += 3_600_000;
  store.refreshIfStale();
  await show({ ...dashboard, statDate: "2024-05-07" });
  // An hour forward and 50 minutes back puts the last load in the future. That negative age must
  // count as old, or the tab would wait until the clock had caught up.
  clock.now -= 3_000_000; // The phone's clock was wrong.
  store.refreshIfStale();
  expect(requests).toHaveLength(6);
});

it.each([[null], [""], [" "]])("asks without a serial number when it is %j", (phoneSn) => {
  const { store, dashboards } = openTab(phoneSn);
  store.refreshIfStale();
  // `toEqual` also accepts a key that holds undefined; what matters is that no blank serial number
  // is sent.
  expect(dashboards.requests).toEqual([{}]);
});

it("keeps what it shows when a load fails, and knows when there was nothing yet", async () => {
  const { store, dashboards, show } = openTab();
  store.refreshIfStale();
  await dashboards.fail();
  // A failed load doesn't set the fetch time, so the next visit may try again at once.
  expect([store.isUnavailable, store.loading, store.lastFetchTime]).toEqual([true, false, 0]);

  store.refresh();
  expect(store.inactiveRefreshState).toBe(HeaderRefreshing);
  await show(dashboard);
  expect([store.isUnavailable, store.inactiveRefreshState]).toEqual([false, Idle]);

  // A rejected request and an answer without data must end alike: the figures stay, the work
  // phone's identity is cleared, and the tab isn't called unavailable, since it has something to
  // show.
  for (const end of [dashboards.fail, show]) {
    store.refresh();
    await end();
    expect(store.isUnavailable).toBe(false);
    expect(store.serviceData).toEqual(dashboard.serviceData);
    expect([store.workphoneIdentity, store.inactiveRefreshState]).toEqual([null, Idle]);
  }
});

it("reloads once for a detail that closed while a load ran; a pull-down then does nothing", async () => {
  const { store, dashboards, show } = openTab();
  store.refreshIfStale();
  // Two closed details during one load add up to a single further load, sent after the first has
  // ended, because the running one may have been answered too early to include the change. The
  // pull-down adds none.
  store.refreshAfterDetail();
  store.refreshAfterDetail();
  store.refresh();
  expect(dashboards.requests).toHaveLength(1);
  await show(dashboard);
  expect(dashboards.requests).toHaveLength(2);
  await show({ ...dashboard, statDate: "2024-05-07" });
  expect([store.statDate, store.loading]).toEqual(["2024-05-07", false]);
  expect(dashboards.requests).toHaveLength(2);
});

it("loads the inactive friends page by page to their end, and retries a failed page", async () => {
  const { store, pages, turnPage } = await openLoadedTab();
  store.loadMoreInactive();
  // Does nothing while the page is on its way: of the two requests for page 2 below, the other is
  // the retry.
  store.loadMoreInactive();
  expect(store.inactiveRefreshState).toBe(FooterRefreshing);
  await pages.fail();
  expect([store.inactiveRefreshState, store.inactiveFriends.length]).toEqual([Failure, 20]);

  store.loadMoreInactive();
  // Friend 20 is already in the list, so these 20 rows add 19 and make 39. This page names no
  // total, and the 45 from the dashboard stays.
  await turnPage({ list: friends(20, 20) });
  expect([store.inactiveRefreshState, store.inactiveTotal]).toEqual([Idle, 45]);
  store.loadMoreInactive();
  // Six more rows make 45. The list ends there although the total now says 46, since a repeated
  // friend would otherwise keep it one short for ever.
  await turnPage({ list: friends(40, 6), total: 46 });
  expect([store.inactiveRefreshState, store.inactiveFriends.length]).toEqual([NoMoreData, 45]);

  store.loadMoreInactive();
  expect(pages.requests).toEqual([
    { pageIndex: 2, pageSize: 20 },
    { pageIndex: 2, pageSize: 20 },
    { pageIndex: 3, pageSize: 20 },
  ]);
});

// A reader who has scrolled to 40 friends must not be thrown back to 20 by a reload that nobody
// pulled for. The new figures appear as soon as the dashboard answers, while the pages are still
// being read again.
it("keeps the reader's place among the friends, whose pages the figures don't wait for", async () => {
  const { store, clock, pages, show, turnPage } = await openLoadedTab();
  const secondPage = { list: friends(21, 20), total: 45 };
  store.loadMoreInactive();
  await turnPage(secondPage);

  clock.now += 10_000;
  store.refreshIfStale();
  await show({ ...dashboard, statDate: "2024-05-07" });
  expect([store.statDate, store.inactiveFriends.length]).toEqual(["2024-05-07", 40]);
  // When reading the pages again fails, the new figures and the old 40 friends both stay.
  await pages.fail();
  expect([store.statDate, store.inactiveFriends.length]).toEqual(["2024-05-07", 40]);

  store.refreshAfterDetail();
  // This request has to wait for the reload: the next page answered is page 2 of the reload, and
  // the one after it brings friends 41 to 45.
  store.loadMoreInactive(); // The reader has reached the end meanwhile.
  await show(dashboard);
  await turnPage(secondPage);
  expect(store.inactiveFriends).toHaveLength(40);
  await turnPage({ list: friends(41, 5) });
  expect(store.inactiveFriends).toHaveLength(45);

  // A pull-down does start over, with the 20 friends of the dashboard.
  store.refresh();
  await show(dashboard);
  expect([store.inactiveFriends.length, store.loading]).toEqual([20, false]);
});

it("ends each load, although the dashboard counts one friend more than the pages do", async () => {
  const asked: number[] = [];
  const store = new DataDashboardStore(Date.now, {
    phoneSn: () => undefined,
    getDataDashboard: async () => ({ code: 0, data: dashboard }),
    getInactiveFriends: async ({ pageIndex }) => {
      // `push` returns the new length, so the tenth request throws. A store that kept asking for
      // the missing friend would thus fail the test and not hang it.
      if (asked.push(pageIndex) > 9) throw new Error("endless");
      return { code: 0, data: { list: friends(pageIndex * 20 - 19, 20), total: 44 } };
    },
  });
  await store.refresh();
  await store.loadMoreInactive();
  await store.refreshAfterDetail();
  // The dashboard says 45 and the pages say 44, a difference that no reload can settle. The store
  // may ask again a few times but has to stop, with its 40 friends kept.
  expect([store.inactiveFriends.length, asked]).toEqual([40, [2, 1, 2, 2, 2]]);
});

it("loses no inactive friend while others come and go", () =>
  losesNoRow((server) => {
    // The dashboard and the page request draw on the same changing server, so the friends in the
    // dashboard are its page 1 at that moment.
    const page = (pageIndex: number) => {
      const { ids, total } = server.page(pageIndex);
      return { list: ids.map((id) => ({ wxContactId: `${id}`, nickname: "阿芳" })), total };
    };
    const store = new DataDashboardStore(Date.now, {
      phoneSn: () => undefined,
      getDataDashboard: async () => {
        const { list, total } = page(1);
        return { code: 0, data: { inactiveFriends: list, inactiveFriendsTotal: total } };
      },
      getInactiveFriends: async ({ pageIndex }) => ({ code: 0, data: page(pageIndex) }),
    });
    return {
      load: store.refresh,
      reload: store.refreshAfterDetail,
      scroll: store.loadMoreInactive,
      // A function and not a value, so the current rows are read at each call; the ids go back to
      // the numbers the server deals in.
      shown: () => store.inactiveFriends.map(({ wxContactId }) => Number(wxContactId)),
      hasEnded: () => store.inactiveRefreshState === NoMoreData,
      remove: () => {},
    };
  }));

// An empty page ends the list even when the total promises 99, because asking on could go round
// without end.
it.each([[undefined], [{ list: [], total: 99 }]])("ends with the empty page %j", async (page) => {
  const { store, turnPage } = await openLoadedTab();
  store.loadMoreInactive();
  await turnPage(page);
  expect([store.inactiveRefreshState, store.inactiveFriends.length]).toEqual([NoMoreData, 20]);
});

// Neither body is a successful answer. Taking one for an empty page would end the list early,
// whereas Failure lets the reader try the same page again.
it.each([[{ code: 500 }], ["<html>"]])(
  "treats %j as a failed page, not as the end",
  async (body) => {
    const { store, pages } = await openLoadedTab();
    store.loadMoreInactive();
    await pages.answer(body as Envelope<InactiveFriendPage>);
    expect([store.inactiveRefreshState, store.inactiveFriends.length]).toEqual([Failure, 20]);
  },
);

// The 20 friends are there, but with no total to reach, nothing more is asked for and the count
// shows 0.
it("counts a list without a total as complete", async () => {
  const { store } = await openLoadedTab({ inactiveFriendsTotal: undefined });
  expect([store.inactiveTotal, store.inactiveRefreshState]).toEqual([0, NoMoreData]);
});

it("never shows a page of an earlier dashboard", async () => {
  const { store, pages, show, turnPage } = await openLoadedTab();
  // The page is asked for first and answered last, once with strange friends and once with a
  // failure. Neither may touch the rows, the total or the state of the newer dashboard.
  for (const end of [() => turnPage({ list: friends(90, 20), total: 99 }), pages.fail]) {
    store.loadMoreInactive();
    store.refresh();
    await show(dashboard);
    await end();
    expect(store.inactiveFriends).toEqual(dashboard.inactiveFriends);
    expect([store.inactiveRefreshState, store.inactiveTotal]).toEqual([Idle, 45]);
  }
});

// The 0 checks that a falsy number is still written, and the null that an average response time
// may be missing.
it.each<[MetricType, number | null, object]>([
  ["NEW_FRIENDS", 9, { newFriends: 9 }],
  ["TOTAL_FRIENDS", 9, { totalFriends: 9 }],
  ["YESTERDAY_CHAT_FRIENDS", 9, { yesterdayChatFriends: 9 }],
  ["TODAY_COMMUNICATED_FRIENDS", 9, { totalCommunicatedCustomers: 9 }],
  ["TODAY_MESSAGE_COUNT", 0, { conversationCount: 0 }],
  ["TODAY_TOTAL_DURATION", 9, { totalDurationMinutes: 9 }],
  ["TODAY_AVG_DURATION_PER_FRIEND", 9, { avgDurationPerCustomerMinutes: 9 }],
  ["TODAY_AVG_RESPONSE", null, { avgResponseSeconds: null }],
])("updates the card of %s with the value %j", async (metricType, displayValue, change) => {
  const { store } = await openLoadedTab();
  // Both cards in one object, so the comparison at the end also shows that no other figure has
  // changed.
  const before = { ...store.digitalAssets, ...store.serviceData };
  const summary = { displayValue } as MetricSummary;
  // A summary of the day before the dashboard's `statDate` is refused; the same summary for that
  // day is taken.
  expect(store.applyMetricSummary(metricType, "2024-05-05", summary)).toBe(false);
  expect(store.applyMetricSummary(metricType, "2024-05-06", summary)).toBe(true);
  expect({ ...store.digitalAssets, ...store.serviceData }).toEqual({ ...before, ...change });
});

// Unlike the average response time, a message count can't be null: the update returns false and
// the old 38 stays.
it("ignores a missing value for a metric that always has one", async () => {
  const { store } = await openLoadedTab();
  const summary = { displayValue: null } as MetricSummary;
  expect(store.applyMetricSummary("TODAY_MESSAGE_COUNT", "2024-05-06", summary)).toBe(false);
  expect(store.serviceData).toEqual(dashboard.serviceData);
});
