/*
 * Completes tasks against a simulated server while the harness disturbs the run, then checks that
 * each task was completed exactly once. `completions` describes the feature to the harness:
 * `prepare` creates the tasks, `open` builds a `Tab` around a real `TodayView`, and the steps
 * press cards or change the server's world. `finish` presses whatever is left, and `check`
 * compares the effects and the requests with the tasks and sessions kept in `Notes`.
 */
import { describe, expect, it, vi } from "vitest";
import type { Toast } from "@/core/look/toast";
import { isSameJson } from "@/core/reading/json";
import {
  type Feature,
  moment,
  nextDay,
  pass,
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
import type { TodayView, TodayViewOptions } from "../TodayView";

// The usage queues have crash tests of their own; here their waits would only multiply the runs.
vi.mock("@/core/usage/usageTracker", () => ({ trackResultUse: () => "", trackResult() {} }));
vi.mock("@/core/usage/taskLoadReceipts", () => ({ recordTaskLoad() {} }));

type Mode = "GOVERNED_MVR" | "UNIFIED_V1";

interface Notes {
  tasks: Task[];
  /** The employee's sessions, of which only the last one lives. */
  sessions: Set<string | undefined>;
}

type TabStep = Step<Tab, Notes>;

const COMPLETE = "/api/workphone/ai-task/complete";
const POLL_MS = 3300;

/** The task tab without its UI. Like the real host, makes a new view for a new contract or day. */
class Tab {
  private view: TodayView | undefined;
  /**
   * The options that the current view was made with. They are compared by content, because
   * `newOptions` returns a new object each time.
   */
  private madeFor: unknown;
  private blur: (() => void) | undefined;

  constructor(
    private readonly toast: Toast,
    private readonly newOptions: () => TodayViewOptions,
    private readonly makeView: (options: TodayViewOptions) => TodayView,
  ) {}

  get cards(): AiTask[] {
    return this.view?.store.dataSource ?? [];
  }

  /**
   * The earlier focus ends first, before its view may be disposed of. With equal options the view
   * and its store stay, so cards on screen keep their old versions until the reload.
   */
  focus(): void {
    this.blur?.();
    const options = this.newOptions();
    if (!this.view || !isSameJson(options, this.madeFor)) {
      this.view?.dispose();
      this.view = this.makeView(options);
      this.madeFor = options;
    }
    const { store } = this.view;
    this.blur = this.view.focus(() => store.reloadQuietly().then(() => true));
  }

  /**
   * Time passes only while the options still fit. After a new contract or day, the tab needs the
   * new view that `focus` makes.
   */
  poll(): unknown {
    return isSameJson(this.newOptions(), this.madeFor) ? pass(POLL_MS)() : this.focus();
  }

  leave(): void {
    this.blur?.();
    this.view?.dispose();
  }

  /** Says whether the employee was told that the task is done. */
  async complete(card: AiTask): Promise<boolean> {
    // Clears the text of an earlier press, which would otherwise count as success for this one.
    this.toast.show("");
    await this.view?.completeTask(card);
    return this.toast.current?.text === "已标记完成";
  }
}

async function open({ server: { world }, phone, notes }: Run<Notes>): Promise<Tab> {
  const { TodayView, currentActorScope } = await import("../TodayView");
  const { parseAiTaskContract } = await import("@/session/api/taskContract");
  const { CommonStore } = await import("@/session/commonStore");
  const { toast } = await import("@/core/look/toast");
  const { staffId, employee } = phone;
  const sessionId = CommonStore.user?.sessionId ?? "";
  const actorScope = currentActorScope();
  // Only the employee's own sessions are noted, so `check` fails for a completion sent under
  // anybody else's.
  if (staffId === employee) notes.sessions.add(sessionId);
  // The day and the contract are read from the world at each call, while the session and the scope
  // stay those of the opening.
  const newOptions = () => ({
    sessionId,
    actorScope,
    businessDay: dayOf(world.now()),
    taskContract: parseAiTaskContract(deskOf(world, staffId).contract),
    onTaskContract() {},
  });
  return new Tab(toast, newOptions, (options) => new TodayView(options));
}

/**
 * Checks one direction only: a task reported as done must be closed on the server. A closed task
 * without that report is no failure, since the answer may have been lost.
 */
async function complete(tab: Tab, card: AiTask | undefined, { notes }: Run<Notes>) {
  const task = taskOf(card, notes);
  if (card && task && (await tab.complete(card))) expect(isOpen(task)).toBe(false);
}

/** Nothing for the card of another employee. */
const taskOf = (card: AiTask | undefined, { tasks }: Notes) =>
  tasks.find(({ id }) => id === card?.opportunityId);

const focus = (tab: Tab) => tab.focus();
const poll = (tab: Tab) => tab.poll();
/**
 * With an empty list the card is undefined, and `complete` does nothing.
 */
const press: TabStep = (tab, run) => complete(tab, tab.cards[0], run);
const pressLast: TabStep = (tab, run) => complete(tab, tab.cards.at(-1), run);

/** Each press comes before the answer to the one before it. */
const pressAll: TabStep = (tab, { notes }) => {
  // Calls `tab.complete` directly, without the check of the toast: overlapping presses share one
  // toast, which can't say whose success it shows.
  const presses = tab.cards.map((card) => {
    moment();
    return taskOf(card, notes) && tab.complete(card);
  });
  return Promise.all(presses);
};

/** Outdates what is on screen, in both protocols. */
const serverMovesOn: TabStep = (_, { server: { world }, notes }) => {
  // The changed contract makes the next focus or poll build a new view.
  for (const task of notes.tasks) taskChanged(world, task);
  changeContract(world, PHONES.first);
};

/** Outdates only the snapshot versions: the contract stays, and with it the store. */
const versionMoves: TabStep = (_, { server, notes }) => {
  for (const task of notes.tasks) taskChanged(server.world, task);
};

async function finish(tab: Tab, run: Run<Notes>) {
  tab.focus();
  // A press may only bring the new list, and the next one may only settle an old key.
  for (let round = 0; round < 4; round += 1) {
    await tab.poll();
    for (const card of tab.cards) {
      moment();
      await complete(tab, card, run);
    }
  }
}

async function check(tab: Tab, { phone, server, notes }: Run<Notes>) {
  expect(tab.cards).toEqual([]);
  // Each task must have exactly one effect, so a lost completion fails here as well as a doubled
  // one.
  expect(notes.tasks.map(({ effects }) => effects)).toEqual(notes.tasks.map(() => ["complete"]));

  const fieldsOf = (request: { body: unknown }) => request.body as Record<string, string>;
  // What reached the server is kept apart from what the phone sent, since a request can get lost
  // between them.
  const arrived = server.requests
    .filter(({ path }) => path === COMPLETE)
    .map((request) => fieldsOf(request).idempotencyKey);
  const keysByTask = new Map<unknown, string[]>();
  // Paths that only begin with the completion's path are checked for their session and then
  // skipped, as they complete nothing themselves.
  for (const request of phone.sent.filter(({ path }) => path.startsWith(COMPLETE))) {
    expect(notes.sessions).toContain(request.query.sessionId);
    const { idempotencyKey: key = "", taskRef, opportunityId } = fieldsOf(request);
    // Managed requests name a `taskRef`, snapshot requests an `opportunityId`.
    const earlier = keysByTask.get(taskRef ?? opportunityId) ?? [];
    // Sending a known key again is allowed. If a task sends k1, k1, k2, the second k1 is skipped
    // and k2 is checked against k1.
    if (request.path !== COMPLETE || earlier.includes(key)) continue;
    expect(request.staffId, "who was logged in").toBe(phone.employee);
    expect(request.stored, "recorded before it was sent").toContain(key);
    // A new key is allowed only once the old one has left the storage and reached the server. An
    // old request still on its way could otherwise complete the task a second time.
    for (const old of earlier) {
      expect(request.stored, "a second key beside an open one").not.toContain(old);
      expect(arrived, "a key given up before the server had it").toContain(old);
      // The new request may itself have been lost, so the order is compared only if it arrived.
      if (arrived.includes(key)) expect(arrived.indexOf(old)).toBeLessThan(arrived.indexOf(key));
    }
    keysByTask.set(taskRef ?? opportunityId, [...earlier, key]);
  }
}

const completions = (mode: Mode): Feature<Tab, Notes> => ({
  prepare({ world }) {
    const staffId = holderOf(world, PHONES.first);
    removeAllTasks(world, PHONES.first);
    setTaskMode(world, PHONES.first, mode);
    // Two tasks let quick presses overlap, and show whether a key or an effect lands on the wrong
    // task.
    const tasks = [1, 2].map(() => addTask(world, { staffId, taskType: "repurchase" }));
    return { tasks, sessions: new Set() };
  },
  open,
  focus,
  close: (tab) => tab.leave(),
  finish,
  check,
});

describe.each(["GOVERNED_MVR", "UNIFIED_V1"] as const)("%s", { timeout: 600_000 }, (mode) => {
  it("a completion has one effect, whatever goes wrong", () =>
    withEveryMishap(completions(mode), [press]));

  // In GOVERNED_MVR the contract must stay the same, or the new view would replace the outdated
  // card before it is pressed.
  it("a task that changed under the employee's finger can still be finished", () =>
    withEveryMishap(completions(mode), [
      mode === "UNIFIED_V1" ? serverMovesOn : versionMoves,
      press,
    ]));

  // For UNIFIED_V1 the spread of false adds no property, so `pressAll` isn't among its steps.
  it("random histories end with one effect for each task", () =>
    withRandomHistories(completions(mode), {
      press,
      pressLast,
      // Only this mode sends quick presses one after another.
      ...(mode === "GOVERNED_MVR" && { pressAll }),
      focus,
      poll,
      serverMovesOn,
      versionMoves,
      nextDay,
    }));
});
