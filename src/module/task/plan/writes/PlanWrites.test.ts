/*
 * Runs a task plan store against the local app's server and checks what a one-step write leaves in
 * the list, the journal, the feedback and the server. `openPlan` puts one task on today's list and
 * returns the presses that the tests share, while `fault` holds, cuts or replaces the answers of
 * one path. Many tests lose an answer first, then let a press, the recovery or the notice's button
 * settle the open write. The order in `calls` shows whether a receipt was read before anything was
 * sent again.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { deviceStorage } from "@/core/platform/storage";
import { trackResult } from "@/core/usage/usageTracker";
import { CommonStore } from "@/session/commonStore";
import { planActorScope, taskIdentity } from "@/session/identity";
import { startLocalApp } from "@/testing/localApp";
import { arrangeToday, moveOn } from "../../../../../server/world/plan";
import { PHONES } from "../../../../../server/world/sessions";
import { addTask, holderOf, taskRefOf } from "../../../../../server/world/tasks";
import { FollowupFormStore } from "../followup/FollowupFormStore";
import { PLAN_SERVICE, planContext } from "../protocol/planApi";
import type { PlanActionEntry } from "../protocol/planEntry";
import { TaskPlanStore } from "../TaskPlanStore";
import { PlanReceipts } from "./PlanReceipts";
import { TaskPlanActionJournal } from "./TaskPlanActionJournal";

vi.mock("@/core/usage/taskLoadReceipts");
vi.mock("@/core/usage/usageTracker", () => ({
  trackUse() {},
  // Must be truthy, because `act` reports an outcome only if it got a handle here.
  trackResultUse: () => "operation",
  trackResult: vi.fn(),
}));

beforeEach(() => {
  localStorage.clear();
  vi.restoreAllMocks();
  // Empties the calls of `trackResult`, which the first test compares as a whole.
  vi.clearAllMocks();
});

const DONE = { completionAction: "MARK_COMPLETE", confirmedContact: false };
/**
 * The day that the forms below pick, as midnight in UTC+8.
 */
const LATER = { waitingType: "WAIT_CUSTOMER", nextCheckAt: "2099-01-01T00:00:00.000+08:00" };

const NOT_YET_SAVED = "上次操作已核实成功；本次填写内容尚未保存，请重新确认";

type Plan = Awaited<ReturnType<typeof openPlan>>;

async function openPlan(card = {}) {
  const server = await startLocalApp();
  const { world } = server;
  const now = Date.now();
  // The server's clock stands still until a test replaces it, so no test crosses midnight by
  // chance.
  world.now = () => now;
  const staffId = holderOf(world, PHONES.first);
  const task = arrangeToday(world, addTask(world, { staffId, taskType: "repurchase", card }));
  const identity = taskIdentity(CommonStore.user, PHONES.first);
  const journal = new TaskPlanActionJournal(planActorScope("t", "a"));
  // The store gets a function that reads this object, so a test can end the login by changing the
  // field.
  const login = { isCurrent: true };
  const store = new TaskPlanStore(identity, journal, () => login.isCurrent);
  store.takeContext(await planContext(identity));
  await store.refreshVisible();
  const ref = taskRefOf(task);
  const item = store.itemOf(ref);
  if (!item) throw new Error("The task isn't in today's list");
  const fault = (path: string, how: Parameters<typeof server.fault>[1]) =>
    server.fault(`${PLAN_SERVICE}/${path}`, how);
  return {
    ...{ server, world, task, journal, login, store, ref, item, fault },
    // The presses keep passing the item read at the opening; `write` prefers the list's current
    // copy if there is one.
    complete: () => store.act(item, "complete", DONE),
    putOff: () => store.act(item, "followup/save", LATER),
    resume: () => store.resumePlan(store.pendingFor(ref) as PlanActionEntry),
    /** The writes and receipt lookups so far. */
    calls: () =>
      server.requests
        .map(({ path }) => path.slice(PLAN_SERVICE.length + 1))
        .filter((path) => /^(complete|followup|receipt)/.test(path)),
  };
}

it("two quick presses complete a task once, and the receipt removes it from the list", async () => {
  const { store, task, ref, complete, fault, journal } = await openPlan();
  const before = store.today?.summary?.pendingCount ?? 0;
  // With the reload held, the card's removal and the lower count can only come from the receipt.
  fault("today", { hold: true });
  // The first press marks the task busy before its first wait, so the second returns false at
  // once.
  expect(await Promise.all([complete(), complete()])).toEqual([true, false]);
  expect(store.itemOf(ref)).toBeUndefined();
  expect(store.today?.summary?.pendingCount).toBe(before - 1);
  // The task isn't busy any more, but `completedRefs` holds it now.
  expect(await complete()).toBe(false);
  expect([task.effects, await journal.pending(), store.busyRef]).toEqual([["complete"], [], ""]);
  // Three presses give one report, since the refused ones return before the tracker is asked.
  expect(vi.mocked(trackResult).mock.calls).toEqual([
    ["employee.task_plan_complete", "operation", true],
  ]);
});

