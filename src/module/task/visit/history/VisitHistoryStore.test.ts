/*
 * Tests VisitHistoryStore against a local app server, together with the pending saves and the
 * problem follow-ups it depends on. `openHistory` gives a store after its first refresh, and
 * `leavePending` puts an unfinished save into the journal beforehand. Many cases then replace a
 * server answer by a fault and check what the store shows, or whom it tells, afterwards.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { businessToday, contactTimestamp } from "@/core/date/businessDay";
import { presentIdentity } from "@/session/presentIdentity";
import { losesNoRow } from "@/testing/changingList";
import { startLocalApp } from "@/testing/localApp";
import { addPurchase } from "@/testing/purchase";
import { visitedFriends } from "../../../../../server/world/sampleVisits";
import { PLAN_SERVICE, planWrite } from "../../plan/protocol/planApi";
import type { PlanReceipt } from "../../plan/protocol/planReceipt";
import type { ActivityPayload } from "../../visitModel/activityPayload";
import { pendingPurchaseActivities } from "../pendingPurchaseActivities";
import { createPurchaseSession } from "../purchaseSession";
import type { PurchaseActivityRecord } from "../visitRecord";
import * as visitRecordApi from "../visitRecordApi";
import { ProblemFollowupStore } from "./ProblemFollowupStore";
import { type HistorySubject, VisitHistoryStore } from "./VisitHistoryStore";

const LIST = "/api/workphone/customerServeLog/list";
const ALL_DAYS = { dateFrom: undefined, dateTo: undefined };

// Keeps what one test leaves in storage from being found by the next.
beforeEach(() => localStorage.clear());

/**
 * `refresh` waits for the records and for the check of pending saves, so a test can look at both
 * at once. The opener's functions are spies, which lets tests count what was reported on closing.
 */
async function openHistory(subject: HistorySubject) {
  const opener = { onSaved: vi.fn(), onClose: vi.fn() };
  const history = new VisitHistoryStore(subject, opener);
  await history.refresh();
  return { history, opener };
}

it("begins with today, lists a repeated record once, and keeps its list over a bad answer", async () => {
  const server = await startLocalApp();
  const { wxContactId } = visitedFriends(server.world).regular;
  const { history } = await openHistory({ wxContactId });
  const lists = () => server.requests.filter(({ path }) => path === LIST);
  expect(lists()[0]?.body).toMatchObject({ dateFrom: businessToday(), dateTo: businessToday() });

  // `dateTo` is still today, so this start lies after the end. The store compares the dates as
  // strings and throws before it asks for a page, which is why the number of list requests stays
  // at one.
  await history.filter({ dateFrom: "2999-01-01" });
  expect(history.error).toBe("开始日期不能晚于结束日期，请调整日期");
  expect(lists()).toHaveLength(1);

  // The count stays 21 in each answer, whatever rows are sent, so the first 20 leave exactly one
  // to come.
  const answer = (rows: object[]) =>
    server.fault(LIST, { envelope: { code: 0, data: { rows, count: 21 } } });
  answer(Array.from({ length: 20 }, (_, n) => ({ recordRef: `${n}`, content: "聊过了" })));
  await history.filter(ALL_DAYS);
  const again = { recordRef: "0", content: "更新过的" };
  // Twenty-one rows are more than the page size of 20. The store refuses the whole page before
  // taking a row from it, so the 20 already shown remain and there is still more to load.
  answer(Array.from({ length: 21 }, () => again));
  await history.loadMore();
  expect(history).toMatchObject({ error: "回访记录返回不完整，请重试", hasMore: true });
  // Record 0 arrives a second time, with new content. Rows are kept by `recordRef`, so it replaces
  // the old one, and 20 plus the one new record makes 21.
  answer([again, { recordRef: "last", content: "最后一条" }]);
  await history.loadMore();
  expect(history.records).toHaveLength(21);
  expect(history).toMatchObject({ error: "", hasMore: false, records: { 0: again } });
});

it("shows the saved record alone until a filter is chosen", async () => {
  const server = await startLocalApp();
  const { history } = await openHistory(visitedFriends(server.world).regular);
  await history.filter(ALL_DAYS);
  const [recordRef] = history.records.map((record) => record.recordRef);
  // The store reads nothing but `recordRef` from the receipt, hence the cast of a partial object.
  await history.locateSaved({ recordRef } as PlanReceipt);
  expect(history.records).toHaveLength(1);
  // Choosing a filter drops `recordRef`. The dates were dropped by `locateSaved` already, so the
  // phone visits of all days may show.
  await history.filter({ contactChannel: "PHONE" });
  expect(history.records.length).toBeGreaterThan(1);
});

