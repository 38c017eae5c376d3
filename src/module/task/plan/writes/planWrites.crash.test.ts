/*
 * Presses plan cards on the real stores while calls are cut, lost or late and days go by, and
 * compares what the screen claims with what the server has recorded. A step looks up its task in
 * the run's notes, finds the card in the open tab and presses it if the control is offered.
 * `finish` then works through the views until each task can be completed, and `check` reads the
 * server's effects and the phone's sent requests for double effects, unrecorded keys and abandoned
 * writes.
 */
import { expect, it, vi } from "vitest";
import {
  type Feature,
  moment,
  nextDay,
  type Run,
  type Step,
  withEveryMishap,
  withRandomHistories,
} from "@/testing/crash/harness";
import type { Mishap } from "@/testing/crash/mishaps";
import type { Backend } from "../../../../../server/backend";
import { isFields } from "../../../../../server/call";
import { moveOn, type PlanMarks } from "../../../../../server/world/plan";
import { PHONES } from "../../../../../server/world/sessions";
import {
  addTask,
  holderOf,
  removeAllTasks,
  type Task,
  taskRefOf,
} from "../../../../../server/world/tasks";
import type { TaskViewSwitch } from "../../TaskViewSwitch";
import type { FollowupFormStore } from "../followup/FollowupFormStore";
import type { FollowupSubject, FollowupValues } from "../followup/followupValues";
import type { PlanScreenStore } from "../PlanScreenStore";
import { type PlanControls, planControls, type SheetMode } from "../planControls";
import type { PlanItem } from "../protocol/planItem";

vi.mock("@/core/usage/taskLoadReceipts", () => ({ recordTaskLoad() {} }));
vi.mock("@/core/usage/usageTracker", () => ({
  trackUse() {},
  trackResultUse: () => "operation",
  trackResult() {},
}));
// One test holds many runs, such as the 60 random ones, so each gets five minutes.
vi.setConfig({ testTimeout: 300_000 });

const LATER = "2026-04-01T00:00:00.000+08:00";

function prepare({ world }: Backend) {
  removeAllTasks(world, PHONES.first);
  const staffId = holderOf(world, PHONES.first);
  const add = (marks: PlanMarks) => {
    const task = addTask(world, { staffId, taskType: "repurchase" });
    moveOn(world, task, marks);
    return task;
  };
  const due = "2026-03-01T00:00:00.000+08:00";
  // The steps below complete or put off `plain` and complete `urgent`. `followed` starts with a
  // stored follow-up, whose reminder can be moved, and a proposal that can be confirmed.
  return {
    plain: add({}),
    urgent: add({ urgent: true }),
    followed: add({
      followup: {
        waitingType: "WAIT_CUSTOMER",
        nextCheckAt: due,
        lastAction: { label: "保存跟进", note: "", occurredAt: due },
        proposal: { kind: "PROGRESS", proposalId: "p", summary: "已寄出", evidenceRefs: [] },
      },
    }),
  };
}

type Tasks = ReturnType<typeof prepare>;

/** The task tab without its UI: it opens a plan once it has a context, and a new one each day. */
interface Tab {
  views: TaskViewSwitch;
  screen?: PlanScreenStore;
  makeScreen(): PlanScreenStore | undefined;
  /**
   * May outlast its sheet. `openSheet` replaces it whenever no sheet, or one for another task or
   * mode, is open.
   */
  form?: FollowupFormStore;
  makeForm(screen: PlanScreenStore, subject: FollowupSubject): FollowupFormStore;
}

type PlanStep = Step<Tab, Tasks>;

async function open(): Promise<Tab> {
  // Importing inside the function takes the stores from the module registry of the moment. A
  // static import would tie all runs to one copy and its state.
  const { TaskViewSwitch } = await import("../../TaskViewSwitch");
  const { PlanScreenStore } = await import("../PlanScreenStore");
  const { FollowupFormStore } = await import("../followup/FollowupFormStore");
  const { CommonStore } = await import("@/session/commonStore");
  const { taskIdentity } = await import("@/session/identity");
  const identity = taskIdentity(CommonStore.user, CommonStore.phoneSn);
  const views = new TaskViewSwitch();
  return {
    views,
    // Without a context there is no screen; `cardOf` then finds no card and the presses do
    // nothing.
    makeScreen: () => views.context && new PlanScreenStore(identity, views.context),
    makeForm: (screen, subject) =>
      new FollowupFormStore(screen.store.actorScope, subject, () => screen.showSheet(undefined)),
  };
}

