/*
 * Runs the journal over a storage that is a Map, so a test can compare or damage the very text a
 * phone would hold. Entries come in through `prepare` and `prepareSnapshot` and leave through
 * `settle` and `settleSnapshot`. Each of these reads both lists before it writes one, so the two
 * kinds share the limit, the distinct keys and the damage. Journals opened from one `setUp` share
 * its Map, as they would share a phone.
 */
import { createHash } from "node:crypto";
import { expect, it } from "vitest";
import { completionRequestHash, snapshotCompletionIdentity } from "./completionEntry";
import { TaskCompletionJournal } from "./TaskCompletionJournal";

const actorScope = '["1","2","3","4"]';
const sha256 = (text: string) => createHash("sha256").update(text).digest("hex");
/**
 * The digest comes from Node's own hash, not from `sha256Hex`, so a change to the app's digest or
 * prefix shows up here. With another key, entries already on a phone would no longer be found.
 */
const MANAGED = `@workphone/pending-completion/v1/${sha256(actorScope)}`;
const SNAPSHOT = `@workphone/pending-completion/snapshot-v1/${sha256(actorScope)}`;

/**
 * Without `createKey` the journal receives undefined, and its own default applies.
 */
function setUp(createKey?: () => string) {
  const stored = new Map<string, string>();
  const storage = {
    getItem: async (key: string) => stored.get(key) ?? null,
    setItem: async (key: string, text: string) => void stored.set(key, text),
  };
  const open = () => new TaskCompletionJournal({ actorScope, storage, createKey });
  return { stored, open, journal: open() };
}

/**
 * The message is the same for each problem, so only the code tells them apart.
 */
const failsWith = (run: Promise<unknown>, problem: string) =>
  expect(run).rejects.toMatchObject({
    code: `TASK_COMPLETION_${problem}`,
    message: "任务处理记录暂不可用，请稍后重试",
  });

it("stores each kind under its own key, in the form that phones already hold", async () => {
  const { journal, stored } = setUp();
  const { operation: snapshot } = await journal.prepareSnapshot(7, "20260305-3");
  const { operation: managed } = await journal.prepare("任务1", "9");

  const origin = ({ createdAt }: { createdAt: string }) => ({
    state: "PENDING",
    createdAt,
    actorScope,
  });
  // Compared as text, so the order of the fields counts as well as their values.
  expect(stored.get(MANAGED)).toBe(
    JSON.stringify([
      {
        schemaVersion: 1,
        ...origin(managed),
        taskRef: "任务1",
        visibleVersion: "9",
        idempotencyKey: managed.idempotencyKey,
        requestHash: sha256('{"taskRef":"任务1","visibleVersion":"9"}'),
      },
    ]),
  );
  expect(stored.get(SNAPSHOT)).toBe(
    JSON.stringify([
      {
        schemaVersion: 2,
        protocol: "SNAPSHOT_V1",
        ...origin(snapshot),
        opportunityId: 7,
        snapshotVersion: "20260305-3",
        businessDate: "2026-03-05",
        idempotencyKey: snapshot.idempotencyKey,
        requestHash: sha256(
          '{"protocol":"SNAPSHOT_V1","opportunityId":7,"snapshotVersion":"20260305-3"}',
        ),
      },
    ]),
  );
  // The managed entry comes first although it was made last, because `read` joins the lists by
  // kind.
  expect(await journal.pending()).toEqual([managed, snapshot]);
});

it("gives a task one entry, also for two journals at once and another version", async () => {
  const { open } = setUp();
  // Both journals use the managed key as their chain, so the second call reads what the first has
  // written. The subject is "managed:a" for both versions, hence one entry.
  const [first, second] = await Promise.all([open().prepare("a", "1"), open().prepare("a", "2")]);
  expect([first.existing, second.existing]).toEqual([false, true]);
  expect(second.operation).toEqual(first.operation);
});