it("loses no record while others come and go", async () => {
  await startLocalApp();
  const list = vi.spyOn(visitRecordApi, "purchaseActivityList");
  await losesNoRow((server) => {
    // The list call is replaced by pages cut from the changing list that the helper supplies. Its
    // numeric ids become strings here, as in real records, and `shown` turns them back for
    // comparison.
    list.mockImplementation(async (_, { pageNo }) => {
      const { ids, total } = server.page(pageNo);
      const rows = ids.map((id) => ({ recordRef: `${id}`, content: "聊过了" }));
      return { rows: rows as PurchaseActivityRecord[], count: total };
    });
    const store = new VisitHistoryStore({ wxContactId: "1" }, { onClose: () => {} });
    return {
      load: () => store.filter(ALL_DAYS),
      scroll: store.loadMore,
      shown: () => store.records.map(({ recordRef }) => Number(recordRef)),
      hasEnded: () => !store.hasMore,
      // The store has no method for taking a row out, so there is nothing to do here.
      remove: () => {},
    };
  });
  // Without this, the tests below would get these made-up pages instead of the local app's.
  list.mockRestore();
});

// The first value is one above the greatest signed 64-bit integer, 9223372036854775807; the second
// has a leading zero. `openChat` must refuse both before it closes the sheet.
it.each(["9223372036854775808", "0123"])("can't open the chat at %s", async (anchorMessageId) => {
  const server = await startLocalApp();
  const { history, opener } = await openHistory(visitedFriends(server.world).regular);
  await history.filter({ ...ALL_DAYS, contactChannel: "WECHAT" });
  // With no records the loop would leave `error` empty and the test would fail, so it can't pass
  // without trying a chat.
  for (const record of history.records) history.openChat({ ...record, anchorMessageId });
  expect(history.error).toBe("实际聊天暂不可定位，请刷新记录");
  expect(opener.onClose).not.toHaveBeenCalled();
});

/** Leaves a save in the journal, as if the app had died before its answer. */
async function leavePending(change: Partial<ActivityPayload> = {}, isSent = false) {
  const server = await startLocalApp();
  const { card } = addPurchase(server);
  const { wxContactId, customerId, nodes } = card;
  const session = await createPurchaseSession(presentIdentity(), () => true);
  const { journal, identity } = session;
  const payload: ActivityPayload = {
    wxContactId,
    customerId,
    planTaskRef: nodes[0]?.planTaskRef,
    recordRef: "pending-record",
    contactChannel: "PHONE",
    contactResult: "COMMUNICATED",
    contactTime: contactTimestamp(Date.now()),
    content: "聊过了",
    taskRefs: nodes,
    reachedTaskRefs: [],
    requirementResults: [],
    ...change,
  };
  // The same condition picks the action for the journal and for the server. A change with
  // `expectedRecordRevision` "1" is a correction; the default payload has none and is a plain
  // save.
  const action = payload.expectedRecordRevision ? "activity/correct" : "activity/save";
  // Writes the operation to the journal and doesn't send it. The key that comes back identifies
  // this save from now on.
  const { operation } = await journal.prepare(action, payload);
  // Sends past the journal, under the same key. The server then knows the outcome while the
  // journal still holds the save as open, which is the state after a lost answer.
  if (isSent)
    await planWrite(identity, action, { ...payload, idempotencyKey: operation.idempotencyKey });
  return { server, wxContactId, customerId, nodes, session };
}

/**
 * Spread over the payload, the undefined values overwrite the contact and the customer, leaving
 * the stages as the one link to a person.
 */
const NOBODY = { wxContactId: undefined, customerId: undefined };
const FOREIGN_STAGE = { planTaskRef: "foreign", expectedRevision: "1", opportunityVersion: "1" };

// The columns are the case's name, the change to the payload, how many saves are listed, and
// whether the note about unverified saves appears. Another person's save is left out silently; a
// correction that can't be checked is left out with the note.
it.each<[string, Partial<ActivityPayload>, number, boolean]>([
  ["the customer's own", {}, 1, false],
  ["one that names only their stages", NOBODY, 1, false],
  ["another contact's", { wxContactId: "77" }, 0, false],
  ["another customer's", { customerId: "77" }, 0, false],
  [
    "one of unknown stages",
    { ...NOBODY, planTaskRef: "foreign", taskRefs: [FOREIGN_STAGE] },
    0,
    false,
  ],
  [
    "a correction of no record",
    { expectedRecordRevision: "1", correctionOfRecordRef: "x" },
    0,
    true,
  ],
])("knows what to make of a pending save: %s", async (_name, change, listed, isUnverified) => {
  const { wxContactId } = await leavePending(change);
  const { history } = await openHistory({ wxContactId });
  expect(history.pending).toHaveLength(listed);
  expect(history.pendingNote).toBe(isUnverified ? "部分待确认保存暂不可核实，请刷新记录" : "");
});