it("a rule card is never completed by a press", async () => {
  const { store, item, calls } = await openPlan();
  const rule = { ...item, card: { generationMode: "RULE" } };
  expect(await store.act(rule, "complete", DONE)).toBe(false);
  expect(calls()).toEqual([]);
});

it("a save in another view renews today's summary, or says that it couldn't", async () => {
  const { store, item, ref, putOff, fault } = await openPlan();
  await store.select("tracking");
  expect(await putOff()).toBe(true);
  expect(store.today?.summary?.followedCount).toBe(1);
  expect(store.itemOf(ref)?.followup?.nextCheckAt).toBe(LATER.nextCheckAt);

  // The write itself is answered, so `act` returns true; only the summary read after it fails,
  // which `showSaved` turns into feedback.
  fault("today", { cut: "before" });
  // `item` is outdated by now: the revision comes from the list's own copy.
  expect(await store.act(item, "reminder/change", { nextCheckAt: LATER.nextCheckAt })).toBe(true);
  expect(store).toMatchObject({ today: undefined, feedback: "今日摘要暂不可用，请刷新" });
});

it("a refusal settles the write and says why", async () => {
  const { store, world, task, journal, complete } = await openPlan();
  // Changes the task on the server only: the press still carries the revisions read at the
  // opening.
  moveOn(world, task);
  expect(await complete()).toBe(false);
  expect(store.feedback).toBe("事项已变化，请核对最新状态后再处理");
  // One day in milliseconds. The payload still names the old `businessDate`, and `act` has its own
  // words for that reason.
  const tomorrow = world.now() + 86_400_000;
  world.now = () => tomorrow;
  expect(await complete()).toBe(false);
  expect(store.feedback).toBe("已跨日，填写内容保留，请刷新后重新确认");
  // A refusal is a final receipt too, so neither write stays open to block the next press.
  expect(await journal.pending()).toEqual([]);
  await store.refresh();
  expect(await complete()).toBe(true);
});

