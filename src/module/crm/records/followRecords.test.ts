/*
 * Drives the record stores against a local server and compares three things: the requests that
 * went out, the server's own records and the rows that the client holds. The helpers build a fresh
 * server and a loaded store for a customer or an opportunity, so a test starts from known rows,
 * newest first. Faults set on a path then hold, cut or replace an answer, which brings about the
 * orders of events that matter here: a refresh that overtakes an answer, or an answer that gets
 * lost.
 */
import { afterEach, expect, test } from "vitest";
import { toast } from "@/core/look/toast";
import { EPageType } from "@/session/enums/contacts";
import { startLocalApp } from "@/testing/localApp";
import { DAY } from "../../../../server/businessTime";
import { addFollowUp, addOpportunity } from "../../../../server/world/crm/facts";
import { addCustomer } from "../../../../server/world/customers";
import { pick } from "../../../../server/world/pick";
import { deviceOf, PHONES } from "../../../../server/world/sessions";
import { ClientFollowListStore } from "./ClientFollowListStore";
import { CommentSheetStore } from "./CommentSheetStore";
import { thumbnailsOf } from "./followRecord";
import { flattenDataAndIndices, keyOfEntry } from "./timeline";

const HISTORY = "/api/workphone/customerServeLog/list";
const COMMENT = "tq-brivo-followLog-addComment";
const UPDATE = "tq-brivo-followLog-updateFollowContent";

// The toast lives in its module and outlasts a test, while the test of lost answers reads
// toast.current.
afterEach(() => toast.show(""));

async function start() {
  const server = await startLocalApp();
  // Filters at the time of the call, so it also counts requests made after start() returned.
  const sent = (wanted: string) => server.requests.filter(({ path }) => path === wanted);
  return { server, sent, staffId: deviceOf(server.world, PHONES.first).staffId };
}

/**
 * With a count of 0 the customer exists without any records, which suits a test that brings its
 * own answer. The empty id among the pictures checks that thumbnailsOf skips it: three ids give
 * two thumbnails.
 */
async function customerWith(count: number) {
  const { server, sent, staffId } = await start();
  const { customerId } = addCustomer(server.world, { staffId, name: "新店" });
  for (let n = 1; n <= count; n += 1) {
    addFollowUp(server.world, {
      staffId,
      customerId,
      content: `第${n}次`,
      pictureIds: ["7", "", "8"],
    });
  }
  const store = new ClientFollowListStore(EPageType.FORMAL, customerId);
  await store.reload();
  return { server, sent, store, customerId };
}

/** The two newest records are the test's own. */
async function opportunityRecords() {
  const { server, sent, staffId } = await start();
  const opportunityId = addOpportunity(server.world, { staffId }).id;
  // The record added last is the newest, so `saved` is the server's side of row(0), and row(1) is
  // "另一条".
  const [, saved] = ["另一条", "原来的话"].map((content) =>
    addFollowUp(server.world, { staffId, opportunityId, content }),
  );
  const store = new ClientFollowListStore();
  await store.reload();
  // Looks the row up again at each call. A change puts a new object in the list, so a row kept
  // from earlier would still show the old values.
  const row = (n: number) => pick(store.dataSource, n);
  return { server, sent, store, saved, row, sheet: new CommentSheetStore(store) };
}

test("a customer's history loads page by page from the work phone's path, with its fields renamed", async () => {
  const { sent, store, customerId } = await customerWith(21);
  // 21 records with 20 to a page leave one for the second request.
  await store.loadMore();
  expect(sent(HISTORY).map(({ body }) => body)).toEqual([
    { pageNo: 1, pageSize: 20, formalUserId: customerId },
    { pageNo: 2, pageSize: 20, formalUserId: customerId },
  ]);
  expect(store.dataSource).toHaveLength(21);
  const newest = pick(store.dataSource, 0);
  expect(newest).toMatchObject({ name: "新店", staffName: "林晓雯", followContent: "第21次" });
  expect(thumbnailsOf(newest)).toHaveLength(2);
});

test("a record is grouped under its day even if another day's record comes between", async () => {
  const { server, store } = await customerWith(0);
  // Ids 1, 2 and 3 fall on today, yesterday and today. The null put before them in the answer must
  // be dropped without losing the rows after it.
  const rows = [0, 1, 0].map((ago, n) => ({ id: n + 1, serveDate: Date.now() - ago * DAY }));
  server.fault(HISTORY, {
    envelope: { code: 0, msg: "", data: { total: 3, rows: [null, ...rows] } },
  });
  await store.reload();
  const { entries, headerIndices } = flattenDataAndIndices(store.days);
  expect(store.days.map(({ dateTitle }) => dateTitle)).toEqual(["今天", "昨天"]);
  // Today's header stands at 0 with records 1 and 3 behind it, so yesterday's header comes at 3
  // and record 2 at 4.
  expect(headerIndices).toEqual([0, 3]);
  expect(entries.map(keyOfEntry).join(" ")).toBe(
    "header-0 record-1-1 record-3-2 header-3 record-2-4",
  );
});

