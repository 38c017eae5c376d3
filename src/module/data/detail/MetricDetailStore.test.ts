/*
 * Checks the paging of MetricDetailStore and the rules by which an answer is refused. In most
 * cases openDetail puts a held call in place of the server, so the test decides when each request
 * is answered and can start another load in between. The page builder supplies an answer that fits
 * a first request, and a case overrides only the fields it is about. The table at the end calls
 * requireMetricDetailData directly, without a store.
 */
import { expect, it } from "vitest";
import type { Envelope } from "@/core/http/jxFetch";
import { RefreshState } from "@/core/list/refreshState";
import type {
  MetricContribution,
  MetricDetailData,
  MetricDetailRequest,
  MetricSummary,
} from "@/session/api/bff/metrics";
import { losesNoRow } from "@/testing/changingList";
import { heldCall } from "@/testing/heldCall";
import { MetricDetailStore, requireMetricDetailData } from "./MetricDetailStore";

/**
 * Fills in only the two fields that the tests read, hence the cast.
 */
const friend = (wxContactId: string, sendCount = 1) =>
  ({ wxContactId, sendCount }) as MetricContribution;

/** One page of a metric that four friends make up. */
const page = (change: Partial<MetricDetailData> = {}): MetricDetailData => ({
  metricType: "TODAY_MESSAGE_COUNT",
  baseDate: "2024-05-06",
  statDate: "2024-05-06",
  generatedAt: "2024-05-06 18:30:05",
  summary: { displayValue: 3 } as MetricSummary,
  list: [friend("1"), friend("2")],
  total: 4,
  pageIndex: 1,
  pageSize: 20,
  hasMore: true,
  ...change,
});

type Answer = Envelope<MetricDetailData>;

function openDetail() {
  const { call, answer, ...pages } = heldCall<MetricDetailRequest, Answer>();
  const store = new MetricDetailStore("TODAY_MESSAGE_COUNT", undefined, call);
  return {
    ...pages,
    store,
    // Wraps the page in a successful envelope, so a case names only what differs from the first
    // page.
    answer: (change?: Partial<MetricDetailData>) => answer({ code: 0, data: page(change) }),
  };
}

const idsOf = (store: MetricDetailStore) => store.rows.map((row) => row.wxContactId).join();

it("reads page after page; a friend who comes again is one row with the newer values", async () => {
  const { store, requests, answer } = openDetail();
  // Nothing is loaded yet, so this sends no request, and neither does the loadMore during the
  // refresh: the list of requests below holds just two.
  store.loadMore();
  const refreshed = store.refresh();
  store.loadMore();
  expect(await store.refresh()).toEqual({ accepted: false });
  expect(store.refreshState).toBe(RefreshState.HeaderRefreshing);
  await answer();
  expect(await refreshed).toMatchObject({ accepted: true });

  // The second call comes while page 2 is on its way and sends nothing.
  store.loadMore();
  store.loadMore();
  expect(store.refreshState).toBe(RefreshState.FooterRefreshing);
  // Friend 1 comes again with 7 instead of 1: the row keeps its place at the front and takes the
  // new count.
  await answer({ pageIndex: 2, list: [friend("1", 7), friend("3")], summary: {} as MetricSummary });
  expect([idsOf(store), store.rows[0]?.sendCount]).toEqual(["1,2,3", 7]);
  // The server says there is more, but the pages up to its total have been read.
  expect(store.refreshState).toBe(RefreshState.NoMoreData);
  // Page 2 had an empty summary, but takePage copies the summary from a first page only.
  expect(store.summary?.displayValue).toBe(3);

  store.loadMore();
  const request = { metricType: "TODAY_MESSAGE_COUNT", pageSize: 20 };
  // The first request names no day because none was asked for. The second names the day that the
  // first answer gave, so that both pages belong together.
  expect(requests).toEqual([
    { ...request, pageIndex: 1 },
    { ...request, pageIndex: 2, baseDate: "2024-05-06" },
  ]);
});