describe("after a completion whose outcome is unknown", () => {
  // "before" loses the request, "after" only the answer. The store can't tell them apart, so the
  // entry stays open either way.
  async function afterLoss(cut: "before" | "after") {
    const plan = await openPlan();
    plan.fault("complete", { cut });
    expect(await plan.complete()).toBe(false);
    expect(plan.store.pendingPlanOperations).toHaveLength(1);
    return plan;
  }

  // The press has the same intent as the open entry, so `submit` reads the receipt first. Cut
  // before, it gets `NOT_FOUND` and sends the write again under the old key; cut after, the
  // receipt is final and nothing is sent.
  it.each([
    ["before", ["complete", "receipt", "complete"]],
    ["after", ["complete", "receipt"]],
  ] as const)("the same press asks first (cut %s it arrived)", async (cut, expected) => {
    const { task, store, complete, calls } = await afterLoss(cut);
    expect(await complete()).toBe(true);
    expect(calls()).toEqual(expected);
    expect([task.effects, store.pendingPlanOperations]).toEqual([["complete"], []]);
  });

  // Here the intent differs, so `submit` may read the old receipt but send nothing. Cut before,
  // the press fails because the completion is still open. Cut after, the completion is settled and
  // shown, and the press fails because its own values weren't saved.
  it.each([
    ["before", "上次标记完成的结果仍待确认，请点击“核实/重试上次操作”；本次填写内容已保留"],
    ["after", "此前操作已确认成功；当前填写内容尚未保存，请核对后再次保存"],
  ] as const)("another action isn't sent (cut %s it arrived)", async (cut, feedback) => {
    const { store, ref, putOff, calls } = await afterLoss(cut);
    expect(await putOff()).toBe(false);
    expect(store.feedback).toBe(feedback);
    expect(calls()).toEqual(["complete", "receipt"]);
    expect(!!store.itemOf(ref)).toBe(cut === "before");
  });

  it("the recovery only reads the receipt, and the notice's button re-sends", async () => {
    const { store, task, resume, calls } = await afterLoss("before");
    await store.refreshVisible();
    // The lookup says `NOT_FOUND`, but the recovery passes `mayWrite` as false and stops there.
    await vi.waitFor(() => expect(calls()).toEqual(["complete", "receipt"]));
    // Kept because `resume` settles it: the second `resumePlan` then brings an entry that the
    // journal no longer holds, and ends before any request.
    const entry = store.pendingPlanOperations[0] as PlanActionEntry;
    await resume();
    expect(store.feedback).toBe("上次完成已核实；本次填写内容尚未保存，请核对最新状态");
    await store.resumePlan(entry);
    expect(store.feedback).toBe("上次操作记录已变化，请重新核实");
    expect(task.effects).toEqual(["complete"]);
  });

  it("the recovery removes the card and the error text", async () => {
    const { store, ref } = await afterLoss("after");
    store.refreshVisible();
    await vi.waitFor(() => expect(store.feedback).toBe(""));
    expect([store.itemOf(ref), store.pendingPlanOperations]).toEqual([undefined, []]);
  });

  it("a press during the recovery succeeds", async () => {
    const { store, task, complete } = await afterLoss("after");
    // The press starts one microtask after the recovery, so both may settle the same receipt.
    // `settleReceipt` forgives a failed removal if the entry is already gone.
    const [, isDone] = await Promise.all([
      store.refreshVisible(),
      Promise.resolve().then(complete),
    ]);
    expect([isDone, store.feedback, task.effects]).toEqual([true, "", ["complete"]]);
  });

  it("a press succeeds even if only the recovery's receipt lookup is answered", async () => {
    const { store, ref, complete, fault } = await afterLoss("after");
    const recovery = fault("receipt", { hold: true });
    store.refreshVisible();
    await vi.waitFor(() => expect(recovery.hits).toBe(1));
    const lost = fault("receipt", { hold: true, cut: "after" });
    // Pressed while the entry is still offered, so `write` keeps using it even after the recovery
    // has settled it.
    const pressed = complete();
    recovery.release();
    // The press's lookup may fail only after this, because `submit` then falls back on the receipt
    // that the recovery put into `settled`.
    await vi.waitFor(() => expect(store.pendingFor(ref)).toBeUndefined());
    lost.release();
    expect([await pressed, store.feedback]).toEqual([true, ""]);
  });

  it("a press succeeds while the recovery is removing the entry", async () => {
    const { store, complete, calls } = await afterLoss("after");
    const { setItem } = deviceStorage;
    const pressed = new Promise((resolve) => {
      // The press comes in at the recovery's storage write: the receipt has been read, but
      // `pendingPlanOperations` still offers the entry until the removal is done.
      vi.spyOn(deviceStorage, "setItem").mockImplementationOnce((key, text) => {
        resolve(complete());
        return setItem(key, text);
      });
    });
    store.refreshVisible();
    expect([await pressed, store.feedback]).toEqual([true, ""]);
    // The second lookup is the press's own. With a new key from the journal it would have sent
    // another completion instead.
    expect(calls()).toEqual(["complete", "receipt", "receipt"]);
  });
});

describe("a follow-up form whose save was confirmed later", () => {
  const byRecovery = ({ store }: Plan) => store.refreshVisible();
  const byNotice = ({ resume }: Plan) => resume();

  // Without an added sentence the form equals what was saved, so the receipt closes it and no
  // message is left. With one it stays open, and the verdict says that the rest isn't saved.
  it.each([
    ["recovery", byRecovery, "", ""],
    ["notice", byNotice, "", ""],
    ["recovery", byRecovery, "再写一句", NOT_YET_SAVED],
    ["notice", byNotice, "再写一句", NOT_YET_SAVED],
  ])("by the %s closes, unless it holds more (%#)", async (_way, confirm, more, feedback) => {
    const plan = await openPlan();
    const { store, item, ref, fault } = plan;
    const onClose = vi.fn();
    const newForm = () => new FollowupFormStore(store.actorScope, { item }, onClose);
    const form = newForm();
    form.change({ waitingType: "WAIT_CUSTOMER", day: "2099-01-01", note: "月初再问" });
    fault("followup/save", { cut: "after" });
    await form.save({ item }, (values) => store.act(item, "followup/save", values));
    expect(store.feedback).not.toBe("");
    // Typed after the save went out, so the confirmed write doesn't contain it.
    if (more) form.change({ note: more });

    await confirm(plan);
    await vi.waitFor(() => expect(store.pendingFor(ref)).toBeUndefined());
    await vi.waitFor(() => expect(store.feedback).toBe(feedback));
    expect(onClose).toHaveBeenCalledTimes(more ? 0 : 1);
    form.dispose();
    // A new form starts from the stored draft, which is gone after a full save but must keep the
    // added sentence otherwise.
    expect(newForm().values.note).toBe(more);
  });

  it.each([
    ["took the AI's date", { acceptedProposalId: "p" }, undefined],
    ["went without the AI's date, after a refusal had renewed the card", {}, "p"],
  ])("closes too when the save %s", async (_way, adopted, proposalId) => {
    const { store, item, fault, resume } = await openPlan();
    const onClose = vi.fn();
    const proposal = { kind: "APPOINTMENT", proposalId, evidenceRefs: [] };
    // The form accepts `p` both times. First the write carries `p` while the card offers no
    // proposal; then the card offers `p` while the write lacks it. Neither difference may keep the
    // form open.
    const subject = { item: { ...item, followup: proposalId ? { proposal } : undefined } };
    const form = new FollowupFormStore(store.actorScope, subject, onClose);
    const [day, note] = ["2099-01-01", "月底再问"];
    form.change({ waitingType: "WAIT_CUSTOMER", day, note, acceptedProposalId: "p" });
    fault("followup/save", { cut: "after" });
    const saved = { ...LATER, note, confirmedContact: true, ...adopted };
    // Calls `act` directly instead of `form.save`, so that the write can differ from the form.
    expect(await store.act(item, "followup/save", saved)).toBe(false);
    await resume();
    expect([store.feedback, onClose.mock.calls.length]).toEqual(["", 1]);
    form.dispose();
  });
});

