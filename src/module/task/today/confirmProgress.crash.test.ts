/*
 * Runs progress confirmations through a simulated phone and server while things go wrong, and
 * checks that each takes effect once. `prepare` puts a single task on the server, the steps press
 * buttons or move its version, and `finish` presses on until nothing is left. `check` then
 * compares the task's effects with the requests the phone sent and with what was stored at the
 * time of each.
 */
import { describe, expect, it } from "vitest";
import {
  type Feature,
  type Run,
  type Step,
  withEveryMishap,
  withRandomHistories,
} from "@/testing/crash/harness";
import { dayOf } from "../../../../server/businessTime";
import { completionVersionAfter } from "../../../../server/world/completionVersion";
import { PHONES } from "../../../../server/world/sessions";
import { bizDataOf } from "../../../../server/world/taskCards";
import {
  addTask,
  holderOf,
  removeAllTasks,
  type Task,
  taskChanged,
} from "../../../../server/world/tasks";
import { readCard } from "../card/cardFields";
import type { TodayView } from "./TodayView";

const CONFIRM = "/api/workphone/tab/task/plan/progress/confirm";

/**
 * The view belongs to whoever is logged in at this moment. Its business day comes from the
 * simulated world's clock, not from the machine's.
 */
async function open({ server }: Run<Task>): Promise<TodayView> {
  const { TodayView, currentActorScope } = await import("./TodayView");
  const { CommonStore } = await import("@/session/commonStore");
  return new TodayView({
    sessionId: CommonStore.user?.sessionId ?? "",
    actorScope: currentActorScope(),
    businessDay: dayOf(server.world.now()),
    taskContract: undefined,
    onTaskContract() {},
  });
}

/** The buttons of the completion items on screen. */
const buttons = (view: TodayView) =>
  view.store.dataSource.flatMap((task) =>
    readCard(task).bizData.completionItems.flatMap(({ itemRef, actions, businessItems }) => [
      ...actions.map((method) => () => view.confirmProgress(task, itemRef, method)),
      ...businessItems
        .filter(({ done }) => !done)
        .map((step) => () => view.confirmProgress(task, step.itemRef, "done")),
    ]),
  );

/**
 * Does nothing when no button is on screen, so a random history may press at any time.
 */
const press: Step<TodayView, Task> = (view) => buttons(view)[0]?.();
const pressLast: Step<TodayView, Task> = (view) => buttons(view).at(-1)?.();
const poll: Step<TodayView, Task> = (view) => view.store.refreshSnapshotView();

/** As when the customer writes again. */
const versionMoves: Step<TodayView, Task> = (_, { server, notes: task }) => {
  // Only the server's task changes here. The view goes on offering the old version until its next
  // refresh, so a press in between sends an outdated one.
  bizDataOf(task).completionVersion = completionVersionAfter(bizDataOf(task).completionVersion);
  taskChanged(server.world, task);
};

const confirmations: Feature<TodayView, Task> = {
  prepare({ world }) {
    // With the employee's other tasks gone, the first row on screen can only be the task under
    // test.
    removeAllTasks(world, PHONES.first);
    const completionItems = [
      { itemRef: "sales", actions: ["transfer", "reorder"] },
      { itemRef: "defects", businessItems: [{ itemRef: "resend", done: false }] },
    ];
    // The returned task is what the steps and `check` receive as `notes`, so they look at the
    // server's own state and not at a copy on the phone.
    return addTask(world, {
      staffId: holderOf(world, PHONES.first),
      taskType: "promise_followup",
      card: { bizData: { completionVersion: completionVersionAfter(0), completionItems } },
    });
  },
  open,
  focus: (view) => view.store.refreshSnapshotView(true),
  close: (view) => view.dispose(),

  /** Told to look into the last press first, the employee tries each button until one is taken. */
  async finish(view, run) {
    // Three presses have to take effect, and one that merely settles an earlier write uses up a
    // round too; five rounds leave room for two of those.
    for (let round = 0; round < 5; round += 1) {
      await poll(view, run);
      const [shown] = view.store.dataSource;
      // The buttons were collected before the first press. Once the first row has been replaced
      // they belong to an old task object, so the rest are skipped until the next round collects
      // new ones.
      for (const button of buttons(view)) if (view.store.dataSource[0] === shown) await button();
    }
  },

  check(view, { phone, notes: task }) {
    expect(buttons(view), "what can't be finished").toEqual([]);
    // One method, the step that it opens, and the step that was open from the start.
    expect(task.effects).toEqual(["progress", "progress", "progress"]);

    const bodies = new Map<string, unknown>();
    for (const { body, stored, staffId } of phone.sent.filter(({ path }) => path === CONFIRM)) {
      const { idempotencyKey: key = "", completionOpportunityId } = body as Record<string, string>;
      // Whoever else takes the phone confirms tasks of their own.
      if (completionOpportunityId !== String(task.id)) continue;
      expect(staffId, "who was logged in").toBe(phone.employee);
      expect(stored, "recorded before it was sent").toContain(key);
      // The first request with a key is compared with itself and passes; each later one must equal
      // it.
      expect(body, "a key stands for one request").toEqual(bodies.get(key) ?? body);
      // A new key may go out only after the earlier ones have left the journal. Otherwise two
      // confirmations of one task would be open at once, and both could count.
      for (const other of [...bodies.keys()].filter((one) => one !== key)) {
        expect(stored, "a second key beside an open one").not.toContain(other);
      }
      bodies.set(key, body);
    }
  },
};

describe("a progress confirmation", { timeout: 600_000 }, () => {
  it("has one effect, whatever goes wrong", () => withEveryMishap(confirmations, [press]));

  // The step order matters: the press is lost first, then the version moves, so no button on the
  // refreshed screen repeats the recorded write. It must still be settled for the new buttons to
  // work.
  it("that was lost doesn't block its task once the version has moved on", () =>
    withEveryMishap(
      confirmations,
      [press, versionMoves],
      ["request is lost", "request arrives late", "dies with the request on its way"],
    ));

  // `pressLast` reaches the business step while the method's button is still on screen, an order
  // that pressing the first button never gives.
  it("has one effect in random histories", () =>
    withRandomHistories(confirmations, { press, pressLast, poll, versionMoves }, { runs: 25 }));
});
