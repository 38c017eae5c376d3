/*
 * Runs the whole server for each test and talks to it over HTTP, while reading and changing its
 * `world` directly to set up a case or check an effect. Most tests go through `call`, which
 * validates the phone's session and then posts with its id; `post` is the layer below, for calls
 * with another session or none. `server.fault` makes a path fail, wait or break off, and
 * `server.requests` is the log of what arrived. Server and cookie are shared variables, renewed
 * before each test.
 */
import { once } from "node:events";
import { get } from "node:http";
import { afterEach, beforeEach, expect, test } from "vitest";
import { dayOf } from "./businessTime";
import { count, type Handlers, Refusal, text } from "./call";
import { taskLoadProof } from "./handlers/usage";
import { json, stream, success } from "./reply";
import { startServer, type WorkPhoneServer } from "./server";
import { addInactiveFriends } from "./world/contacts";
import { say } from "./world/messages";
import { presentStaff } from "./world/people";
import { endSession, renewSession } from "./world/sessions";

const PHONE = "WP2026A0001";
let server: WorkPhoneServer;
let cookie = "";

/**
 * Routes made up for the tests of keys and streams. The app's own routes are still there beside
 * them, as the other tests show.
 */
const handlers: Handlers = {
  "/api/workphone/try/write": ({ body, once, world }) =>
    once(text(body, "key"), () => {
      // A missing amount counts as 1. The refusal is thrown inside the effect, so it is remembered
      // under the key.
      if (count(body, "amount", 1) > 9) throw new Refusal("太多", { code: 409 }, 409);
      world.version.forceUpgrade += 1;
      // The live record and not a copy, so a later write would show up in a remembered answer if
      // the server didn't copy it.
      return world.version;
    }),
  "/api/workphone/try/receipt/:key": ({ params, outcomeOf, headers }) => {
    const outcome = outcomeOf(params.key ?? "");
    if (!outcome) return json({ reason: "NOT_FOUND" }, 410);
    return success(outcome.refusal ? "REJECTED" : "COMMITTED", { asked: headers["content-type"] });
  },
  "GET /try/stream": () => stream(["a", "b", "c"]),
};

beforeEach(async () => {
  server = await startServer({ handlers });
  cookie = "";
});
afterEach(() => server.close());

async function post(path: string, body: unknown = {}) {
  const headers = { "Content-Type": "application/json", cookie };
  const request = { method: "POST", headers, body: JSON.stringify(body) };
  const response = await fetch(`${server.url}/workphone/${path}`, request);
  // Keeps only the `name=value` part, as a browser would send it back. A response without a cookie
  // leaves the old one in place.
  cookie = response.headers.get("set-cookie")?.split(";")[0] ?? cookie;
  // The body's fields lie beside the HTTP status, so a test can check both in one object.
  return { status: response.status, ...(await response.json()) };
}

const validate = () => post(`api/workphone/validateSession?phoneSn=${PHONE}`);

/**
 * Validates before each call, which also sets the cookie. A test of a missing session has to use
 * `post`.
 */
async function call(path: string, body: unknown = {}) {
  const { data } = await validate();
  return post(`api/workphone/${path}?sessionId=${data.sessionId}`, body);
}

test("a device keeps its session until the session ends, and has another after a new login", async () => {
  const first = (await validate()).data.sessionId;
  expect((await validate()).data.sessionId).toBe(first);

  endSession(server.world, PHONE);
  expect(await validate()).toMatchObject({ code: -401, errorCode: "WORKPHONE_SESSION_INVALID" });
  // The old id is turned away as well, not just a new validation.
  expect(await post(`api/workphone/tab/data/dashboard?sessionId=${first}`)).toMatchObject({
    errorCode: "WORKPHONE_SESSION_INVALID",
  });

  const renewed = renewSession(server.world, PHONE).id;
  expect(renewed).not.toBe(first);
  expect((await validate()).data.sessionId).toBe(renewed);
});

test("gateway methods identify the caller by the cookie, and unknown calls fail", async () => {
  const staff = { apiKey: "tq-brivo-staff-getAllStaffList" };
  // Neither the address nor the cookie names a session yet. The same call succeeds below, after
  // `validate` has brought the cookie.
  expect(await post("api.do", staff)).toMatchObject({ errorCode: "WORKPHONE_SESSION_INVALID" });
  await validate();
  expect((await post("api.do", staff)).data.rows).toHaveLength(presentStaff(server.world).length);
  expect((await post("api.do", { apiKey: "tq-brivo-nothing" })).status).toBe(404);
  expect((await call("nothing")).status).toBe(404);
  // A known path with an unknown metric type is a bad request, not a missing one.
  expect((await call("tab/data/metric-detail", { metricType: 1 })).status).toBe(400);
});

test("a fault hits a path once or until it is ended, before or after the call takes effect", async () => {
  const event = { eventId: "e1", featureCode: "employee.nav", eventStage: "USE", result: "NONE" };
  const events = [{ ...event, occurredAt: "2026-01-02T03:04:05.000Z" }];
  const head = { schemaVersion: 1, sourceApp: "EMPLOYEE_APP", appVersion: "1.0.0" };
  const send = () => call("usage/event/batch", { ...head, events });
  const path = "/api/workphone/usage/event/batch";

  // Cut before the call takes effect: the caller sees a failure and nothing is stored.
  server.fault(path, { cut: "before" });
  await expect(send()).rejects.toThrow();
  expect(server.world.usage.size).toBe(0);
  // Cut afterwards: the caller sees the same failure, but the event is stored. Sending it again
  // therefore counts as a duplicate.
  server.fault(path, { cut: "after" });
  await expect(send()).rejects.toThrow();
  expect(server.world.usage.size).toBe(1);
  expect((await send()).data).toEqual({ acceptedCount: 0, duplicateCount: 1, rejected: [] });

  const down = server.fault(path, { status: 503, lasting: true });
  expect([(await send()).status, (await send()).status]).toEqual([503, 503]);
  down.end();
  const held = server.fault(path, { hold: true });
  // Not awaited, because the answer can't come before `release`. The poll makes sure that the
  // request has reached the fault first.
  const answer = send();
  await expect.poll(() => held.hits).toBe(1);
  held.release();
  expect((await answer).code).toBe(0);
  // Two cut, one duplicate, two answered with 503 and one held: failed requests are logged too.
  expect(server.requests.filter((one) => one.path === path)).toHaveLength(6);
});

