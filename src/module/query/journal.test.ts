/*
 * Runs the query journal over an in-memory map and the identity capture over a literal login, so
 * neither needs a phone. `open` seeds the map under the key that the journal derives for its
 * owner, and hands back the raw text as well, which lets a test compare what is stored and not
 * only what `read` returns. `recordOf` builds records that pass the journal's own checks, and the
 * damage cases start from one of these and break one thing at a time.
 */
import { describe, expect, it } from "vitest";
import { sha256Hex } from "@/core/text/sha256";
import { captureQueryIdentity } from "./identity";
import { QueryJournal, type QueryRecord, type QueryRequest } from "./journal";

/**
 * Has to equal the key that `QueryJournal` builds for the owner "owner". With any other key the
 * seeded records would stay unseen and `text()` would be undefined.
 */
const KEY = `@workphone/quillon-query/v1/${sha256Hex("owner")}`;
const question = (text = "销售") =>
  ({ contextRef: "c", operation: "ask", text, conversationRef: "default" }) as const;

/**
 * Without `stored` the map is empty and `getItem` gives null, as on a first visit. Without
 * `createId` the journal falls back to its random ids.
 */
function open(stored?: unknown, createId?: () => string) {
  const items = new Map<string, string>(stored ? [[KEY, JSON.stringify(stored)]] : []);
  const storage = {
    getItem: async (key: string) => items.get(key) ?? null,
    setItem: async (key: string, text: string) => void items.set(key, text),
  };
  return { journal: new QueryJournal("owner", storage, createId), text: () => items.get(KEY) };
}

/**
 * Number 1 becomes 31 zeros and a 1, which fits the pattern of 32 hex digits. The id comes last in
 * `input`, as `prepare` puts it, because the hash depends on the order of the fields. `state` and
 * `createdAt` lie outside the hash, so tests can replace them without computing it anew.
 */
function recordOf(n: number, state: QueryRecord["state"]): QueryRecord {
  const input = { ...question(`问题${n}`), requestId: String(n).padStart(32, "0") };
  const inputHash = sha256Hex(JSON.stringify(input));
  const createdAt = "2026-03-05T02:00:00.000Z";
  return { schemaVersion: 1, ownerKey: "owner", createdAt, input, inputHash, state };
}