async function focus(tab: Tab): Promise<void> {
  await tab.views.load();
  // On the first focus there is no screen, so the dates differ as they do on a new day, and a
  // screen is made. On the same day the screen stays, with its open sheet and input, and is merely
  // refreshed.
  if (tab.views.context?.businessDate !== tab.screen?.store.context?.businessDate) {
    leave(tab);
    tab.screen = tab.makeScreen();
  }
  await tab.screen?.store.refreshVisible();
}

function leave(tab: Tab): void {
  closeSheet(tab);
  tab.screen?.dispose();
}

interface Card {
  tab: Tab;
  screen: PlanScreenStore;
  item: PlanItem;
  controls: PlanControls;
  effects: string[];
}

function cardOf(tab: Tab, task: Task): Card | undefined {
  const { screen } = tab;
  const planTaskRef = taskRefOf(task);
  const inSheet = screen?.sheet?.item;
  // A task can leave the list while its sheet is still open, so the item held by the sheet serves
  // as a fallback. A busy task yields no card, which keeps a second press from starting beside a
  // running one.
  const item =
    screen?.store.itemOf(planTaskRef) ??
    (inSheet?.planTaskRef === planTaskRef ? inSheet : undefined);
  if (!screen || !item || screen.store.isBusy(planTaskRef)) return undefined;
  const controls = planControls(item, screen.store.pendingFor(planTaskRef));
  return { tab, screen, item, controls, effects: task.effects };
}

/**
 * A press on a visible card, or in the sheet that the card has opened. Returns whether the write
 * took effect, if that is known.
 */
type Press = (card: Card) => Promise<boolean | undefined> | false | undefined;

/** `action` is what the press sends; the server records its first half as the effect. */
function on(name: keyof Tasks, action: string, press: Press): PlanStep {
  const step: PlanStep = async (tab, { notes }) => {
    const task = notes[name];
    const ref = taskRefOf(task);
    const card = cardOf(tab, task);
    if (!card) return;
    const { store } = card.screen;
    // Must be read before the press, which may settle the open write and remove it.
    const repeatsOpenWrite = store.pendingFor(ref)?.action === action;
    const isShownAsDone = await press(card);
    // The effect `followup` is the start of `followup/save`, so that action counts as done once
    // the server lists it.
    const isDone = task.effects.some((effect) => action.startsWith(effect));
    if (isShownAsDone) expect(isDone, "shown as done").toBe(true);
    // `undefined` claims nothing, so just a press that reported failure goes on to the check of
    // its message.
    if (isShownAsDone !== false || !store.active()) return;

    const isFromForm = !!card.screen.sheet;
    // The write is known to be confirmed if the press repeated an open write or came from a form,
    // the server has the effect and nothing is pending any more.
    const isConfirmed = (repeatsOpenWrite || isFromForm) && isDone && !store.pendingFor(ref);
    if (isConfirmed || store.completedRefs.has(ref)) {
      // The message must be empty or say that success is confirmed. The notice that the day has
      // changed is accepted as well, unless the store itself already lists the task as completed.
      const fair = store.completedRefs.has(ref) ? /^$|已确认成功/ : /^$|已确认成功|已跨日/;
      expect(store.feedback, "a confirmed write shown as failed").toMatch(fair);
    }
  };
  // A function's `name` can't be assigned, and trying to would throw in a module, but it can be
  // redefined.
  return Object.defineProperty(step, "name", { value: `${action} on ${name}` });
}

/** A press on the list: closes any open sheet first, after which the card may be gone. */
const onList =
  (press: Press): Press =>
  (card) => {
    closeSheet(card.tab);
    // A card that vanished with its sheet gives `undefined`, which `on` takes as no claim either
    // way.
    return card.screen.store.itemOf(card.item.planTaskRef) && press(card);
  };