it("an answer that isn't final leaves the write open", async () => {
  const { store, complete, fault } = await openPlan();
  fault("complete", { envelope: { code: 0, data: { receiptStatus: "UNKNOWN" } } });
  await complete();
  expect(store.feedback).toBe("处理结果待确认，请点击重试查询");
  // The key is checked before the status; otherwise this `NOT_FOUND`, which belongs to another
  // write, would cause a second sending.
  fault("receipt", {
    envelope: { code: 0, data: { receiptStatus: "NOT_FOUND", idempotencyKey: "x" } },
  });
  await complete();
  expect(store.feedback).toBe("处理回执不匹配，请重试查询");
  expect(store.pendingPlanOperations).toHaveLength(1);
});

it("under another login a write ends without a word and stays recorded", async () => {
  const { store, login, journal, complete, fault, calls, ref } = await openPlan();
  const held = fault("complete", { hold: true });
  const pressed = complete();
  await vi.waitFor(() => expect(calls()).toHaveLength(1));
  // Ends the login while the request is under way, so `submit` drops the answer without settling
  // it.
  login.isCurrent = false;
  held.release();
  // The busy mark goes even so, because `whileBusy` removes it in `finally`.
  expect([await pressed, store.feedback, store.busyRef]).toEqual([false, "", ""]);
  expect(store.itemOf(ref)).toBeDefined();
  expect(await journal.pending()).toHaveLength(1);
});

it("a damaged journal doesn't block the list, and the next press reports it", async () => {
  const { store, complete, calls } = await openPlan();
  vi.spyOn(deviceStorage, "getItem").mockImplementation(async (key) =>
    key.includes("task-plan-actions") ? "{}" : null,
  );
  await store.refreshVisible();
  // No request goes out, since `write` consults the journal before it submits: a write that can't
  // be recorded isn't sent.
  expect([store.error, await complete(), calls()]).toEqual(["", false, []]);
  expect(store.feedback).toBe("本地处理记录异常，请重试");
});

const result = (planTaskRef: string) => ({ planTaskRef, completionDisposition: "RECORD_ONLY" });

// The stages are `a` and `b`, and the unchanged receipt lists `b` first, so order doesn't count.
// `a` alone is too short, `a` twice has the right length but one distinct stage, `c` is no stage
// of this visit, and `b` without a disposition has no result.
it.each([
  [{}, true],
  [{ recordRef: "other" }, false],
  [{ recordRevision: "" }, false],
  [{ taskResults: [result("a")] }, false],
  [{ taskResults: [result("a"), result("a")] }, false],
  [{ taskResults: [result("a"), result("c")] }, false],
  [{ taskResults: [result("a"), { planTaskRef: "b" }] }, false],
])("a visit's receipt with %j proves it: %s", async (change, proves) => {
  const { store, journal } = await openPlan();
  const taskRefs = [{ planTaskRef: "a" }, { planTaskRef: "b" }];
  const payload = { recordRef: "r", taskRefs };
  const entry = {
    action: "activity/save",
    idempotencyKey: "k",
    payload,
  } as unknown as PlanActionEntry;
  const settled = new PlanReceipts(store, journal).settleReceipt(entry, {
    idempotencyKey: "k",
    receiptStatus: "COMMITTED",
    recordRef: "r",
    recordRevision: "1",
    taskResults: [result("b"), result("a")],
    ...change,
  });
  // The journal never held `k`: should its removal fail, `settleReceipt` finds no such entry
  // pending and goes on. An unproven receipt is refused earlier, before any draft is forgotten.
  if (proves) await settled;
  else await expect(settled).rejects.toThrow("回访保存回执待核实，请查询原结果");
});
