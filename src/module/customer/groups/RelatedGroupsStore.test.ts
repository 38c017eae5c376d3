/*
 * Runs the paged store of shared groups against prepared server answers, and checks which pages it
 * asks for, how repeated groups merge and when the list has ended. The answers are used up in call
 * order, so the calls of `refresh` and `loadMore` have to follow the same sequence.
 */
import { expect, it } from "vitest";
import { RefreshState } from "@/core/list/refreshState";
import { answerCalls } from "@/testing/answerCalls";
import { RelatedGroupsStore } from "./RelatedGroupsStore";

const group = (wxUserId: string | number, nickName = "群") => ({ wxUserId, nickName });
const page = (list: object[], rest: object = {}) => ({
  code: 0,
  data: { list, total: 50, hasMore: true, ...rest },
});

it("asks for a failed page again, and holds each group once", async () => {
  const refused = { code: -5, msg: "忙" };
  const second = page([group(3), group("1", "改名")]);
  // In order: page 1, a refused page 2, page 2 once more, and a refused refresh.
  const sent = answerCalls(page([group(1), group(2)]), refused, second, refused);
  const store = new RelatedGroupsStore("9100000000000000001");
  await store.refresh();
  await store.loadMore();
  expect(store.refreshState).toBe(RefreshState.Failure);
  await store.loadMore();
  await store.refresh();
  // Group 1 returns on page 2 under a new name: it keeps its first place and takes the newer row.
  // The refused refresh leaves the rows alone.
  expect(store.rows).toEqual([group("1", "改名"), group("2"), group("3")]);
  expect(store.refreshState).toBe(RefreshState.Idle);
  expect(sent.map(({ body }) => body)).toEqual(
    [1, 2, 2, 1].map((pageIndex) => ({ wxContactId: store.wxContactId, pageIndex, pageSize: 20 })),
  );
});

it.each([
  ["has no rows", page([])],
  ["says so", page([group(2)], { hasMore: false })],
  ["reaches the total", page([group(2)], { total: 2 })],
  ["names no total", page([group(2)], { total: undefined })],
])("ends with a page that %s", async (_name, last) => {
  answerCalls(page([group(1)], { total: 2 }), last);
  const store = new RelatedGroupsStore(7);
  await store.refresh();
  await store.loadMore();
  expect(store.refreshState).toBe(RefreshState.NoMoreData);
});
