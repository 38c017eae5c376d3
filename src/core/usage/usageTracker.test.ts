/*
 * Checks that usage events survive lost answers, failures and restarts, are counted once and stay
 * with their login. One test talks to a local HTTP server in real time; those with fake timers
 * pass in a `post` whose answers they control, and the last runs the tracker through the crash
 * harness. The functions for batch size and acknowledgement are also checked directly. Storage is
 * emptied and "session-1" logged in before each test, because the tracker records nothing without
 * a login.
 */
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { type Feature, pass, withEveryMishap } from "@/testing/crash/harness";
import { jxFetch } from "../http/jxFetch";
import { deviceStorage } from "../platform/storage";
import { appStorage } from "../storage/appStorage";
import { raiseLoginCount } from "../storage/login";
// Loaded here because fake timers don't wait for the dynamic import.
import "../text/sha256";
import { UsageFeature } from "./usageFeature";
import { isCompleteUsageAck, nextBatch, type UsageEvent } from "./usageQueue";
import { createUsageTracker } from "./usageTracker";

const QUEUE = "employee_usage_queue_v1";
const storedEvents = (): UsageEvent[] =>
  JSON.parse(localStorage.getItem(QUEUE) ?? "{}").events ?? [];
const logIn = (sessionId: string) => appStorage.save({ key: "lastloginuser", data: { sessionId } });

/** Counts every event once, as the server does. */
function usageServer() {
  const counted = new Set<string>();
  const batches: string[][] = [];
  const take = ({ events }: { events: UsageEvent[] }) => {
    const ids = events.map((event) => event.eventId);
    // An id seen before counts as a duplicate, so resending 100 events gives 0 accepted and 100
    // duplicates, still a complete acknowledgement.
    const fresh = ids.filter((id) => !counted.has(id));
    for (const id of fresh) counted.add(id);
    batches.push(ids);
    const data = {
      acceptedCount: fresh.length,
      duplicateCount: ids.length - fresh.length,
      rejected: [],
    };
    return { code: 0, data };
  };
  return { counted, batches, take };
}

beforeEach(async () => {
  localStorage.clear();
  await logIn("session-1");
});

it("loses no event and counts none twice when an answer gets lost and the app ends", async () => {
  const { counted, batches, take } = usageServer();
  const requests: { url?: string; body: { events: object[] } }[] = [];
  // "offline" drops the connection, "silent" counts the events but never answers, and "good"
  // counts and answers.
  let network: "offline" | "silent" | "good" = "offline";
  const server = createServer(async (request, response) => {
    if (network === "offline") return request.socket.destroy();
    let text = "";
    for await (const part of request) text += part;
    const body = JSON.parse(text);
    requests.push({ url: request.url, body });
    const answer = JSON.stringify(take(body));
    if (network === "good") response.end(answer);
  });
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  const { port } = server.address() as AddressInfo;
  // The base has a path and a final slash; the URL expected below shows that the path is kept and
  // the slash not doubled.
  jxFetch.setRequestConfig({ baseURL: `http://127.0.0.1:${port}/workphone/` });

  const beforeCrash = createUsageTracker();
  for (let count = 0; count < 150; count += 1) beforeCrash.trackUse(UsageFeature.NAV);
  await vi.waitFor(() => expect(storedEvents()).toHaveLength(150));
  const recorded = storedEvents().map((event) => event.eventId);
  network = "silent";
  // A kick starts no usage upload while one is running, so it is repeated until one reaches the
  // server; that one then stays open and holds back further uploads of this tracker.
  await vi.waitFor(() => {
    beforeCrash.kickUsageUpload();
    expect(batches).toHaveLength(1);
  });

  network = "good";
  // A second tracker has its own `uploading` flag, so it can send while the first still waits,
  // like an app started again over the same storage.
  createUsageTracker().kickUsageUpload();
  // The second batch follows a full second after the first, too late for the default limit of
  // `waitFor`.
  await vi.waitFor(() => expect(storedEvents()).toHaveLength(0), 5000);
  const [first, rest] = [recorded.slice(0, 100), recorded.slice(100)];
  // The first 100 events arrive twice, since their answer was lost, but count once; the other 50
  // follow.
  expect(batches).toEqual([first, first, rest]);
  expect(counted.size).toBe(150);

  expect(requests[0]?.url).toBe("/workphone/api/workphone/usage/event/batch?sessionId=session-1");
  const { events = [], ...head } = requests[0]?.body ?? {};
  expect(head).toEqual({ schemaVersion: 1, sourceApp: "EMPLOYEE_APP", appVersion: "1.0.0" });
  // `queuedAt` is cut off before sending, and a plain use has no `operationId`.
  expect(Object.keys(events[0] ?? {})).toEqual([
    "featureCode",
    "eventStage",
    "result",
    "eventId",
    "occurredAt",
  ]);
  server.close();
  server.closeAllConnections();
});