test("opening a player closes the other, and leaves all other rows unchanged", async () => {
  const { store } = await customerWith(3);
  const before = store.dataSource;
  store.openPlayer(pick(before, 0).id);
  store.openPlayer(pick(before, 1).id);
  // The first row was opened and closed again, hence false; the third was not touched, hence
  // undefined.
  expect(store.dataSource.map(({ showPlay }) => showPlay)).toEqual([false, true, undefined]);
  // toBe compares identity: an unchanged row must stay the same object, not become an equal copy.
  expect(store.dataSource[2]).toBe(before[2]);
});

test("a comment goes out with the follow status, and shows on its row", async () => {
  const { sheet, row, saved } = await opportunityRecords();
  sheet.open(row(0));
  sheet.setText("再约一次");
  await sheet.submitComment({ valid: 0, readyForFormal: 1 });
  const status = { valid: 0, readyForFormal: 1 };
  // `saved` is the object in the server's world, so this shows what the request changed there, and
  // the next check what the client made of the answer.
  expect(saved).toMatchObject({ ...status, comments: [{ content: "再约一次" }] });
  expect(row(0)).toMatchObject({
    ...status,
    commentList: [{ content: "再约一次", staffName: "林晓雯" }],
  });
  expect(sheet).toMatchObject({ isOpen: false, text: "" });
});

test("a comment shows once, even if a refresh brings it before its own answer", async () => {
  const { server, store, row } = await opportunityRecords();
  const held = server.fault(COMMENT, { hold: true });
  const sending = store.setComment(row(0).id, "好的");
  // Waits until the server has the request. Without this the reload could come first and the race
  // would not take place.
  await expect.poll(() => held.hits).toBe(1);
  await store.reload();
  held.release();
  await sending;
  // The same words sent a second time are a comment of their own, so duplicates can't be
  // recognised by their text.
  await store.setComment(row(0).id, "好的");
  expect(row(0).commentList?.map(({ content }) => content)).toEqual(["好的", "好的"]);
});

test("a half-written comment is kept for its own record only", async () => {
  const { sheet, row } = await opportunityRecords();
  sheet.open(row(0));
  sheet.setText("写了一半");
  sheet.open(row(0));
  expect(sheet.text).toBe("写了一半");
  sheet.open(row(1));
  expect(sheet.text).toBe("");
});

test.each([
  ["comment", COMMENT],
  ["followContent", UPDATE],
] as const)("a %s whose answer is lost is sent once, and its text stays", async (type, path) => {
  const { server, sent, sheet, row } = await opportunityRecords();
  const before = row(0);
  // The server gets the request but the client gets no answer, so sending again could store the
  // text twice.
  server.fault(path, { cut: "after" });
  sheet.open(before, type);
  sheet.setText("新的话");
  const sending = sheet.submitComment({});
  // While a comment is being sent, the sheet can't be opened for another record.
  sheet.open(row(1));
  expect(sheet.isOpen).toBe(false);
  await sending;
  expect([sent(path).length, toast.current?.kind]).toEqual([1, "text"]);
  // With no answer to go by, the row must remain the very same object.
  expect(row(0)).toBe(before);
  sheet.open(before, type);
  expect(sheet.text).toBe("新的话");
});

test("a record's text is changed on the server and in its row", async () => {
  const { sheet, row, saved } = await opportunityRecords();
  sheet.open(row(0), "followContent");
  expect(sheet.text).toBe("原来的话");
  sheet.setText("改过的话");
  await sheet.submitComment({});
  expect([saved?.content, row(0).followContent]).toEqual(["改过的话", "改过的话"]);
});

test("what another screen has saved changes the row without a request", async () => {
  const { sent, store, row } = await opportunityRecords();
  // Takes the list of comments away, to see that a comment saved elsewhere doesn't start a list
  // with itself as the sole entry.
  store.replaceOne({ ...row(0), commentList: undefined });
  // The id is passed as text on purpose: it must find the row whichever form the id has.
  await store.setComment(String(row(0).id), "已存", true, { valid: 0 });
  await store.setFollowContent(row(0).id, "已改", true, { readyForFormal: 1 });
  // An id that no row has must pass without an error and without a request.
  await store.setComment("not held", "已存", true);
  expect(row(0)).toMatchObject({ valid: 0, readyForFormal: 1, followContent: "已改" });
  expect(row(0).commentList).toBeUndefined();
  expect([...sent(COMMENT), ...sent(UPDATE)]).toEqual([]);
});