function closeSheet({ screen, form }: Tab): void {
  form?.dispose();
  screen?.showSheet(undefined);
}

function openSheet({ tab, screen, item }: Card, mode: SheetMode) {
  const pendingOperation = screen.store.pendingFor(item.planTaskRef);
  const subject = { item, reminderOnly: mode === "reminder", pendingOperation };
  // For the same task and mode the open form is kept, so a second press repeats the earlier input
  // instead of starting from blank. The subject is built anew each time and carries the write that
  // is pending now.
  if (screen.sheet?.item.planTaskRef !== item.planTaskRef || screen.sheet.mode !== mode) {
    closeSheet(tab);
    screen.openSheet(item, mode);
    tab.form = tab.makeForm(screen, subject);
  }
  return { form: tab.form as FollowupFormStore, subject };
}

/** Fills in the form unless it was saved before. Input still in the form counts as unsaved. */
const saveSheet =
  (mode: SheetMode, values: Partial<FollowupValues>): Press =>
  async (card) => {
    const { screen, item, controls, effects } = card;
    const isOffered = mode === "reminder" ? controls.changeReminder : controls.sheet === mode;
    if (!isOffered) return undefined;
    const { form, subject } = openSheet(card, mode);
    // An open note marks a form that already holds input, which is saved again as it stands. A
    // fresh form is skipped if the server already has this effect, because saving it would be a
    // genuine second request and `check` would count the effect twice.
    if (!form.values.noteOpen) {
      if (effects.includes(mode)) return undefined;
      form.change({ ...values, day: LATER.slice(0, 10), noteOpen: true });
    }
    await form.save(subject, (payload) => screen.save({ item, mode }, payload));
    return form.isSaved;
  };

const pressComplete = onList(
  ({ screen, item, controls }) => controls.complete && screen.complete(item),
);

/** The notice stands in the sheet, or under the card. */
const pressNotice: Press = async (card) => {
  const { screen, item, controls } = card;
  // Where the control is a sheet, it is opened before the retry, so the result meets an open form
  // as it would for the employee.
  if (controls.sheet) openSheet(card, controls.sheet);
  if (controls.sheet || controls.notice) await screen.retryPending(item);
  return undefined;
};

const complete = on("plain", "complete", pressComplete);
const completeUrgent = on("urgent", "complete", pressComplete);
const putOff = on("plain", "followup/save", saveSheet("followup", { waitingType: "APPOINTMENT" }));
const remind = on("followed", "reminder/change", saveSheet("reminder", {}));
const confirm = on(
  "followed",
  "progress/confirm",
  onList(({ screen, item, controls }) =>
    controls.confirmProposal ? screen.confirmProposal(item) : undefined,
  ),
);
const verify = (name: keyof Tasks) => on(name, "verify", pressNotice);

/** The next call of that path is cut, before or after it has taken effect. */
const cut = (action: string, when: "before" | "after"): PlanStep =>
  function cutNextCall(_tab, { server }) {
    server.fault(`/api/workphone/tab/task/plan/${action}`, { cut: when });
  };

/** A focus whose list request fails: the card stays visible while its write is looked up. */
const recover: PlanStep = (tab, run) => {
  cut("today", "before")(tab, run);
  return focus(tab);
};

const serverMovesOn: PlanStep = (_tab, { server, notes }) => {
  for (const task of Object.values(notes)) moveOn(server.world, task);
};

/** The employee goes through the views and presses what each card offers. */
async function finish(tab: Tab, { notes }: Run<Tasks>): Promise<void> {
  await focus(tab);
  for (const view of ["today", "tracking"] as const) {
    await tab.screen?.store.select(view);
    // The refresh after a recovered completion can overtake the load of `select`.
    if (!tab.screen?.store.data) await tab.screen?.store.refresh();
    for (const task of Object.values(notes)) {
      // An open write may have to be looked up before completion is offered, and a completion may
      // itself end up open, so the two presses take turns. The card is fetched anew before each
      // press, since the last one may have changed or removed it.
      for (const press of [pressComplete, pressNotice, pressComplete, pressNotice, pressComplete]) {
        moment();
        const card = cardOf(tab, task);
        if (card) await press(card);
      }
    }
  }
}

