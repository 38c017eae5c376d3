import { expect, it, vi } from "vitest";
import { RefreshState } from "@/core/list/refreshState";
import { answerCalls } from "@/testing/answerCalls";
import { ChatModalStore } from "./ChatModalStore";

const LONG = "9100000000000000003";
const ok = (data: object) => ({ code: 0, data });
const ROWS = [
  { wxContactId: 11, staffName: "林晓雯" },
  { wxContactId: 12, staffName: "", wxUserName: "新款号" },
  { wxContactId: "9100000000000000002" },
  { wxContactId: LONG, staffName: "陈志强" },
  ...[0, -1, 1.5, "abc", null].map((wxContactId) => ({ wxContactId, staffName: "无效" })),
];

async function open(rows: object[], id: string | number | undefined, page: object = {}) {
  const sent = answerCalls(ok({ rows }), ok(page));
  const store = new ChatModalStore();
  await store.open("wxid", id);
  await vi.waitFor(() => expect(store.chat?.loading).toBeFalsy());
  return { store, bodies: sent.map(({ body }) => body) };
}

it.each([
  ["12", 12],
  [LONG, LONG],
  [99, 11],
])("opens the contact %j at the tab %j", async (id, wxContactId) => {
  const { store, bodies } = await open(ROWS, id);
  expect(store.tabs.map(({ title }) => title)).toEqual(["林晓雯", "新款号", "当前微信", "陈志强"]);
  expect(bodies).toEqual([{ contactWxUserId: "wxid" }, { wxContactId, pageSize: 50 }]);
});

it("falls back on the contact's own id, and loads nothing without one", async () => {
  expect((await open([], 5)).bodies[1]).toEqual({ wxContactId: 5, pageSize: 50 });
  expect((await open([], undefined)).bodies).toHaveLength(1);
});

it.each([
  [50, "nextCursor", RefreshState.Idle],
  [49, "nextCursor", RefreshState.NoMoreData],
  [50, "olderCursor", RefreshState.NoMoreData],
])("a page of %i messages with `%s` leaves the list in state %i", async (length, cursor, state) => {
  const list = Array.from({ length }, (_, n) => ({ msgId: String(100 - n) }));
  const { store } = await open([], 5, { list, [cursor]: "51" });
  expect(store.chat?.refreshState).toBe(state);
});

it("shows a failure, but nothing of an opening that was closed meanwhile", async () => {
  answerCalls({ code: -1, msg: "繁忙" }, ok({ rows: ROWS }));
  const store = new ChatModalStore();
  await store.open("wxid", 11);
  expect(store).toMatchObject({ failed: true, tabs: [] });
  const opening = store.open("wxid", 11);
  store.dispose();
  await opening;
  expect(store).toMatchObject({ failed: false, tabs: [], chat: undefined });
});