describe("with fake timers", () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());
  const settle = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

  it("waits longer after each failure and starts at once when it is told to", async () => {
    const { take } = usageServer();
    // Accounts for none of the events sent, so each upload counts as failed.
    let answer: (body: never) => unknown = () => ({
      code: 0,
      data: { acceptedCount: 0, duplicateCount: 0, rejected: [] },
    });
    const post = vi.fn(async (_who, _path, _query, body) => answer(body as never));
    const tracker = createUsageTracker({ storage: deviceStorage, post });
    tracker.trackUse(UsageFeature.NAV);
    await settle();
    // The waits add up to 276 minutes, well under the day after which the event would be dropped.
    for (const minutes of [1, 5, 30, 120, 120]) {
      post.mockClear();
      await settle(minutes * 60_000 - 1);
      expect(post).not.toHaveBeenCalled();
      await settle(1);
      expect(post).toHaveBeenCalledTimes(1);
    }
    answer = take;
    tracker.kickUsageUpload();
    await settle();
    expect(storedEvents()).toEqual([]);

    // The success before has reset the delays, so this failure is retried after one minute instead
    // of 120.
    answer = () => Promise.reject(new Error("offline"));
    tracker.trackUse(UsageFeature.NAV);
    await settle();
    answer = take;
    await settle(60_000);
    expect(storedEvents()).toEqual([]);
  });

  it("never sends one login's events under the next", async () => {
    const sent: string[] = [];
    let answerFirst = (_answer: unknown) => {};
    const { take } = usageServer();
    const post = vi.fn(async (who, _path, _query, body) => {
      sent.push(`${who.sessionId} ${body.events.map((one: UsageEvent) => one.featureCode)}`);
      if (sent.length > 1) return take(body);
      return new Promise((resolve) => {
        answerFirst = () => resolve(take(body));
      });
    });
    const tracker = createUsageTracker({ storage: deviceStorage, post });
    tracker.trackUse(UsageFeature.NAV);
    await settle();
    tracker.trackUse(UsageFeature.ARREARS);
    await settle();
    // Used under the first login, but its step runs only after `raiseLoginCount`, so it is
    // dropped.
    tracker.trackUse(UsageFeature.METRIC);
    raiseLoginCount();
    await logIn("session-2");
    // The queue holds one namespace at a time, so this write replaces the stored ARREARS event of
    // "session-1".
    tracker.trackUse(UsageFeature.DATA_TAB);
    await settle();
    answerFirst({});
    // The late answer belongs to the old namespace, so it removes nothing, and the next batch goes
    // out after the usual 1000 ms.
    await settle(1000);
    expect(sent).toEqual(["session-1 employee.nav", "session-2 employee.data_tab"]);

    await appStorage.save({ key: "lastloginuser", data: null });
    tracker.trackUse(UsageFeature.NAV);
    await settle();
    expect(storedEvents()).toEqual([]);
  });

  it("ties a result to its use and forgets what is a day old", async () => {
    const post = () => Promise.reject(new Error("offline"));
    const tracker = createUsageTracker({ storage: deviceStorage, post });
    const operationId = tracker.trackResultUse(UsageFeature.CUSTOMER_BIND);
    tracker.trackResult(UsageFeature.CUSTOMER_BIND, operationId, false);
    tracker.trackResult(UsageFeature.CUSTOMER_BIND, "", true);
    await settle();
    expect(storedEvents()).toMatchObject([
      { operationId, eventStage: "USE", result: "NONE" },
      { operationId, eventStage: "RESULT", result: "FAILURE" },
    ]);
    // One millisecond past the limit; at exactly 86,400,000 ms the events would still be kept.
    vi.setSystemTime(Date.now() + 86_400_001);
    tracker.trackUse(UsageFeature.NAV);
    await settle();
    expect(storedEvents().map((event) => event.featureCode)).toEqual(["employee.nav"]);
  });
});