describe("the query journal", () => {
  it("reuses the open record of a repeated request, but not a finished one", async () => {
    const { journal } = open();
    // Both calls start before either has finished. The second gets the first one's record only if
    // the journal runs its steps one after the other.
    const [first, twin] = await Promise.all([1, 2].map(() => journal.prepare(question())));
    expect([first?.fresh, twin]).toEqual([true, { record: first?.record, fresh: false }]);
    await journal.receipt(first?.record as QueryRecord, { state: "succeeded" });
    const again = await journal.prepare(question());
    expect(again.fresh).toBe(true);
    expect(await journal.pending()).toEqual([again.record]);
  });

  // The limit itself is excluded: 60 minutes are 3,600,000 ms, which is not less than the limit,
  // so the question counts as new. The case of 59 leaves a minute for the test to run in.
  it.each([
    [59, false],
    [60, true],
  ])("an open question repeated after %i minutes is a new one: %s", async (minutes, isNew) => {
    const createdAt = new Date(Date.now() - minutes * 60_000).toISOString();
    const { journal } = open([{ ...recordOf(1, "unknown"), createdAt }]);
    // Matches the text of `recordOf(1)`. The request ids differ, but they are left out when two
    // requests are compared.
    expect((await journal.prepare(question("问题1"))).fresh).toBe(isNew);
  });

  it("keeps the server's handle, and never reopens a finished record", async () => {
    const record = recordOf(1, "unknown");
    const { journal } = open([record]);
    // Each receipt is given the same old `record`. Only its id, input hash and owner are compared,
    // so its outdated state does no harm.
    await journal.receipt(record, { state: "running", requestRef: "r" });
    await journal.receipt(record, { state: "succeeded" });
    // Neither the state nor the handle would change here, so the stored record is returned without
    // a write.
    await journal.receipt(record, { state: "unknown" });
    expect(await journal.read()).toEqual([{ ...record, state: "succeeded", requestRef: "r" }]);
    // The second argument only has to look like a result, since the wrong hash is refused before
    // the result is used.
    await expect(journal.receipt({ ...record, inputHash: "0" }, record)).rejects.toThrow(
      "无法匹配",
    );
  });

  it("makes room by dropping old finished records, never an open one", async () => {
    // Record 0 is open and 1 to 999 are finished. `prepare` keeps record 0 and the last 30, then
    // adds its own, which makes 32. `recent` shows 30 of these: 29 old ones and the new one.
    const full = Array.from({ length: 1000 }, (_, n) => recordOf(n, n ? "succeeded" : "running"));
    const { journal } = open(full);
    const { record } = await journal.prepare(question());
    expect(await journal.read()).toEqual([full[0], ...full.slice(-30), record]);
    expect(await journal.recent()).toEqual([...full.slice(-29), record]);

    // None of the 1000 may be dropped now, and none asks the same question, so there is neither
    // room nor a record to reuse.
    const allOpen = open(full.map((one) => ({ ...one, state: "unknown" }))).journal;
    await expect(allOpen.prepare(question())).rejects.toThrow("查询处理记录已满");
  });

  const report = { contextRef: "c", resourceRef: "r" };
  // In turn: a text one character over 16000, a question with a report's field, an unknown format,
  // parameters on an update (refused even when empty), and an operation that isn't a command.
  it.each([
    question("字".repeat(16001)),
    { ...question(), resourceRef: "r" },
    { ...report, operation: "report.export", parameters: { format: "csv" } },
    { ...report, operation: "report.query", parameters: {} },
    { ...report, operation: "report.list" },
  ])("refuses an incomplete request: %#", async (request) => {
    await expect(open().journal.prepare(request as QueryRequest)).rejects.toThrow("查询请求不完整");
  });

  it("refuses an id that is already recorded", async () => {
    const record = recordOf(1, "failed");
    // The stored record has failed, so it can't be reused, but it is among the last 30 and so
    // isn't dropped. Its id is therefore still there to collide with.
    const { journal } = open([record], () => record.input.requestId);
    await expect(journal.prepare(question())).rejects.toThrow("查询标识重复");
  });

  const sound = recordOf(1, "unknown");
  // The first case isn't a list at all and gets a message of its own. The others are lists that
  // fail the check of their records; the last one holds the same id twice.
  it.each([
    [{}, "暂不可读取"],
    [[null], "不完整"],
    [[{ ...sound, inputHash: "0" }], "不完整"],
    [[{ ...sound, ownerKey: "other" }], "不完整"],
    [[{ ...sound, createdAt: "昨天" }], "不完整"],
    [[sound, sound], "不完整"],
  ])("refuses requests while it is damaged, and stays as it is: %#", async (stored, message) => {
    const { journal, text } = open(stored);
    await expect(journal.prepare(question())).rejects.toThrow(message);
    expect(text()).toBe(JSON.stringify(stored));
  });
});

describe("the query identity", () => {
  const user = { sessionId: "s", cid: 7, staffIdText: "8" };
  const login = { user, phoneSn: "SN", authRevision: 1, querySessionActive: true };
  const capture = (change: object) => captureQueryIdentity({ ...login, ...change }, "https://h");

  it("keeps its owner through sessions and revisions, which change its epoch", () => {
    const all = [{}, { authRevision: 2 }, { user: { ...user, sessionId: "t" } }].map(capture);
    // Spelled out to pin the order and types of the parts: `cid` stays the number 7, while the
    // staff id is the text "8". With both known, no session hash is added at the end.
    const ownerKey = sha256Hex('["","",7,"8","","SN","https://h"]');
    expect(all.map((one) => one?.ownerKey)).toEqual([ownerKey, ownerKey, ownerKey]);
    expect(new Set(all.map((one) => one?.epochKey)).size).toBe(3);
  });

  it("has an owner for each session when the company is unknown", () => {
    // `user` has no company id of any kind, so the hash of the session id joins the owner's parts
    // and "s" and "t" give different owners.
    const [one, other] = ["s", "t"].map((sessionId) =>
      capture({ user: { sessionId, staffId: 8 } }),
    );
    expect(one?.ownerKey).not.toBe(other?.ownerKey);
  });

  it.each([{ querySessionActive: false }, { phoneSn: undefined }, { user: {} }])(
    "is undefined with %o",
    (change) => expect(capture(change)).toBeUndefined(),
  );
});