test("a key takes effect once, keeps its first answer or refusal, and has a receipt", async () => {
  const first = await call("try/write", { key: "a" });
  await call("try/write", { key: "b" });
  // Key `b` has raised the counter in between, so an equal answer shows that the first one was
  // copied.
  expect(await call("try/write", { key: "a" })).toEqual(first);
  expect((await call("try/write", { key: "a", amount: 2 })).msg).toBe("同一请求标识对应了不同内容");
  expect(await call("try/write", { key: "c", amount: 10 })).toMatchObject({ status: 409 });
  // A malformed amount is an error but no refusal, so key `d` stays unused and has no receipt
  // below.
  expect((await call("try/write", { key: "d", amount: "x" })).status).toBe(400);
  // Only the first requests with `a` and `b` counted; the repeat, the conflict, the refusal and
  // the malformed one changed nothing.
  expect(server.world.version.forceUpgrade).toBe(2);

  expect(await Promise.all(["a", "c", "d"].map((key) => call(`try/receipt/${key}`)))).toMatchObject(
    [
      { code: 0, data: "COMMITTED", asked: "application/json" },
      { code: 0, data: "REJECTED" },
      { status: 410, reason: "NOT_FOUND" },
    ],
  );
});

test("a stream comes piece by piece, and can be held and cut in the middle", async () => {
  const { sessionId } = (await validate()).data;
  const url = `${server.url}/workphone/try/stream?sessionId=${sessionId}`;
  expect(await (await fetch(url)).text()).toBe("abc");

  // The fault acts after one piece: `a` arrives, the stream waits for `release` and is then cut,
  // so `b` never comes.
  const held = server.fault("/try/stream", { afterPieces: 1, hold: true, cut: "after" });
  // `fetch` doesn't report that a stream was cut.
  const [response] = await once(get(url), "response");
  const pieces = response.setEncoding("utf8")[Symbol.asyncIterator]();
  expect(await pieces.next()).toMatchObject({ value: "a" });
  held.release();
  await expect(pieces.next()).rejects.toThrow("aborted");
});

test("the figures of card and detail agree and follow the conversations", async () => {
  const [friend] = server.world.contacts;
  if (!friend) throw new Error("no friends");
  const read = async () => {
    const { data: card } = await call("tab/data/dashboard");
    const { data: detail } = await call("tab/data/metric-detail", {
      metricType: "TODAY_MESSAGE_COUNT",
      baseDate: card.statDate,
    });
    // Checked on each read, so card and detail are compared both before and after the new message.
    expect(detail.summary.displayValue).toBe(card.serviceData.conversationCount);
    return card;
  };
  const before = await read();
  expect(before.statDate).toBe(dayOf(Date.now()));
  expect(before.serviceData.conversationCount).toBeGreaterThan(0);
  say(server.world, friend, { sent: false, text: "还有货吗" });
  expect((await read()).serviceData.conversationCount).toBe(
    before.serviceData.conversationCount + 1,
  );

  addInactiveFriends(server.world, friend.staffId, 5000);
  const total = before.inactiveFriendsTotal + 5000;
  // The total covers all inactive friends, while the list holds just the 20 of the requested page.
  const { data } = await call("tab/data/inactive-friends", { pageIndex: 3, pageSize: 20 });
  expect(data).toMatchObject({ total, list: { length: 20 } });
});

test("a page of tasks is confirmed with the proof that came with it", async () => {
  // The proof covers tasks 7 and 8, and a receipt for 8 alone is still accepted.
  const { token } = taskLoadProof(server.world, PHONE, ["7", "8"]);
  const { sessionId } = (await validate()).data;
  const receipt = (proof: string) =>
    post(`api/workphone/tab/task/plan/load-receipt?sessionId=${sessionId}&phoneSn=${PHONE}`, {
      proof,
      opportunityIds: ["8"],
      appVersion: "1.0.0",
    });
  expect((await receipt(token)).data.accepted).toBe(true);
  expect((await receipt("other")).data.reasonCode).toBe("TASK_LOAD_OBSERVATION_INVALID");
});

test("a file comes back as it was sent", async () => {
  const form = new FormData();
  form.append("样衣.jpg", new Blob(["photo"], { type: "image/jpeg" }), "样衣.jpg");
  const upload = { method: "POST", body: form };
  const { data } = await (await fetch(`${server.url}/doc/v3/upload.do`, upload)).json();
  const stored = await fetch(`${server.url}/doc/stream/${data.id}`);
  expect([stored.headers.get("content-type"), await stored.text()]).toEqual([
    "image/jpeg",
    "photo",
  ]);
  expect(server.world.documents.get(data.id)?.name).toBe("样衣.jpg");

  server.fault("/doc/v3/upload.do", { status: 502 });
  expect((await fetch(`${server.url}/doc/v3/upload.do`, upload)).status).toBe(502);
  // File requests are in the log as well, under their full path.
  expect(server.requests.map(({ path }) => path)).toContain(`/doc/stream/${data.id}`);
});