it("limits an upload by number and by length, and sends a single long event alone", () => {
  const event = (length: number) => ({ featureCode: "x".repeat(length) }) as unknown as UsageEvent;
  // The JSON around the code takes 18 characters, so two such events make exactly 245,760, the
  // limit; one character more leaves the second for the next upload.
  const half = 240 * 512 - '{"featureCode":""}'.length;
  expect(nextBatch(Array.from({ length: 150 }, () => event(1)))).toHaveLength(100);
  expect(nextBatch([event(half), event(half), event(1)])).toHaveLength(2);
  expect(nextBatch([event(half), event(half + 1), event(1)])).toHaveLength(1);
  expect(nextBatch([event(half * 3), event(1)])).toHaveLength(1);
});

// The foreign id, the double id and the negative count all add up to the two events sent, so the
// sum alone would not expose them.
it.each([
  ["all new", { acceptedCount: 2, duplicateCount: 0, rejected: [] }, true],
  ["one rejected", { acceptedCount: 0, duplicateCount: 1, rejected: [{ eventId: "a" }] }, true],
  ["one missing", { acceptedCount: 1, duplicateCount: 0, rejected: [] }, false],
  ["a foreign id", { acceptedCount: 1, duplicateCount: 0, rejected: [{ eventId: "z" }] }, false],
  [
    "an id twice",
    { acceptedCount: 0, duplicateCount: 0, rejected: [{ eventId: "a" }, { eventId: "a" }] },
    false,
  ],
  ["a negative count", { acceptedCount: 3, duplicateCount: -1, rejected: [] }, false],
  ["no list", { acceptedCount: 2, duplicateCount: 0 }, false],
])("decides whether an answer with %s is complete", (_, data, complete) => {
  const batch = [{ eventId: "a" }, { eventId: "b" }];
  expect(isCompleteUsageAck({ code: 0, data }, batch)).toBe(complete);
  expect(isCompleteUsageAck({ code: -1, data }, batch)).toBe(false);
});

it("survives the app's end before or after any write or request", { timeout: 60_000 }, () => {
  const eventIds = (text = "") => [...text.matchAll(/"eventId":"([^"]+)"/g)].map(([, id]) => id);
  const usage: Feature<ReturnType<typeof createUsageTracker>, (string | undefined)[]> = {
    prepare: () => [],
    async open({ phone, notes: leftBehind }) {
      // Noted before the tracker opens, since it may later send these events and remove them from
      // storage.
      leftBehind.push(...eventIds(phone.storage.get(QUEUE)));
      return (await import("./usageTracker")).createUsageTracker();
    },
    focus: (tracker) => tracker.kickUsageUpload(),
    finish: pass(2000),
    check(_tracker, { server, phone, notes: leftBehind }) {
      // Only events seen in storage are expected on the server, as one lost before its write can't
      // be sent. Comparing sets allows the same id to turn up several times.
      const written = [...leftBehind, ...phone.sent.flatMap(({ stored }) => eventIds(stored))];
      expect(new Set(server.world.usage.keys())).toEqual(new Set(written));
      expect(eventIds(phone.storage.get(QUEUE))).toEqual([]);
    },
  };
  const use: typeof usage.focus = (tracker) => tracker.trackUse(UsageFeature.NAV);
  return withEveryMishap(usage, [use, use, use], ["dies before", "dies after"]);
});