it("removes an entry only for a final receipt that is about it", async () => {
  const { journal } = setUp();
  const { operation: managed } = await journal.prepare("a", "1");
  const { operation: snapshot } = await journal.prepareSnapshot(7, "20260305-3");
  // The 3 is the part of "20260305-3" after the hyphen, and is compared as text.
  const receipt = { ...snapshot, status: "COMMITTED", requestSnapshotVersion: 3 };

  await failsWith(journal.settle({ ...managed, status: "PENDING" }), "RECEIPT_NOT_TERMINAL");
  // REJECTED settles a managed entry, but a snapshot entry goes only for COMMITTED.
  await failsWith(
    journal.settleSnapshot({ ...receipt, status: "REJECTED" }),
    "RECEIPT_NOT_TERMINAL",
  );
  // The key finds the snapshot entry, but `settle` accepts only entries of schema 1.
  await failsWith(journal.settle(receipt), "RECEIPT_MISMATCH");
  const otherTask = { ...managed, status: "COMMITTED", taskRef: "b" };
  await failsWith(journal.settle(otherTask), "RECEIPT_MISMATCH");
  // As text "03" isn't "3", though the numbers are equal.
  const otherVersion = { ...receipt, requestSnapshotVersion: "03" };
  await failsWith(journal.settleSnapshot(otherVersion), "RECEIPT_MISMATCH");
  await journal.settle({ ...managed, status: "COMMITTED", idempotencyKey: crypto.randomUUID() });
  expect(await journal.pending()).toHaveLength(2);

  await journal.settle({ ...managed, status: "REJECTED" });
  await journal.settleSnapshot({ ...receipt, opportunityId: "7" });
  expect(await journal.pending()).toEqual([]);
});

// Each row turns a sound entry into the storage key to overwrite and the value to put there. The
// last row computes a matching hash, so both entries are sound alone and only their shared key is
// wrong.
it.each<[string, (entry: object) => [string, unknown]]>([
  ["no list", (entry) => [MANAGED, entry]],
  ["no entry", () => [MANAGED, [null]]],
  ["the other kind", (entry) => [SNAPSHOT, [entry]]],
  ["another employee's", (entry) => [MANAGED, [{ ...entry, actorScope: "x" }]]],
  ["another hash", (entry) => [MANAGED, [{ ...entry, visibleVersion: "2" }]]],
  [
    "a task twice",
    (entry) => [MANAGED, [entry, { ...entry, idempotencyKey: crypto.randomUUID() }]],
  ],
  [
    "a key twice",
    (entry) => [
      MANAGED,
      [entry, { ...entry, taskRef: "b", requestHash: completionRequestHash("b", "1") }],
    ],
  ],
])("a damaged journal fails and stays as it is: %s", async (_, damage) => {
  const { journal, stored } = setUp();
  const [key, value] = damage((await journal.prepare("a", "1")).operation);
  stored.set(key, JSON.stringify(value));
  const before = new Map(stored);
  // A snapshot is prepared even where the managed list is damaged, since neither kind may be
  // written while the other can't be read.
  await failsWith(journal.prepareSnapshot(7, "20260305-3"), "JOURNAL_INVALID");
  expect(stored).toEqual(before);
});

it("holds 1000 entries in all, and still answers for those when it is full", async () => {
  const { journal, stored } = setUp();
  const { operation } = await journal.prepare("a", "1");
  // Each entry needs its own task, key and matching hash, or the journal would count as damaged
  // instead of full.
  const fill = (length: number) => {
    const entries = Array.from({ length }, (_, n) => ({
      ...operation,
      taskRef: `t${n}`,
      idempotencyKey: crypto.randomUUID(),
      requestHash: completionRequestHash(`t${n}`, "1"),
    }));
    stored.set(MANAGED, JSON.stringify(entries));
  };
  // 999 managed entries leave room for one snapshot, which makes 1000. "new" is then refused,
  // while "t5" is found before the limit is looked at.
  fill(999);
  await journal.prepareSnapshot(7, "20260305-3");
  await failsWith(journal.prepare("new", "1"), "JOURNAL_FULL");
  expect((await journal.prepare("t5", "1")).existing).toBe(true);
  // The snapshot is still stored, so this makes 1001 entries, more than `read` accepts.
  fill(1000);
  await failsWith(journal.pending(), "JOURNAL_INVALID");
});

it("refuses what could never be read again", async () => {
  const key = crypto.randomUUID();
  const { journal } = setUp(() => key);
  await failsWith(journal.prepare(" a", "1"), "REQUEST_INVALID");
  await failsWith(journal.prepareSnapshot(0, "20260305-3"), "REQUEST_INVALID");
  await failsWith(setUp(() => "key").journal.prepare("a", "1"), "KEY_INVALID");
  await journal.prepare("a", "1");
  // The managed entry already has this key, and keys must differ across both kinds.
  await failsWith(journal.prepareSnapshot(7, "20260305-3"), "KEY_INVALID");
  expect(() => new TaskCompletionJournal({ actorScope: "" })).toThrow("任务处理记录暂不可用");
});

// The first number is the largest signed 64-bit integer, and the second is one more. February has
// no 30th, and a version number has no leading zero.
it.each([
  ["20260305-9223372036854775807", true],
  ["20260305-9223372036854775808", false],
  ["20260230-1", false],
  ["20260305-07", false],
])("the snapshot version %s has an identity: %s", (version, has) => {
  expect(snapshotCompletionIdentity(version) !== undefined).toBe(has);
});