it("loses no friend while others come and go", () =>
  losesNoRow((server) => {
    const store = new MetricDetailStore("TOTAL_FRIENDS", undefined, async ({ pageIndex = 1 }) => {
      const { ids, total, hasMore } = server.page(pageIndex);
      const list = ids.map((id) => friend(`${id}`));
      return {
        code: 0,
        data: page({ metricType: "TOTAL_FRIENDS", list, total, pageIndex, hasMore }),
      };
    });
    // Rows carry their ids as strings, so they are turned back into numbers for the comparison
    // with the server's ids.
    return {
      load: () => store.refresh(),
      scroll: () => store.loadMore(),
      shown: () => store.rows.map(({ wxContactId }) => Number(wxContactId)),
      hasEnded: () => store.refreshState === RefreshState.NoMoreData,
      remove: () => {},
    };
  }));

it("ends with an empty page, whatever the server says", async () => {
  const { store, answer } = openDetail();
  store.refresh();
  await answer();
  store.loadMore();
  // hasMore is still true and the total still 4 with two rows shown, yet the list ends here.
  await answer({ pageIndex: 2, list: [] });
  expect([idsOf(store), store.refreshState]).toEqual(["1,2", RefreshState.NoMoreData]);
});

it("keeps what it shows when a load fails", async () => {
  const { store, requests, answer, fail } = openDetail();
  store.refresh();
  await fail();
  expect([store.errorPhase, store.refreshState]).toEqual(["refresh", RefreshState.Idle]);
  // Without a first page there is nothing to continue, so the number of requests stays at 1.
  store.loadMore();
  expect(requests).toHaveLength(1);

  store.refresh();
  await answer();
  store.refresh();
  await fail();
  expect([idsOf(store), store.summary?.displayValue, store.errorPhase]).toEqual([
    "1,2",
    3,
    "refresh",
  ]);

  store.loadMore();
  // Metric, base day and page number all fit, but the first page was for 2024-05-06, so these rows
  // would mix two days.
  await answer({ pageIndex: 2, statDate: "2024-05-05" });
  expect([store.error?.message, store.refreshState]).toEqual([
    "metric_detail_identity_mismatch",
    RefreshState.Failure,
  ]);
  // The refused page doesn't move the paging on: the latest request is for page 2, not 3.
  store.loadMore();
  expect(requests.at(-1)?.pageIndex).toBe(2);
});

it("drops a page that a reload has overtaken, and everything after the screen has gone", async () => {
  const { store, answer } = openDetail();
  store.refresh();
  await answer();
  store.loadMore();
  // Accepted although page 2 is on its way, because refresh only turns down a call while a first
  // page is loading.
  const reloaded = store.refresh();
  await answer({ pageIndex: 2, list: [friend("9")] });
  expect([idsOf(store), store.refreshing]).toEqual(["1,2", true]);

  // Ends the refreshing state at once. The answer that still comes is dropped, and the waiting
  // caller gets a plain "not accepted" instead of an error.
  store.invalidate();
  expect(store.refreshing).toBe(false);
  await answer({ list: [friend("8")] });
  expect([await reloaded, idsOf(store)]).toEqual([{ accepted: false }, "1,2"]);
});

// The cases follow the order of the checks: code, data, identity, then shape. A refusal shows the
// server's own message if there is one.
it.each<[string, unknown]>([
  ["稍后再试", { code: 5, msg: "稍后再试" }],
  ["metric_detail_request_failed", { code: 5 }],
  ["metric_detail_request_failed", null],
  ["metric_detail_data_required", { code: 0, data: null }],
  ["metric_detail_identity_mismatch", { code: 0, data: page({ metricType: "NEW_FRIENDS" }) }],
  ["metric_detail_identity_mismatch", { code: 0, data: page({ baseDate: "2024-05-05" }) }],
  ["metric_detail_identity_mismatch", { code: 0, data: page({ pageIndex: 2 }) }],
  ["metric_detail_identity_mismatch", { code: 0, data: page({ pageSize: 10 }) }],
  ["metric_detail_contract_invalid", { code: 0, data: { ...page(), list: null } }],
  ["metric_detail_contract_invalid", { code: 0, data: { ...page(), total: "3" } }],
])("refuses with %s", (message, answer) => {
  // Leaves out the page number and size, so they count as 1 and 20; that is why page 2 and a size
  // of 10 don't fit.
  const request = { metricType: "TODAY_MESSAGE_COUNT", baseDate: "2024-05-06" } as const;
  expect(() => requireMetricDetailData(answer as Answer, request)).toThrow(message);
});