function check(_tab: Tab, { notes, phone, server }: Run<Tasks>): void {
  for (const [name, task] of Object.entries(notes)) {
    expect(task.effects, `${name} is a dead end`).toContain("complete");
    // A set drops repeats, so the two lists differ as soon as one effect occurs twice.
    expect(task.effects, `${name} has an effect twice`).toEqual([...new Set(task.effects)]);

    // Gives an empty string for requests about other tasks and for those without a key, which the
    // loop below skips.
    const keyOf = ({ body }: { body: unknown }) =>
      isFields(body) && body.planTaskRef === taskRefOf(task)
        ? String(body.idempotencyKey ?? "")
        : "";
    // Collected after the whole run, so a request that reached the server late still counts as
    // arrived.
    const arrived = server.requests.map(keyOf);
    const earlierKeys = new Set<string>();
    for (const request of phone.sent) {
      const key = keyOf(request);
      if (!key) continue;
      const { stored, staffId } = request;
      expect(staffId, "sent under another login").toBe(phone.employee);
      // The first request with a key must find it already in the phone's storage; otherwise a
      // crash right after sending would lose it. A repeat may go out after its entry was removed.
      expect(earlierKeys.has(key) || stored.includes(key), "sent unrecorded").toBe(true);
      const others = [...earlierKeys].filter((other) => other !== key);
      const stillOpen = others.filter((other) => stored.includes(other));
      // While an earlier key for this task is still stored, its outcome is open, and a write under
      // another key could take effect beside it.
      expect(stillOpen, "a second key beside an open one").toEqual([]);
      // A key may be left behind for a new one just if the server received it; otherwise the
      // employee's write would be lost unnoticed.
      expect(arrived, "a key given up that never arrived").toEqual(expect.arrayContaining(others));
      earlierKeys.add(key);
    }
  }
}

const plan: Feature<Tab, Tasks> = {
  prepare,
  open,
  focus,
  close: leave,
  finish,
  check,
};

const LOSSES: Mishap[] = [
  "dies before",
  "request is lost",
  "answer is lost",
  "request arrives late",
];

// A cut `before` leaves the server without the effect, so a later press has to bring it about. A
// cut `after` leaves the effect in place with the phone unaware of it, so a later press must not
// cause another. The optional third entry names the mishaps for that scenario.
it.each<[string, PlanStep[], Mishap[]?]>([
  ["a completion", [complete]],
  ["a follow-up", [putOff]],
  ["a new reminder", [remind]],
  [
    "a confirmation that is resumed",
    [cut("progress/confirm", "before"), confirm, verify("followed")],
  ],
  ["a completion that is recovered", [cut("complete", "after"), complete, recover, complete]],
  [
    "a save that meets its recovery",
    [cut("followup/save", "after"), putOff, recover, putOff],
    ["is slow"],
  ],
  [
    "a save that is looked up",
    [cut("followup/save", "after"), putOff, verify("plain"), putOff],
    ["is slow", "answer is lost"],
  ],
  ["yesterday's completion of a task that can't be put off", [completeUrgent, nextDay], LOSSES],
])("%s has one effect and leaves no dead end", (_scenario, steps, mishaps) =>
  withEveryMishap(plan, steps, mishaps),
);

// The steps come in orders that the scenarios above don't foresee, so each has to cope with a
// missing card or control: `on` returns when there is no card, and a press that isn't offered
// sends nothing.
it("random presses, recoveries, revisions and days cause no double effect and no dead end", () =>
  withRandomHistories(
    plan,
    {
      complete,
      completeUrgent,
      putOff,
      remind,
      confirm,
      verifyPlain: verify("plain"),
      verifyUrgent: verify("urgent"),
      focus,
      recover,
      nextDay,
      serverMovesOn,
    },
    { runs: 60 },
  ));
