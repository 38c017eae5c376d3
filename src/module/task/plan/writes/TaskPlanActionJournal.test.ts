/*
 * Checks which plan writes may stand open side by side, both within the journal and between it and
 * the two-step saves. The tests record a write with `prepare`, which hands back an open competitor
 * instead of adding a second entry, and then try to settle, restore or damage what was stored.
 * Storage is mostly a map made for one test, so a second journal opened on it sees just what the
 * first one wrote.
 */
import { describe, expect, it } from "vitest";
import { sha256Hex } from "@/core/text/sha256";
import type { ActivityPayload } from "../../visitModel/activityPayload";
import { type PlanAction, type PlanPayload, samePlanIntent } from "../protocol/planEntry";
import { TaskPlanActionJournal } from "./TaskPlanActionJournal";

const SCOPE = '["t","a"]';
const KEY = `@workphone/task-plan-actions/v1/${sha256Hex(SCOPE)}`;

/**
 * Each `open()` builds a separate journal over the same map, so a test can tell what is in storage
 * from what an instance remembers.
 */
function onPhone() {
  const stored = new Map<string, string>();
  const open = () =>
    new TaskPlanActionJournal(SCOPE, {
      getItem: async (key) => stored.get(key) ?? null,
      setItem: async (key, text) => void stored.set(key, text),
    });
  return { stored, open, journal: open() };
}

/**
 * A visit to `a` covers `a` and `a2`, and names no customer or contact unless `change` does. Its
 * own task and the reached ones must be among `taskRefs`; two of the broken cases below override
 * one of these fields with `other` to violate that.
 */
const visit = (change: Partial<ActivityPayload> = {}, task = "a"): ActivityPayload => ({
  planTaskRef: task,
  recordRef: "r",
  contactChannel: "PHONE",
  contactTime: "2026-03-05T10:00:00.000+08:00",
  contactResult: "COMMUNICATED",
  content: "问了尺码",
  taskRefs: [task, `${task}2`].map((planTaskRef) => ({
    planTaskRef,
    expectedRevision: "1",
    opportunityVersion: "1",
  })),
  reachedTaskRefs: [task],
  requirementResults: [],
  ...change,
});
const progress = (completionItemRef: string) => ({
  completionOpportunityId: "7",
  completionItemRef,
  completionItemAction: "done",
  expectedCompletionVersion: "a".repeat(64),
});
const arrangement = {
  waitingType: "APPOINTMENT",
  nextCheckAt: "2026-03-06T00:00:00+08:00",
} as const;

type Write = [PlanAction, PlanPayload];
const completion: Write = ["complete", { planTaskRef: "a" }];
const saved = (...given: Parameters<typeof visit>): Write => ["activity/save", visit(...given)];

// The flag says whether the second write gets the first one back. Customer 17 connects tasks `a`
// and `b`, while customers 17 and 18 stay apart even on the same tasks. If just one side names a
// customer, a shared contact is enough.
it.each<[string, Write, Write, boolean]>([
  ["one task", completion, ["followup/save", { planTaskRef: "a" }], true],
  ["two tasks", completion, ["complete", { planTaskRef: "b" }], false],
  [
    "one opportunity",
    ["progress/confirm", progress("x")],
    ["progress/confirm", progress("y")],
    true,
  ],
  ["a visit's second stage", saved(), ["complete", { planTaskRef: "a2" }], true],
  ["two customers", saved({ customerId: "17" }), saved({ customerId: "18" }), false],
  ["one customer", saved({ customerId: "17" }), saved({ customerId: "17" }, "b"), true],
  [
    "one contact",
    saved({ wxContactId: "5" }),
    saved({ wxContactId: "5", customerId: "9" }, "b"),
    true,
  ],
  ["two nameless visits", saved(), saved({}, "b"), false],
])("stores two writes at once only if unrelated: %s", async (_case, first, second, existing) => {
  const { journal, open } = onPhone();
  // Two instances over one store start together. If their steps overlapped, both could read an
  // empty list, and the later write would erase the earlier entry.
  const [one, other] = await Promise.all([journal.prepare(...first), open().prepare(...second)]);
  expect([one.existing, other.existing]).toEqual([false, existing]);
  expect(other.operation.idempotencyKey === one.operation.idempotencyKey).toBe(existing);
  expect(await open().pending()).toHaveLength(existing ? 1 : 2);
});

it.each<Write>([
  ["complete", {}],
  ["complete", progress("x")],
  ["progress/confirm", { ...progress("x"), expectedCompletionVersion: "1" }],
  saved({ content: " " }),
  saved({ contactTime: "soon" }),
  saved({ customerId: "09" }),
  saved({ planTaskRef: undefined }),
  saved({ planTaskRef: "other" }),
  saved({ reachedTaskRefs: ["other"] }),
])("records no broken %s", async (...write) => {
  const { journal, stored } = onPhone();
  await expect(journal.prepare(...write)).rejects.toThrow("处理记录暂不可用");
  expect(stored.size).toBe(0);
});