// The last column is how often the opener hears of a save on closing: once if the receipt says it
// was committed, otherwise not at all.
it.each<[Partial<ActivityPayload>, string, number]>([
  [{}, "此前回访记录已保存", 1],
  [{ planTaskRef: "foreign", taskRefs: [FOREIGN_STAGE] }, "此前回访记录未保存，原记录保留", 0],
])(
  "settles a save by its receipt, also without the customer's stages: %#",
  async (change, result, saved) => {
    const { server, wxContactId } = await leavePending(change, true);
    // The customer's stages can't be read now, so the outcome has to come from the receipt.
    server.fault(`${PLAN_SERVICE}/activity/context`, { status: 500 });
    const { history, opener } = await openHistory({ wxContactId });
    expect(history).toMatchObject({ pending: [], pendingNote: "", pendingResult: result });
    history.close();
    expect(opener.onSaved).toHaveBeenCalledTimes(saved);
  },
);

it("finds a pending save by its customer or by any of its stages", async () => {
  const { session, wxContactId, nodes } = await leavePending({ customerId: "9" });
  const { visits } = session;
  // In turn: the contact with the customer named in the save, the same contact with a different
  // customer, the stages other than the save's own `planTaskRef`, and a stage it doesn't name. The
  // second shows that a matching contact doesn't outweigh a different customer.
  const matches = [
    { wxContactId, customerId: "9" },
    { wxContactId, customerId: "8" },
    nodes.slice(1).map((node) => node.planTaskRef),
    "foreign",
  ];
  const found = await Promise.all(matches.map((match) => visits.pendingActivity(match)));
  expect(found.map(Boolean)).toEqual([true, false, true, false]);
});

it("uses stages that are given, unless they are another customer's", async () => {
  // What remains after `server` and `session` are taken out is the contact, the customer and the
  // nodes, which is the context passed on below.
  const { server, session, ...context } = await leavePending(NOBODY);
  const query = { wxContactId: context.wxContactId, context };
  expect((await pendingPurchaseActivities(session, query)).entries).toHaveLength(1);
  expect(await pendingPurchaseActivities(session, { ...query, customerId: "77" })).toMatchObject({
    entries: [],
    unverifiedCount: 1,
    contextError: { message: "回访客户暂不可核实" },
  });
  // Neither call read the stages from the server, not even the one whose customer didn't fit the
  // given context.
  expect(server.requests.filter(({ path }) => path.endsWith("activity/context"))).toEqual([]);
});

it("says where to settle an open visit that blocks the follow-up of a problem", async () => {
  const { nodes } = await leavePending();
  const problem = new ProblemFollowupStore(nodes[0]?.planTaskRef ?? "");
  await problem.open();
  // `leavePending` left a visit open for this same stage, so the follow-up is turned down with a
  // hint instead of being saved beside it.
  await problem.save({ waitingType: "APPOINTMENT", nextCheckAt: "2099-01-01T00:00:00.000+08:00" });
  expect(problem.ready?.plan.feedback).toBe("该任务有待确认的回访记录，请先在回访中核实原操作");
});

it("offers a problem's lost follow-up again when its sheet is reopened", async () => {
  const server = await startLocalApp();
  const { card, task } = addPurchase(server);
  const openProblem = async () => {
    const problem = new ProblemFollowupStore(card.nodes[0]?.planTaskRef ?? "");
    await problem.open();
    return problem;
  };
  const lost = await openProblem();
  // The save is cut off, so the first store never learns an outcome. The second store is a new
  // object and can know of the operation only from what was kept outside the first.
  server.fault(`${PLAN_SERVICE}/followup/save`, { cut: "before" });
  await lost.save({ waitingType: "APPOINTMENT", nextCheckAt: "2099-01-01T00:00:00.000+08:00" });
  lost.dispose();

  const reopened = await openProblem();
  await reopened.retryPending();
  // A single effect shows that the retry took hold, and that it did so once.
  expect(task.effects).toEqual(["followup"]);
  expect(reopened).toMatchObject({ hasSaved: true, pendingOperation: undefined });
});
