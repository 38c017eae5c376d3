/*
 * Checks how calls get their session, which of them are repeated after a broken connection, and
 * what form gateway calls take. Most tests store a login or none, script the answers and then
 * compare the recorded paths and bodies. The stored login is shared state, so it is removed before
 * each test.
 */
import { beforeEach, expect, it } from "vitest";
import { appStorage } from "@/core/storage/appStorage";
import { loginCount } from "@/core/storage/login";
import { answerCalls } from "@/testing/answerCalls";
import { completeAiTask } from "./bff/tasks";
import * as gateway from "./gateway";
import { appendQueryParam, get, readFrom, writeOnce, writeWithKey } from "./request";
import { customerBindRequest, fetchVerifyCode, loginBySN } from "./workphone";

const success = { code: 0, msg: "", data: {} };
const login = (data: unknown) => appStorage.save({ key: "lastloginuser", data });

beforeEach(() => appStorage.remove({ key: "lastloginuser" }));

// In the third row the trailing "&&?" is cut off first, which leaves "/a?b=2" and makes "&" the
// right joint. A parameter already in the url keeps its value, 7 and not 1. An empty value returns
// the url untouched, even with its bare "?".
it.each([
  ["/a", "s 1&", "/a?k=s%201%26"],
  ["/a?", "1", "/a?k=1"],
  ["/a?b=2&&?", "1", "/a?b=2&k=1"],
  ["/a?k=7&", "1", "/a?k=7"],
  ["/a?", "", "/a?"],
])("adds a query parameter to %s", (url, value, expected) => {
  expect(appendQueryParam(url, "k", value)).toBe(expected);
});

// Columns: the case, the stored record, the session fields of the body, the expected query. An
// empty `sessionId` in the body counts as none, so the second row falls back to the stored one.
it.each([
  ["the body's own", { sessionId: "old" }, { sessionId: "mine" }, "?sessionId=mine"],
  ["the stored login's", { sessionId: "stored" }, { sessionId: "" }, "?sessionId=stored"],
  ["that of an older record", { data: { sessionId: "nested" } }, {}, "?sessionId=nested"],
  ["none after a logout", null, {}, ""],
])("sends a session in the query only: %s", async (_case, stored, body, query) => {
  await login(stored);
  const sent = answerCalls(success);
  expect(await readFrom("/api/workphone/x", { ...body, a: 1 })).toEqual(success);
  // The body is down to `a`: `sessionId` is taken out before the post.
  expect(sent).toEqual([{ path: `/api/workphone/x${query}`, body: { a: 1 } }]);
});

it("marks calls of an earlier session: their refusal says nothing about the current login", async () => {
  await login({ sessionId: "new" });
  answerCalls({ code: -401 });
  // Turns the rejection into a value, so that the `loginCount` carried by the error can be
  // compared.
  const failure = (sessionId?: string) => readFrom("/x", { sessionId }).catch((error) => error);
  expect((await failure("new")).loginCount).toBe(loginCount());
  expect((await failure()).loginCount).toBe(loginCount());
  // "old" differs from the stored "new", so the call is marked with -1 instead of the current
  // count.
  expect((await failure("old")).loginCount).not.toBe(loginCount());
});

it("can log in on a phone that has never had a login", async () => {
  const sent = answerCalls(success);
  await readFrom("/api/workphone/login", { mobile: "1" });
  await get("/api/workphone/x", { a: 1 });
  // Only the path of this call is of interest, so a failure to read its empty data is ignored.
  await loginBySN({}).catch(() => {});
  expect(sent.map(({ path }) => path)).toEqual([
    "/api/workphone/login",
    "/api/workphone/x?a=1",
    "/api/workphone/validateSession",
  ]);
});

it("retries reads and keyed writes, and sends every other write once", async () => {
  // Counts how often one call reaches the network when the connection breaks each time. Four means
  // the first attempt and three repeats; one means that repeating is switched off.
  const attempts = async (call: () => Promise<unknown>) => {
    const sent = answerCalls(new Error("cut"));
    await expect(call()).rejects.toThrow();
    return sent.length;
  };
  const pay = writeWithKey("payId");
  expect(await attempts(() => readFrom("/api/workphone/x"))).toBe(4);
  expect(await attempts(() => pay("/api/workphone/x", { payId: "k" }))).toBe(4);
  expect(await attempts(() => completeAiTask({ taskRef: "t", idempotencyKey: "k" }))).toBe(4);
  expect(await attempts(() => gateway.getReviewDetail({ id: 1 }))).toBe(4);

  // The same body as the keyed write above, but `writeOnce` ignores the key, so the kind of post
  // decides and not the field.
  expect(await attempts(() => writeOnce("/api/workphone/x", { payId: "k" }))).toBe(1);
  // An empty key can't identify a repeat, so it is treated like a missing one.
  expect(await attempts(() => pay("/api/workphone/x", { payId: "" }))).toBe(1);
  expect(await attempts(() => completeAiTask({ aiTaskId: 1 }))).toBe(1);
  expect(await attempts(() => customerBindRequest({ customerId: 1 }))).toBe(1);
  expect(await attempts(() => fetchVerifyCode({ mobile: "1" }))).toBe(1);
  expect(await attempts(() => gateway.addReviewComment({ id: 1 }))).toBe(1);
});

// The three forms: parameters wrapped in `jsonParam`, laid flat beside `apiKey`, or dropped. The
// last row passes an id and expects it not to be sent.
it.each([
  [
    "jsonParam",
    () => gateway.getCustomerInfo({ id: 1 }),
    "customer-info",
    { jsonParam: { id: 1 } },
  ],
  ["jsonParam", () => gateway.getCustomerInfo(), "customer-info", { jsonParam: {} }],
  ["flat", () => gateway.callRecordDetail({ id: 1 }), "workPhone-callRecordDetail", { id: 1 }],
  ["flat", () => gateway.callRecordDetail(), "workPhone-callRecordDetail", {}],
  ["none", () => gateway.getTaskRules({ id: 1 }), "task-rule-list", {}],
])("sends a gateway call in the form %s", async (_form, call, method, parameters) => {
  const sent = answerCalls(success);
  expect(await call()).toEqual(success);
  // The path has no query, because gateway calls go out without a session.
  expect(sent).toEqual([
    { path: "/api.do", body: { apiKey: `tq-brivo-${method}`, ...parameters } },
  ]);
});
