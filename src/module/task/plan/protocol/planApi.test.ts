/*
 * Runs the plan's requests and the visit record requests against scripted answers, and looks at
 * what was sent, what was returned and what was counted as use. The first tests cover addresses,
 * refusals, time-outs and logins, which the calls have in common. The later ones cover how answers
 * are read: ids on cards, a customer's stages and visit records. Each test scripts its answers
 * before it calls, and the stored login matches the identity used by default.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { jxFetch } from "@/core/http/jxFetch";
import { appStorage, LOGIN_KEY } from "@/core/storage/appStorage";
import { loginCount } from "@/core/storage/login";
import { trackUse } from "@/core/usage/usageTracker";
import { answerCalls } from "@/testing/answerCalls";
import { purchaseActivityContext, purchaseActivityList } from "../../visit/visitRecordApi";
import { planContext, planPage, planReceipt, planWrite, reportTaskReminder } from "./planApi";

vi.mock("@/core/usage/usageTracker");

/**
 * The space and the ampersand make encoding visible: unescaped, "SN&1" would end the phone's
 * parameter early.
 */
const me = { sessionId: "s 1", phoneSn: "SN&1" };
const ok = (data: unknown) => ({ code: 0, data });
const complete = (identity = me) => planWrite(identity, "complete", { idempotencyKey: "k" });

beforeEach(() => appStorage.save({ key: LOGIN_KEY, data: { sessionId: me.sessionId } }));
afterEach(() => {
  // Done here so that the fake clock can't leak into later tests, even if the time-out test fails
  // midway.
  vi.useRealTimers();
  vi.clearAllMocks();
});

// The page query gains a receipt version, the report goes out unchanged, and the visit list
// renames `contactChannel` to `channel` and adds a scope.
it("names session and phone in the address of each service", async () => {
  const sent = answerCalls(ok({ rows: [], count: 0 }));
  await planPage(me, "tracking", { page: 2 });
  await reportTaskReminder(me, { reminderId: "r", result: "SENT" });
  await purchaseActivityList(me, {
    wxContactId: "5",
    pageNo: 1,
    pageSize: 20,
    contactChannel: "PHONE",
  });
  const at = (path: string) => `/api/workphone/${path}?sessionId=s%201&phoneSn=SN%261`;
  expect(sent).toEqual([
    { path: at("tab/task/plan/tracking"), body: { page: 2, taskLoadReceiptVersion: 1 } },
    { path: at("task-reminders/report"), body: { reminderId: "r", result: "SENT" } },
    {
      path: at("customerServeLog/list"),
      body: { wxContactId: "5", pageNo: 1, pageSize: 20, channel: "PHONE", scope: "ACTIVITY" },
    },
  ]);
});

// The rows also fix the order of the checks: the first lacks both session and phone but reports
// the session, and the second lacks phone and address but reports the phone.
it.each([
  ["NO_PERMISSION", { sessionId: "", phoneSn: "" }, "http://server.test/"],
  ["IDENTITY_UNAVAILABLE", { ...me, phoneSn: "" }, ""],
  ["CONFIG_UNAVAILABLE", me, "/workphone/"],
])("refuses with %s before anything is sent or counted", async (reasonCode, identity, baseURL) => {
  const sent = answerCalls(ok({}));
  jxFetch.setRequestConfig({ baseURL });
  await expect(complete(identity)).rejects.toMatchObject({ reasonCode });
  expect(sent).toEqual([]);
  expect(trackUse).not.toHaveBeenCalled();
});

// Saving a visit counts only with `manualCompletion: true`, so the four writes give two counts.
it("counts the writes that complete a task", async () => {
  answerCalls(ok({}));
  await planWrite(me, "activity/save", { idempotencyKey: "k" });
  await planWrite(me, "followup/save", { idempotencyKey: "k" });
  expect(trackUse).not.toHaveBeenCalled();
  await complete();
  await planWrite(me, "activity/save", { idempotencyKey: "k", manualCompletion: true });
  expect(trackUse).toHaveBeenCalledTimes(2);
});

