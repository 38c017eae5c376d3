import { describe, expect, it, vi } from "vitest";
import {
  type Feature,
  nextDay,
  type Run,
  type Step,
  withEveryMishap,
  withRandomHistories,
} from "@/testing/crash/harness";
import { dayOf } from "../../../../../server/businessTime";
import { PHONES } from "../../../../../server/world/sessions";
import {
  addTask,
  changeContract,
  deskOf,
  holderOf,
  isOpen,
  removeAllTasks,
  setTaskMode,
  type Task,
  taskChanged,
} from "../../../../../server/world/tasks";
import type { AiTask } from "../../aiTask";
import type { AITaskStore } from "../AITaskStore";

// The usage queues have crash tests of their own; here their waits would only multiply the runs.
vi.mock("@/core/usage/usageTracker", () => ({ trackResultUse: () => "", trackResult() {} }));
vi.mock("@/core/usage/taskLoadReceipts", () => ({ recordTaskLoad() {} }));

type Mode = "GOVERNED_MVR" | "UNIFIED_V1";

interface Notes {
  tasks: Task[];
  /** The employee's sessions, of which only the last one lives. */
  sessions: Set<string | undefined>;
}

/** The screen as far as it matters here: its host makes a new store for a new contract or day. */
interface View {
  store: AITaskStore;
  followHost(): boolean;
}

const COMPLETE = "/api/workphone/ai-task/complete";

async function open({ server: { world }, phone, notes }: Run<Notes>): Promise<View> {
  const { AITaskStore } = await import("../AITaskStore");
  const { TaskCompletionJournal } = await import("./TaskCompletionJournal");
  const { parseAiTaskContract, taskPresentationMode } = await import("@/session/api/taskContract");
  const { CommonStore } = await import("@/session/commonStore");
  const { completionActorScope } = await import("@/session/identity");
  const { staffId, employee } = phone;
  const sessionId = CommonStore.user?.sessionId;
  if (staffId === employee) notes.sessions.add(sessionId);
  const actorScope = completionActorScope(CommonStore.user) ?? "";

  const contract = () => parseAiTaskContract(deskOf(world, staffId).contract);
  const newStore = (day = dayOf(world.now())) =>
    new AITaskStore({
      sessionId,
      mode: taskPresentationMode(contract()),
      taskContract: contract(),
      getBusinessDate: () => day,
      completionJournal: new TaskCompletionJournal({ actorScope }),
      isCurrentActor: () => CommonStore.user?.sessionId === sessionId,
    });
  const view = {
    store: newStore(),
    followHost() {
      const { store } = view;
      if (store.isOwnContract(contract()) && store.businessDate === dayOf(world.now()))
        return false;
      store.dispose();
      view.store = newStore();
      return true;
    },
  };
  return view;
}

async function focus(view: View) {
  view.followHost();
  const { store } = view;
  store.suspendSnapshotView();
  const recovery = store.recoverPendingCompletions().catch(() => {});
  if (store.mode === "UNIFIED_V1") await recovery.then(() => store.reload());
  else await Promise.all([recovery, store.refreshSnapshotView(true)]);
}

const poll = (view: View) => (view.followHost() ? focus(view) : view.store.refreshSnapshotView());

async function complete({ store }: View, card: AiTask | undefined, { notes }: Run<Notes>) {
  const task = notes.tasks.find(({ id }) => id === card?.opportunityId);
  if (!card || !task) return;
  if ((await store.complete(card)) === "completed") expect(isOpen(task)).toBe(false);
}

const press: Step<View, Notes> = (view, run) => complete(view, view.store.dataSource[0], run);
const pressLast: Step<View, Notes> = (view, run) =>
  complete(view, view.store.dataSource.at(-1), run);

/** Outdates what is on screen, in both protocols. */
const serverMovesOn: Step<View, Notes> = (_, { server: { world }, notes }) => {
  for (const task of notes.tasks) taskChanged(world, task);
  changeContract(world, PHONES.first);
};

/** The same where the store stays: a snapshot version moves without the contract. */
const versionMoves: Step<View, Notes> = (_, { server, notes }) => {
  for (const task of notes.tasks) taskChanged(server.world, task);
};

async function finish(view: View, run: Run<Notes>) {
  // A press may only bring the new list, and the next one may only settle an old key.
  for (let round = 0; round < 4; round += 1) {
    await poll(view);
    for (const card of view.store.dataSource) await complete(view, card, run);
  }
  await focus(view);
}

async function check({ store }: View, { phone, server, notes }: Run<Notes>) {
  expect(store.dataSource).toEqual([]);
  expect(notes.tasks.map(({ effects }) => effects)).toEqual(notes.tasks.map(() => ["complete"]));

  const fieldsOf = (request: { body: unknown }) => request.body as Record<string, string>;
  const arrived = server.requests
    .filter(({ path }) => path === COMPLETE)
    .map((request) => fieldsOf(request).idempotencyKey);
  const keysByTask = new Map<unknown, string[]>();
  for (const request of phone.sent.filter(({ path }) => path.startsWith(COMPLETE))) {
    expect(notes.sessions).toContain(request.query.sessionId);
    const { idempotencyKey: key = "", taskRef, opportunityId } = fieldsOf(request);
    const earlier = keysByTask.get(taskRef ?? opportunityId) ?? [];
    if (request.path !== COMPLETE || earlier.includes(key)) continue;
    expect(request.staffId, "who was logged in").toBe(phone.employee);
    expect(request.stored, "recorded before it was sent").toContain(key);
    for (const old of earlier) {
      expect(request.stored, "a second key beside an open one").not.toContain(old);
      expect(arrived, "a key given up before the server had it").toContain(old);
      if (arrived.includes(key)) expect(arrived.indexOf(old)).toBeLessThan(arrived.indexOf(key));
    }
    keysByTask.set(taskRef ?? opportunityId, [...earlier, key]);
  }
}

const completions = (mode: Mode): Feature<View, Notes> => ({
  prepare({ world }) {
    const staffId = holderOf(world, PHONES.first);
    removeAllTasks(world, PHONES.first);
    setTaskMode(world, PHONES.first, mode);
    const tasks = [1, 2].map(() => addTask(world, { staffId, taskType: "repurchase" }));
    return { tasks, sessions: new Set() };
  },
  open,
  focus,
  close: ({ store }) => store.dispose(),
  finish,
  check,
});

describe.each(["GOVERNED_MVR", "UNIFIED_V1"] as const)("%s", { timeout: 600_000 }, (mode) => {
  it("a completion has one effect, whatever goes wrong", () =>
    withEveryMishap(completions(mode), [press]));

  it("a task that changed under the employee's finger can still be finished", () =>
    withEveryMishap(completions(mode), [
      mode === "UNIFIED_V1" ? serverMovesOn : versionMoves,
      press,
    ]));

  it("random histories end with one effect for each task", () =>
    withRandomHistories(completions(mode), {
      press,
      pressLast,
      focus,
      poll,
      serverMovesOn,
      versionMoves,
      nextDay,
    }));
});