// Each of the four wrong receipts must leave the entry in place: had one removed it, the last
// `settle` would find no entry and throw too.
it("removes an entry only for a final receipt with its own key and task", async () => {
  const { journal } = onPhone();
  const { idempotencyKey } = (await journal.prepare(...completion)).operation;
  const refusal = { idempotencyKey, receiptStatus: "REJECTED" } as const;
  for (const change of [
    { receiptStatus: "NOT_FOUND" },
    { receiptStatus: "UNKNOWN" },
    { idempotencyKey: "other" },
    { planTaskRef: "b" },
  ] as const) {
    await expect(journal.settle({ ...refusal, ...change })).rejects.toThrow("处理回执不匹配");
  }
  await journal.settle(refusal);
  expect(await journal.pending()).toEqual([]);
});

it("never repairs a damaged list, and takes no 1001st entry", async () => {
  const { journal, stored } = onPhone();
  const { operation } = await journal.prepare(...completion);
  for (const damage of [
    {},
    [null],
    [{ ...operation, actorScope: "x" }],
    [{ ...operation, action: "activity/x" }],
  ]) {
    stored.set(KEY, JSON.stringify(damage));
    await expect(journal.prepare(...completion)).rejects.toThrow("本地处理记录异常，请重试");
    expect(stored.get(KEY)).toBe(JSON.stringify(damage));
  }
  // A thousand copies of one sound entry fill the list. Task `a` still gets its open write back,
  // because `prepare` looks for a competitor before it checks the limit; task `b` has none and is
  // refused.
  stored.set(KEY, JSON.stringify(Array(1000).fill(operation)));
  expect((await journal.prepare(...completion)).existing).toBe(true);
  await expect(journal.prepare("complete", { planTaskRef: "b" })).rejects.toThrow(
    "处理记录暂不可用",
  );
});

it.each(["", "x".repeat(513)])("needs a scope of 1 to 512 characters", (scope) => {
  expect(() => new TaskPlanActionJournal(scope)).toThrow("任务身份暂不可用");
});

describe("beside a two-step save", () => {
  it("a write and a two-step save about one task can't both be open", async () => {
    const { journal } = onPhone();
    await journal.prepare(...completion);
    await expect(journal.preparePurchaseFlow(visit(), arrangement)).rejects.toThrow(
      "待核实的原操作",
    );
    const { flow } = await journal.preparePurchaseFlow(visit({}, "b"), arrangement);
    await expect(journal.prepare("complete", { planTaskRef: "b" })).rejects.toThrow(
      "待核实的回访安排",
    );

    // The flow's visit is now an entry as well and competes with the same visit.
    // `preparePurchaseFlow` must therefore look for an open flow before it looks at the entries,
    // or resuming this one would be refused.
    await journal.restore(flow.activity);
    expect(await journal.preparePurchaseFlow(visit({}, "b"), arrangement)).toEqual({
      flow,
      existing: true,
    });
  });

  // The second `restore` finds the same key and content and writes nothing. With the same key, a
  // new `createdAt` is a mismatch; with a new key, the visit competes with its own entry;
  // `complete` is no step of a two-step save.
  it("records each step once, unchanged", async () => {
    const { journal } = onPhone();
    const { activity } = (await journal.preparePurchaseFlow(visit(), arrangement)).flow;
    await journal.restore(activity);
    await journal.restore(activity);
    for (const [change, refusal] of [
      [{ createdAt: "later" }, "回访恢复记录不匹配"],
      [{ idempotencyKey: crypto.randomUUID() }, "该客户还有待核实的操作"],
      [{ action: "complete" }, "回访恢复记录暂不可用"],
    ] as const) {
      await expect(journal.restore({ ...activity, ...change })).rejects.toThrow(refusal);
    }
    expect(await journal.pending()).toEqual([activity]);
  });
});

// Revisions and a top-level `batchId` don't count, nor does the order of keys, and an undefined
// field equals a missing one. A `batchId` inside `taskRefs` does count, and so does an explicit
// null.
it.each<[object, boolean]>([
  [
    { expectedSubjectRevision: "9", expectedItemRevision: "9", batchId: "b", note: undefined },
    true,
  ],
  [{ taskRefs: [{ batchId: "1", planTaskRef: "a" }] }, true],
  [{ taskRefs: [{ planTaskRef: "a", batchId: "2" }] }, false],
  [{ businessDate: "2026-03-06" }, false],
  [{ note: null }, false],
])("a write with %j is the same intent: %s", (change, isSame) => {
  const payload = { businessDate: "2026-03-05", taskRefs: [{ planTaskRef: "a", batchId: "1" }] };
  const earlier = { action: "complete", payload } as const;
  expect(samePlanIntent(earlier, "complete", { ...payload, ...change })).toBe(isSame);
  expect(samePlanIntent(earlier, "followup/save", payload)).toBe(false);
});