// The same refusal resolves for a write or a receipt query, because they ask for receipts, and
// rejects for the context, which doesn't.
it("returns the receipt of a refused write, but throws for a refused read", async () => {
  const data = { receiptStatus: "REJECTED", reasonCode: "REVISION_CHANGED" };
  answerCalls({ code: -1, msg: "已变化", data });
  expect(await complete()).toEqual(data);
  expect(await planReceipt(me, "k")).toEqual(data);
  await expect(planContext(me)).rejects.toMatchObject({
    reasonCode: "REVISION_CHANGED",
    message: "已变化",
  });
});

// A receipt is accepted from a refusal only with code -1 and the status "REJECTED" together; the
// first two rows each miss one half. Code 0 without data is no success either, and an empty
// message gives way to the default text.
it.each([
  { code: -1, data: { receiptStatus: "COMMITTED" } },
  { code: -2, data: { receiptStatus: "REJECTED" } },
  { code: 0, msg: "" },
  "<html>",
  null,
])("takes %j for an unavailable source", async (answer) => {
  answerCalls(answer);
  await expect(complete()).rejects.toMatchObject({
    reasonCode: "SOURCE_UNAVAILABLE",
    message: "任务暂不可用，请重试",
  });
});

// The first call gets a broken connection, the second an answer that never comes. Two requests for
// two calls prove that neither was repeated.
it("sends a write once, whether the connection breaks or stays silent", async () => {
  const sent = answerCalls(new Error("cut"), () => new Promise(() => {}));
  await expect(complete()).rejects.toMatchObject({ name: "JxError" });
  vi.useFakeTimers();
  // The handler is attached before the clock moves; otherwise the rejection would arrive while
  // nobody listens for it.
  const failure = complete().catch((error) => error);
  await vi.advanceTimersByTimeAsync(15_000);
  expect(await failure).toMatchObject({ reasonCode: "REQUEST_TIMEOUT" });
  expect(sent).toHaveLength(2);
});

// The login count attached to the error tells the interceptor which login a refusal belongs to. It
// equals the present one only for the stored session.
it("doesn't let the refusal of an older session count against the present login", async () => {
  answerCalls({ code: -401 });
  const logins: unknown[] = [];
  jxFetch.setRequestConfig({ resultInterceptor: (error) => logins.push(error.loginCount) });
  await planContext(me).catch(() => {});
  await planContext({ ...me, sessionId: "older" }).catch(() => {});
  expect(logins.map((login) => login === loginCount())).toEqual([true, false]);
});

// For the first card "12" and "0" become numbers, while "012", -3 and 2 ** 53 are dropped as a
// leading zero, a negative and an unsafe integer. Its `wxUserId` stays a string, since only "RULE"
// cards convert that. The second card keeps its null and its odd `id`, which aren't converted
// there. The card inside `bizData` is left alone.
it("converts a card's ids to numbers, and drops invalid ones", async () => {
  const bizData = { card: { id: "7" } };
  const ids = { wxContactId: "12", customerId: "0", id: "012", aiTaskId: -3, wxUserId: "9" };
  const cards = [
    { ...ids, opportunityId: 2 ** 53, bizData },
    { ...ids, customerId: null, generationMode: "RULE" },
  ];
  answerCalls(ok({ items: cards.map((card) => ({ card })), bizData }));
  expect(await planPage(me, "other", {})).toEqual({
    bizData,
    items: [
      { card: { wxContactId: 12, customerId: 0, wxUserId: "9", bizData } },
      { card: { ...cards[1], wxContactId: 12, wxUserId: 9 } },
    ],
  });
});

const INCOMPLETE = "回访记录返回不完整，请刷新重试";

describe("a customer's stages", () => {
  const node = {
    planTaskRef: "a",
    expectedRevision: "0",
    opportunityVersion: "1",
    title: "首次关怀",
    requirements: [],
    materialRequirements: [],
  };
  const context = { wxContactId: "5", customerId: "9", nodes: [node], more: 1 };
  const ask = (change: object, customerId?: string) => {
    answerCalls(ok({ ...context, ...change }));
    return purchaseActivityContext(me, { wxContactId: "5", customerId });
  };

  // Unknown fields such as `more` survive, and when no customer was asked for, even a numeric id
  // passes through.
  it("come as they were sent", async () => {
    expect(await ask({}, "9")).toEqual(context);
    expect((await ask({ customerId: 8 })).customerId).toBe(8);
  });

  // The ids must come back as the very strings asked for: the number 9 doesn't match "9". A stage
  // listed twice is refused as well.
  it.each([{ wxContactId: 5 }, { customerId: 9 }, { customerId: "0" }, { nodes: [node, node] }])(
    "are refused with %j",
    (change) => expect(ask(change, "9")).rejects.toThrow(INCOMPLETE),
  );
});

describe("visit records", () => {
  const read = (row: unknown, count: unknown = 1) => {
    answerCalls(ok({ rows: [row], count }));
    return purchaseActivityList(me, { wxContactId: "5", pageNo: 1, pageSize: 20 });
  };
  const row = { recordRef: "r", serveContent: "问了尺码", channel: "PHONE", customerId: 9 };
  const stage = { planTaskRef: "a", expectedRevision: "1", opportunityVersion: "2" };
  const contact = {
    ...stage,
    linkKind: "CONTACT",
    coverageResult: "REACHED",
    reason: "BEFORE_DUE",
  };
  const size = {
    ...stage,
    linkKind: "REQUIREMENT",
    coverageResult: "CONFIRMED",
    requirementRef: "x",
  };
  const withLinks = async (...links: object[]) => (await read({ ...row, links })).rows[0];

  // A count may arrive as text, and the customer's id becomes a string. Without links `taskRefs`
  // is absent, which differs from the empty list that disagreeing links produce.
  it("use the payload's field names, and have no stages without links", async () => {
    const { rows, count } = await read({ ...row, links: null }, "7");
    expect(count).toBe(7);
    expect(rows[0]).toMatchObject({
      content: "问了尺码",
      contactChannel: "PHONE",
      customerId: "9",
    });
    expect(rows[0]).not.toHaveProperty("taskRefs");
  });

  // Every link is sent twice, yet each stage and result appears once. The requirement link has no
  // reason and doesn't cancel that of the contact.
  it("get their stages, what was reached and what was confirmed from their links", async () => {
    expect(await withLinks(contact, size, contact, size)).toMatchObject({
      planTaskRef: "a",
      taskRefs: [stage],
      reachedTaskRefs: ["a"],
      requirementResults: [{ planTaskRef: "a", requirementRef: "x", coverageResult: "CONFIRMED" }],
      reason: "BEFORE_DUE",
    });
  });

  // One task under the revisions "1" and "2" yields no stage at all. Contacts for two different
  // tasks yield no common reason, even when both give the same one.
  it("take nothing from links that disagree", async () => {
    const record = await withLinks(contact, { ...contact, expectedRevision: "2", reason: "other" });
    expect(record?.taskRefs).toEqual([]);
    expect(record).not.toHaveProperty("reason");
    expect(await withLinks(contact, { ...contact, planTaskRef: "b" })).not.toHaveProperty("reason");
  });

  // One bad row or count rejects the entire list instead of being skipped: a negative count, one
  // with a leading zero, a row that is an array, a blank reference, missing content or an unknown
  // kind of link.
  it.each([
    [row, -1],
    [row, "07"],
    [[], 1],
    [{ ...row, recordRef: " " }, 1],
    [{ recordRef: "r" }, 1],
    [{ ...row, links: [{ ...contact, linkKind: "OTHER" }] }, 1],
  ])("fail as a whole for the row %j with the count %j", (odd, count) =>
    expect(read(odd, count)).rejects.toThrow(INCOMPLETE),
  );
});
