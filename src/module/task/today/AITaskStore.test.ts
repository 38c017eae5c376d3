/*
 * Runs the task store in its three modes against a local server whose world the tests can change
 * while the store is in use. Calls on the store become requests, which the server records, answers
 * from that world, or meets with a fault set for their path. A test then compares what the store
 * shows, what was sent, what the journal still holds and which effects a task has had. A fault or
 * a hold has to be in place before the call it should meet. The clock is moved by hand, and client
 * and world both read it.
 */
import { autorun } from "mobx";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { RefreshState } from "@/core/list/refreshState";
import { recordTaskLoad } from "@/core/usage/taskLoadReceipts";
import { trackResult } from "@/core/usage/usageTracker";
import { parseAiTaskContract } from "@/session/api/taskContract";
import { CommonStore } from "@/session/commonStore";
import { DemoOverlayStore } from "@/session/demo/DemoOverlayStore";
import { startLocalApp } from "@/testing/localApp";
import { addPurchase } from "@/testing/purchase";
import { createBackend } from "../../../../server/backend";
import { PHONES } from "../../../../server/world/sessions";
import {
  addTask,
  changeContract,
  deskOf,
  findTask,
  holderOf,
  removeAllTasks,
  setTaskMode,
  type TaskMode,
  type TaskType,
  withholdTasks,
} from "../../../../server/world/tasks";
import { createWorld } from "../../../../server/world/world";
import type { AiTask } from "../aiTask";
import { AITaskStore, type AITaskStoreOptions } from "./AITaskStore";
import { TaskCompletionJournal } from "./completion/TaskCompletionJournal";

// Vitest lifts these mocks above the imports, so the store itself gets the mocked functions. That
// lets the tests read the arguments of `recordTaskLoad` and `trackResult`.
vi.mock("@/core/usage/usageTracker");
vi.mock("@/core/usage/taskLoadReceipts");

const LIST = "/api/workphone/tab/task/list";
const VERSIONS = "/api/workphone/ai-task/snapshot/version";
const COMPLETE = "/api/workphone/ai-task/complete";
/**
 * Requests are matched by their exact path, so counting those to `COMPLETE` leaves out the
 * questions for a receipt although the one path begins with the other.
 */
const RECEIPT = `${COMPLETE}/receipt`;
const BUSY = { envelope: { code: -1, msg: "系统繁忙" } };
const UNCONFIRMED = "任务处理结果尚未确认，请稍后刷新";
/**
 * With its offset written out, the instant doesn't depend on the machine's time zone: it is 02:00
 * UTC, and 5 March in both UTC and UTC+8. Adding 86,400,000 ms gives the same hour of 6 March.
 */
const MORNING = Date.parse("2026-03-05T10:00:00+08:00");

beforeEach(() => {
  // Only `Date` is replaced. It stands still until a test sets it, while real timers keep
  // `vi.waitFor` and the local server going.
  vi.useFakeTimers({ now: MORNING, toFake: ["Date"] });
  // The module mocks are shared by all tests here, so their calls must be forgotten before a test
  // counts them. Browser storage and the demo overlay outlive a single store in the same way.
  vi.clearAllMocks();
  localStorage.clear();
  DemoOverlayStore.reset();
});
afterEach(() => void vi.useRealTimers());

/** A store that shows the first page of 30 repurchases and 14 activations. */
async function setUp(mode: TaskMode, options: AITaskStoreOptions = {}) {
  // The world gets a function and not a fixed time, so `vi.setSystemTime` later moves the server's
  // day as well.
  const server = await startLocalApp(createBackend(createWorld(() => Date.now())));
  const { world } = server;
  const staffId = holderOf(world, PHONES.first);
  const add = (taskType: TaskType = "repurchase") => addTask(world, { staffId, taskType });
  removeAllTasks(world, PHONES.first);
  setTaskMode(world, PHONES.first, mode);
  // Numbers 0 to 13 become activations and 14 to 43 repurchases, 44 tasks in all. At 20 rows a
  // page that makes pages of 20, 20 and 4.
  for (let n = 0; n < 44; n += 1) add(n < 14 ? "activation" : "repurchase");

  // An object, because the store asks through a callback: a test can set `isCurrent` to false
  // later, even while a request is under way.
  const actor = { isCurrent: true };
  const journal = new TaskCompletionJournal({ actorScope: "林晓雯" });
  const onTaskContract = vi.fn();
  const store = new AITaskStore({
    mode,
    sessionId: CommonStore.user?.sessionId,
    taskContract: parseAiTaskContract(deskOf(world, staffId).contract),
    // This day stays fixed even when a test moves the clock, unlike the day of the world.
    getBusinessDate: () => "2026-03-05",
    completionJournal: journal,
    isCurrentActor: () => actor.isCurrent,
    onTaskContract,
    ...options,
  });
  await store.reload();
  // Forgets the requests of the set-up, so the counts in a test start from zero with its own first
  // action.
  server.requests.length = 0;
  const [first = {}, second = {}] = store.dataSource;
  return {
    ...{ server, world, store, journal, actor, onTaskContract, add, first, second },
    // Gives the request bodies in the order in which the server recorded them. The list is
    // filtered anew at each call, so a count must be taken after the action it is about.
    sent: (path: string) =>
      server.requests.filter((one) => one.path === path).map((one) => one.body),
    // Reads the world and not the store, which shows whether the server really carried a
    // completion out, and how often. The task is looked up by `opportunityId`, or by `id` where a
    // card has none.
    effects: (card: AiTask) => findTask(world, staffId, card.opportunityId ?? card.id)?.effects,
    listState: () => store.paging.refreshState(store.isNoMoreData),
    /** Holds the next answer of a path; `arrived` waits for its request. */
    hold(path: string) {
      // The answer stays back until `release`. Waiting for the hit first makes sure that the
      // request is already on its way when the test changes something; otherwise the change could
      // come before it.
      const held = server.fault(path, { hold: true });
      return { release: held.release, arrived: () => vi.waitFor(() => expect(held.hits).toBe(1)) };
    },
  };
}

/**
 * An empty list gives an empty array, so expecting `["activation"]` also proves that some rows are
 * there.
 */
const typesOf = (store: AITaskStore) => [...new Set(store.dataSource.map((one) => one.taskType))];

describe("the list", () => {
  it.each([
    ["LEGACY_QNDA", { track: "unclosed" }],
    ["GOVERNED_MVR", { subType: "大客复购" }],
    ["UNIFIED_V1", { subType: "大客复购", taskContractVersion: 1, visibleVersion: "2" }],
  ] as const)("is paged to its end and filtered in %s", async (mode, fields) => {
    // Two more pages bring 20 rows to 40 and then to 44, the end. The plain `reload()` afterwards
    // brings back all 44, whereas `reload(false)` returns to 20 rows with more to load. The last
    // check compares the whole request body, so a field that belongs to another mode would fail
    // it.
    const { server, store, sent, listState } = await setUp(mode);
    await store.loadMore();
    await store.loadMore();
    expect([store.dataSource.length, store.totalCount]).toEqual([44, 44]);
    expect(listState()).toBe(RefreshState.NoMoreData);

    // Only a pull reads the first page alone, and one that fails changes nothing.
    server.fault(LIST, BUSY);
    await expect(store.reload(false)).rejects.toThrow("系统繁忙");
    await store.reload();
    expect([store.dataSource.length, listState()]).toEqual([44, RefreshState.NoMoreData]);
    await store.reload(false);
    expect([store.dataSource.length, listState()]).toEqual([20, RefreshState.Idle]);
    store.setCategoryFilter("repurchase", "大客复购");
    await store.reload();
    const page = { status: "pending", pageIndex: 1, pageSize: 20, taskLoadReceiptVersion: 1 };
    expect(sent(LIST).at(-1)).toEqual({ ...page, type: "repurchase", ...fields });
  });

  // A real change of category clears `currentSnapshot`. That it is still `READY_NONEMPTY` here
  // shows that the choice wasn't taken for a change, despite the spaces around the label.
  it("treats the boss's summary as all tasks: choosing it while they are shown changes nothing", async () => {
    const { store } = await setUp("UNIFIED_V1", { providerType: "QNDA" });
    store.setCategoryFilter("boss_assigned_followup", " 老板安排 ");
    expect([store.currentType, store.currentSnapshot?.snapshotState]).toEqual([
      "all",
      "READY_NONEMPTY",
    ]);
  });

  // The category changes while the second page is under way. The late answer must not be added, so
  // the 20 rows stay, and the cleared snapshot marks them as belonging to the former choice. One
  // recorded request shows that `loadMore` doesn't load the new category by itself.
  it("drops a page of the old category and asks for no other in its place", async () => {
    const { store, hold, sent } = await setUp("GOVERNED_MVR");
    const page = hold(LIST);
    const more = store.loadMore();
    await page.arrived();
    store.setCategoryFilter("activation");
    page.release();
    await more;
    expect([store.dataSource.length, store.currentSnapshot]).toEqual([20, undefined]);
    expect(sent(LIST)).toHaveLength(1);
  });

  // The row count is checked before anything is awaited: starting a reload of the same category
  // must not empty the screen. The forced refresh and `loadMore` both join the reload that is
  // already running.
  it("shares one reload between all callers in GOVERNED_MVR, and keeps its rows", async () => {
    const { store, sent } = await setUp("GOVERNED_MVR");
    const all = [store.reload(), store.refreshSnapshotView(true), store.loadMore()];
    expect(store.dataSource).toHaveLength(20);
    await Promise.all(all);
    expect(sent(LIST)).toHaveLength(1);
  });

  it("shows no tasks of the old category when the new one fails to load", async () => {
    const { server, store, listState } = await setUp("GOVERNED_MVR");
    server.fault(LIST, BUSY);
    await expect(store.reload()).rejects.toThrow("系统繁忙");
    // A failed reload of the same category leaves its rows, since they still fit the filter. After
    // the filter has changed they don't, so the second failure has to leave an empty list and the
    // failure state.
    expect(store.dataSource).toHaveLength(20);

    store.setCategoryFilter("activation");
    server.fault(LIST, BUSY);
    await expect(store.reload()).rejects.toThrow("系统繁忙");
    expect([store.dataSource, listState()]).toEqual([[], RefreshState.Failure]);
    await store.refreshSnapshotView();
    expect(typesOf(store)).toEqual(["activation"]);
  });

  it("shows no old tasks if the view is suspended while the new category is loading", async () => {
    const { server, store } = await setUp("GOVERNED_MVR");
    store.setCategoryFilter("activation");
    server.fault(LIST, BUSY);
    const reload = store.reload();
    store.suspendSnapshotView();
    // The server answers this load with an error, yet the promise resolves: once the view is
    // suspended, the failure is no longer reported. The old rows must go all the same, or they
    // would stand under the new category.
    await reload;
    expect(store.dataSource).toEqual([]);
    await store.refreshSnapshotView();
    expect(typesOf(store)).toEqual(["activation"]);
  });

  // `loadMore` directly after a change of filter has to begin the new list. Adding to the 20 rows
  // on screen would mix two categories, which the single type in the result rules out.
  it("never adds a page of the new category to the old one's rows", async () => {
    const { store } = await setUp("GOVERNED_MVR");
    store.setCategoryFilter("activation");
    await store.loadMore();
    expect(typesOf(store)).toEqual(["activation"]);
  });

  it.each(["GOVERNED_MVR", "UNIFIED_V1"] as const)(
    "shows the error state in place of half a list, until it is over: %s",
    async (mode) => {
      // An answer that withholds the tasks empties the list even when it comes for a later page,
      // because the rows already shown are no longer valid either. `loadMore` resolves in that
      // case, while the next refresh rejects.
      const { store, world } = await setUp(mode);
      withholdTasks(world, PHONES.first, "SYSTEM_ERROR");
      await store.loadMore();
      expect([store.dataSource, store.totalCount]).toEqual([[], 0]);
      await expect(store.refreshSnapshotView()).rejects.toThrow("view_unavailable");
      // No new version reports the end of the error.
      deskOf(world, holderOf(world, PHONES.first)).withheld = undefined;
      await store.refreshSnapshotView();
      expect(store.dataSource).toHaveLength(20);
    },
  );

  it("doesn't mistake a login page for an empty legacy list", async () => {
    const { server, store } = await setUp("LEGACY_QNDA");
    // The change of track clears the rows, so the list is empty before the wrong answer arrives.
    // `paging.accepted` staying at 0 tells a refused answer from a valid page without tasks.
    store.setCurrentTrack("bound");
    expect(store.dataSource).toEqual([]);
    server.fault(LIST, { envelope: { html: "请登录" } });
    await expect(store.reload()).rejects.toThrow("数据加载失败");
    expect(store.paging.accepted).toBe(0);
  });

  it("refuses a page of another day or contract in UNIFIED_V1", async () => {
    const { store, world, onTaskContract } = await setUp("UNIFIED_V1");
    vi.setSystemTime(MORNING + 86_400_000);
    await expect(store.loadMore()).rejects.toThrow("任务日期已更新，请刷新查看");
    // The rows of the old day stay, but paging is marked as failed at its first page: the next
    // load has to start over, since pages of two days can't be joined.
    expect([store.dataSource.length, store.paging.failed]).toEqual([20, "first"]);

    // The version is still "2" and only the reminder setting differs. Equal version numbers are
    // thus not enough for a page to be accepted, and the new contract is passed on although the
    // page is refused.
    changeContract(world, PHONES.first, { visibleVersion: "2", unrepliedReminderEnabled: false });
    await expect(store.reload()).rejects.toThrow("任务列表已更新，请刷新查看");
    expect(onTaskContract.mock.lastCall).toMatchObject([{ unrepliedReminderEnabled: false }]);
  });

  // With 40 rows on screen, a reload on the same day would bring back as many. A new day ends
  // that, so 20 rows remain. In the second half the held page shows the moment between: the old
  // rows are gone before the new ones arrive.
  it("starts a new day in UNIFIED_V1 with its first page, and without the old day's tasks", async () => {
    const { store, hold } = await setUp("UNIFIED_V1");
    await store.loadMore();
    vi.setSystemTime(MORNING + 86_400_000);
    await store.reload();
    expect(store.dataSource).toHaveLength(20);

    vi.setSystemTime(MORNING + 2 * 86_400_000);
    const page = hold(LIST);
    const tick = store.refreshSnapshotView();
    await page.arrived();
    expect(store.dataSource).toEqual([]);
    page.release();
    await tick;
    expect(store.dataSource).toHaveLength(20);
  });

  it("refuses a page of another day also among rule tasks", async () => {
    const { server, store } = await setUp("UNIFIED_V1");
    addPurchase(server);
    await store.reload();
    expect(store.mixedSources).toBe(true);
    // The date rule has to hold for a list that mixes two sources too. As before, the refusal
    // leaves the 20 rows on screen.
    vi.setSystemTime(MORNING + 86_400_000);
    await expect(store.loadMore()).rejects.toThrow("任务日期已更新，请刷新查看");
    expect(store.dataSource).toHaveLength(20);
  });

  it("confirms a loaded page only under its own login, and asks nothing once disposed", async () => {
    const { store, actor, sent } = await setUp("UNIFIED_V1");
    // The receipt call gets the proof of the page and the ids shown, which must agree. Its one
    // call comes from the set-up: the reload under another login is still sent, but not confirmed.
    // After `dispose` the reload rejects before any request, so the count stays at one.
    const [, proof, shown] = vi.mocked(recordTaskLoad).mock.lastCall ?? [];
    expect(shown).toEqual(proof?.ids);
    actor.isCurrent = false;
    await store.reload();
    expect(recordTaskLoad).toHaveBeenCalledTimes(1);
    store.dispose();
    await expect(store.reload()).rejects.toThrow("任务页面已更新");
    expect(sent(LIST)).toHaveLength(1);
  });
});

describe("following the server", () => {
  /** After the first tick the store knows every category's version. */
  async function watching(mode: TaskMode) {
    const all = await setUp(mode);
    await all.store.refreshSnapshotView();
    // The first check has its own requests. Dropping them lets a test claim that a later check
    // loaded no list.
    all.server.requests.length = 0;
    return all;
  }

  it.each(["GOVERNED_MVR", "UNIFIED_V1"] as const)(
    "%s reloads when a version has changed",
    async (mode) => {
      const { store, add, sent, listState } = await watching(mode);
      // `autorun` runs once at the start and again whenever something it has read changes. One
      // call after the check therefore means that an unchanged version replaced nothing
      // observable, so the view isn't drawn again for nothing.
      const draw = vi.fn(() => [
        store.dataSource,
        store.currentSnapshot,
        store.typeCounts,
        listState(),
      ]);
      const stop = autorun(draw);
      await store.refreshSnapshotView();
      stop();
      expect([draw.mock.calls.length, sent(LIST)]).toEqual([1, []]);

      const { id } = add("activation");
      await store.refreshSnapshotView();
      expect(store.dataSource[0]?.opportunityId).toBe(id);
    },
  );

  // The second page already carries the newer version. If the store took that as its own version,
  // the next check would find no difference and the new task at the top would stay unseen.
  it("notices a new version even if a later page showed it first", async () => {
    const { store, add } = await watching("UNIFIED_V1");
    const { id } = add();
    await store.loadMore();
    await store.refreshSnapshotView();
    expect(store.dataSource[0]?.opportunityId).toBe(id);
  });

  // The limit is inclusive: at 59,999 ms nothing is loaded, at 60,000 ms the list is. The second
  // load follows at the same instant, so it comes from the suspension and not from age.
  it("reloads a GOVERNED_MVR list after a minute and after a pause", async () => {
    const { store, sent } = await watching("GOVERNED_MVR");
    vi.setSystemTime(MORNING + 59_999);
    await store.refreshSnapshotView();
    expect(sent(LIST)).toHaveLength(0);
    vi.setSystemTime(MORNING + 60_000);
    await store.refreshSnapshotView();
    store.suspendSnapshotView();
    await store.refreshSnapshotView();
    expect(sent(LIST)).toHaveLength(2);
  });

  // The failed reload must stay due, although the version has been seen by then. A check that
  // meets the running reload returns without starting another. Two list requests in all, the
  // failed one and the held one, also show that the last check found nothing left to do.
  it("retries a failed UNIFIED_V1 reload until one succeeds, without interrupting it", async () => {
    const { server, store, add, hold, sent } = await watching("UNIFIED_V1");
    add();
    server.fault(LIST, BUSY);
    await expect(store.refreshSnapshotView()).rejects.toThrow("系统繁忙");
    expect(store.dataSource).toHaveLength(20);

    const page = hold(LIST);
    const tick = store.refreshSnapshotView();
    await page.arrived();
    await store.refreshSnapshotView();
    page.release();
    await tick;
    await store.refreshSnapshotView();
    expect([store.dataSource.length, sent(LIST).length]).toEqual([20, 2]);
  });

  // The suspension makes a reload due. The version check and the reload are independent here: the
  // list is requested although the check fails, and its error still reaches the caller.
  it("runs a due reload even if the version check fails, and reports that failure", async () => {
    const { server, store, sent } = await watching("GOVERNED_MVR");
    store.suspendSnapshotView();
    server.fault(VERSIONS, BUSY);
    await expect(store.refreshSnapshotView()).rejects.toThrow("系统繁忙");
    expect(sent(LIST)).toHaveLength(1);
  });

  it.each([
    ["GOVERNED_MVR", { businessDate: "2026-03-04" }],
    ["GOVERNED_MVR", { versions: {} }],
    ["GOVERNED_MVR", { versions: { ACTIVATION: "x", REPURCHASE: " " } }],
    ["UNIFIED_V1", {}],
  ] as const)("%s keeps its versions when the answer is wrong: %o", async (mode, change) => {
    const { server, store } = await watching(mode);
    const { snapshotVersions, options } = store;
    // Starts from the same answer and lets `change` overwrite single fields, so a case differs
    // just where it says. `toBe` then compares identity: a wrong answer may not even replace the
    // versions with an equal copy.
    const data = {
      businessDate: "2026-03-05",
      versions: { ACTIVATION: "x" },
      ...options,
      ...change,
    };
    server.fault(VERSIONS, { envelope: { code: 0, data } });
    await expect(store.checkSnapshotVersions()).rejects.toThrow("ai_task_snapshot_version_invalid");
    expect(store.snapshotVersions).toBe(snapshotVersions);
  });

  // A new contract is no change of a category. The empty result keeps the caller from reloading,
  // and the callback is the way the news gets out.
  it("hands a new contract on and reports no change", async () => {
    const { store, world, onTaskContract } = await watching("UNIFIED_V1");
    changeContract(world, PHONES.first);
    expect(await store.checkSnapshotVersions()).toEqual([]);
    expect(onTaskContract).toHaveBeenCalledOnce();
  });
});

describe.each(["GOVERNED_MVR", "UNIFIED_V1"] as const)("a completion in %s", (mode) => {
  // The mark is set before the first `await`, so the second tap in the same tick already finds it.
  // Reading the other card's key in the observable map makes the autorun depend on that key alone,
  // hence its single run. The third call comes after the mark is gone and is still ignored,
  // because the task is done.
  it("is sent once for two taps, and re-renders only its own card", async () => {
    const { store, journal, first, second, sent } = await setUp(mode);
    const drawOther = vi.fn(() => store.isTaskCompleting(second));
    const stop = autorun(drawOther);
    const taps = [store.complete(first), store.complete(first)];
    expect(store.isTaskCompleting(first)).toBe(true);
    expect(await Promise.all(taps)).toEqual(["completed", "ignored"]);
    stop();
    expect(await store.complete(first)).toBe("ignored");
    expect([sent(COMPLETE).length, drawOther.mock.calls.length]).toEqual([1, 1]);
    expect([store.totalCount, await journal.pending()]).toEqual([43, []]);
  });

  // The server has already confirmed the completion, so an error of the list that follows must not
  // turn the outcome into a failure and invite another press.
  it("stays done on screen when the reload after it fails", async () => {
    const { server, store, first } = await setUp(mode);
    server.fault(LIST, BUSY);
    expect(await store.complete(first)).toBe("completed");
    expect(store.dataSource).not.toContain(first);
  });

  // The answer still settles the journal entry, as it belongs to the request that was sent. The
  // outcome is "ignored", so the next login gets no message about it, and a new completion is
  // refused.
  it("is settled but not reported if the login changes meanwhile", async () => {
    const { store, journal, actor, first, second, hold } = await setUp(mode);
    const answer = hold(COMPLETE);
    const outcome = store.complete(first);
    await answer.arrived();
    actor.isCurrent = false;
    answer.release();
    expect([await outcome, await journal.pending()]).toEqual(["ignored", []]);
    await expect(store.complete(second)).rejects.toThrow("登录身份已变化，请刷新任务后重试");
  });

  it("is recovered by its receipt, despite another's failure, and never re-sent", async () => {
    const { server, store, journal, add, sent, effects } = await setUp(mode);
    add("activation");
    await store.reload();
    const [lost = {}, done = {}] = store.dataSource;
    // The two faults look alike to the client but differ on the server: `BUSY` leaves `lost`
    // undone, while `cut: "after"` carries `done` out and loses the answer. Only the receipts can
    // tell them apart.
    server.fault(COMPLETE, BUSY);
    await expect(store.complete(lost)).rejects.toThrow("系统繁忙");
    server.fault(COMPLETE, { cut: "after", lasting: true });
    await expect(store.complete(done)).rejects.toThrow();
    // Taken as a number and not assumed to be two, since the client may repeat a request that was
    // cut off. The later comparison then shows that the recovery added none.
    const requests = sent(COMPLETE).length;

    server.fault(RECEIPT, BUSY);
    const recovery = store.recoverPendingCompletions();
    // Calls made during a recovery get the very same promise, so the entries aren't asked about
    // twice. The entry of `lost` remains afterwards, because nothing shows that it was carried
    // out.
    expect(store.recoverPendingCompletions()).toBe(recovery);
    await expect(recovery).rejects.toThrow("系统繁忙");
    await store.recoverPendingCompletions();
    expect(store.dataSource).not.toContain(done);
    expect([effects(lost), effects(done)]).toEqual([[], ["complete"]]);
    expect([(await journal.pending()).length, sent(COMPLETE).length]).toEqual([1, requests]);
  });
});

describe("a quick completion in GOVERNED_MVR", () => {
  /** The second press comes before the answer to the first, and no reload brings the new version. */
  async function pressedTwice() {
    const all = await setUp("GOVERNED_MVR");
    const { server, store, first, second, hold } = all;
    // Keeps every reload waiting, so the store can't learn the new version from the list. The
    // second completion then has to get it from the answer to the first.
    const reloads = server.fault(LIST, { hold: true, lasting: true });
    const answer = hold(COMPLETE);
    const outcomes = [store.complete(first)];
    await answer.arrived();
    outcomes.push(store.complete(second));
    const release = () => {
      answer.release();
      reloads.release();
    };
    return { ...all, outcomes, release };
  }

  // Ten more cards join the first two, which makes the 12 requests. A completion moves the version
  // on, so a request naming the version of its own row would meet a conflict; twelve times
  // "completed" with twelve requests means that each one named the version left by its forerunner.
  it("names the version that the one before it has made", async () => {
    const { store, sent, effects, release, outcomes } = await pressedTwice();
    const others = store.dataSource.slice(2, 12);
    for (const task of others) outcomes.push(store.complete(task));
    release();
    expect(new Set(await Promise.all(outcomes))).toEqual(new Set(["completed"]));
    expect(others.map(effects)).toEqual(others.map(() => ["complete"]));
    expect(sent(COMPLETE)).toHaveLength(12);
  });

  // At 2,900 ms the second press is still waiting for the first answer. Its own request leaves
  // after `release`, and from then the third has to wait anew: nothing at 2,900 ms, sent at 3,000.
  // Counted from its press, the third would have been due long before.
  it("waits for three seconds at most once the one before it is sent", async () => {
    vi.useFakeTimers({ now: MORNING, toFake: ["Date", "setTimeout", "clearTimeout"] });
    const { store, hold, sent, release } = await pressedTwice();
    store.complete(store.dataSource[2] as AiTask);
    await vi.advanceTimersByTimeAsync(2900);
    expect(sent(COMPLETE)).toHaveLength(1);
    const answer = hold(COMPLETE);
    release();
    await answer.arrived();
    await vi.advanceTimersByTimeAsync(2900);
    expect(sent(COMPLETE)).toHaveLength(2);
    await vi.advanceTimersByTimeAsync(100);
    await vi.waitFor(() => expect(sent(COMPLETE).length).toBeGreaterThan(2));
  });

  // The server completes the first task, but both the answer and the receipt are lost, so its
  // entry stays open. Pressed again, it queues behind the second task, and the recovery settles it
  // meanwhile. The store has to look again after the wait, or the finished task would be sent once
  // more.
  it("isn't sent if an earlier press turns out to have succeeded while it waits", async () => {
    const { server, store, first, second, hold, sent, effects } = await setUp("GOVERNED_MVR");
    const lost = [COMPLETE, RECEIPT].map((path) =>
      server.fault(path, { cut: "after", lasting: true }),
    );
    await expect(store.complete(first)).rejects.toThrow();
    for (const fault of lost) fault.end();
    server.requests.length = 0;
    const answer = hold(COMPLETE);
    const outcomes = [store.complete(second)];
    await answer.arrived();
    outcomes.push(store.complete(first));
    await store.recoverPendingCompletions();
    answer.release();
    expect((await Promise.all(outcomes))[1]).toBe("ignored");
    const { opportunityId } = first;
    expect(sent(COMPLETE)).not.toContainEqual(expect.objectContaining({ opportunityId }));
    expect(effects(first)).toEqual(["complete"]);
  });

  // The extra task moves the version a second time. The step made by the completion before is
  // expected, any other is not, so the press ends in a refresh and without effect.
  it("is refused if something else has changed as well", async () => {
    const { add, second, effects, release, outcomes } = await pressedTwice();
    add();
    release();
    expect(await Promise.all(outcomes)).toEqual(["completed", "refreshed"]);
    expect(effects(second)).toEqual([]);
  });

  // Disposal concerns the view, not the employee's decision: the waiting request still goes out
  // and its entry is settled. Both outcomes are "ignored" because that view no longer has anything
  // to show.
  it("is sent even if the employee has changed to the other view meanwhile", async () => {
    const { store, journal, second, effects, release, outcomes } = await pressedTwice();
    store.dispose();
    release();
    expect(await Promise.all(outcomes)).toEqual(["ignored", "ignored"]);
    expect([effects(second), await journal.pending()]).toEqual([["complete"], []]);
  });

  // The login is checked again after the wait. The second press is rejected before it has an
  // effect and leaves no entry that the next login could find.
  it("isn't sent for the next employee", async () => {
    const { journal, actor, second, effects, release, outcomes } = await pressedTwice();
    actor.isCurrent = false;
    release();
    await expect(outcomes[1]).rejects.toThrow("登录身份已变化，请刷新任务后重试");
    expect([effects(second), await journal.pending()]).toEqual([[], []]);
  });
});

describe("what the server says of a completion", () => {
  // Carries no `opportunityId`. `leftOpen` adds it, and the case that passes this object as it
  // stands shows that a result without it is not accepted.
  const result = { status: "COMPLETED", snapshotVersion: "20260305-99" };

  /** A completion whose outcome is open, and the receipt that would commit it. */
  async function leftOpen(mode: TaskMode) {
    const all = await setUp(mode);
    all.server.fault(COMPLETE, { envelope: { code: 1 } });
    await expect(all.store.complete(all.first)).rejects.toThrow(UNCONFIRMED);
    const [entry] = await all.journal.pending();
    const { opportunityId, snapshotVersion } = all.first;
    const receipt = {
      ...entry,
      status: "COMMITTED",
      requestSnapshotVersion: Number(String(snapshotVersion).slice(9)),
      result: { ...result, opportunityId },
    };
    const answerReceipt = (change: object) =>
      all.server.fault(RECEIPT, { envelope: { code: 0, data: { ...receipt, ...change } } });
    return { ...all, answerReceipt };
  }

  it.each([
    ["UNIFIED_V1", { status: "PENDING" }, "任务正在确认，请稍后刷新"],
    ["UNIFIED_V1", { requestHash: "0" }, UNCONFIRMED],
    ["UNIFIED_V1", { status: "NOT_FOUND", idempotencyKey: "other" }, UNCONFIRMED],
    ["GOVERNED_MVR", { status: "NOT_FOUND" }, UNCONFIRMED],
    ["GOVERNED_MVR", { requestSnapshotVersion: "1" }, UNCONFIRMED],
    ["GOVERNED_MVR", { result }, "任务完成结果尚未确认，请稍后刷新"],
  ] as const)("%s: %o settles nothing and sends nothing", async (mode, change, message) => {
    const { store, journal, first, sent, answerReceipt } = await leftOpen(mode);
    answerReceipt(change);
    await expect(store.complete(first)).rejects.toThrow(message);
    // One entry and one request are what `leftOpen` itself left behind. The second press asked for
    // the receipt, got no usable answer and therefore neither closed the entry nor repeated the
    // request.
    expect([(await journal.pending()).length, sent(COMPLETE).length]).toEqual([1, 1]);
  });

  // A conflict may come as an HTTP status or as a code inside an ordinary answer, and both must
  // lead to a refresh. The added task takes the first row after it, so the same task is found in
  // the second, now with the new version. The tracked results are false for the refused press and
  // true for the next.
  it.each([
    { status: 409, envelope: { code: "SNAPSHOT_VERSION_CONFLICT" } },
    { envelope: { code: 409 } },
  ])("after the conflict %o the next press sends the new version", async (conflict) => {
    const { server, store, journal, add, first, effects } = await setUp("GOVERNED_MVR");
    add();
    const refusing = server.fault(COMPLETE, { ...conflict, lasting: true });
    expect([await store.complete(first), await journal.pending()]).toEqual(["refreshed", []]);
    refusing.end();
    expect(await store.complete(store.dataSource[1] ?? {})).toBe("completed");
    expect(effects(first)).toEqual(["complete"]);
    expect(vi.mocked(trackResult).mock.calls.map((call) => call[2])).toEqual([false, true]);
  });

  // A conflict alone doesn't prove that no earlier copy of the request got through. While the
  // receipt can't be read, the entry stays for a later recovery, though the employee already sees
  // the fresh list.
  it("a conflict keeps its entry while the receipt can't be read", async () => {
    const { server, store, journal, add, first } = await setUp("GOVERNED_MVR");
    add();
    server.fault(RECEIPT, BUSY);
    expect(await store.complete(first)).toBe("refreshed");
    expect(await journal.pending()).toHaveLength(1);
  });

  it("a conflict with an earlier copy of the same request counts as completed", async () => {
    const { server, store, first, add, answerReceipt } = await leftOpen("GOVERNED_MVR");
    add();
    server.fault(RECEIPT, {});
    answerReceipt({});
    expect(await store.complete(first)).toBe("completed");
  });

  // The contract moves from version "2" to "3". The entry is closed and the outcome is
  // "refreshed", yet no list is requested, since this store serves the old contract.
  it("a rejection under a new contract passes that contract on", async () => {
    const { store, world, journal, first, onTaskContract, sent } = await setUp("UNIFIED_V1");
    changeContract(world, PHONES.first);
    expect([await store.complete(first), await journal.pending()]).toEqual(["refreshed", []]);
    expect(onTaskContract.mock.lastCall).toMatchObject([{ visibleVersion: "3" }]);
    expect(sent(LIST)).toEqual([]);
  });
});

describe("a completion without a journal", () => {
  // A legacy row stays in its place with a new status, where the other modes remove it. Its status
  // is what makes the second press "ignored", so the counts fall by one and not by two.
  it("ticks its legacy row and lowers the counts", async () => {
    const { store, first, effects } = await setUp("LEGACY_QNDA");
    expect([await store.complete(first), await store.complete(first)]).toEqual([
      "completed",
      "ignored",
    ]);
    expect([store.dataSource[0]?.status, store.totalCount, store.total]).toEqual([
      "completed",
      43,
      43,
    ]);
    expect(effects(first)).toEqual(["complete"]);
  });

  // After five completions the server has 39 pending tasks. Its second page would now begin with
  // the 21st of them, while the screen holds just 15, so five would be passed over. The 44 rows at
  // the end are the 5 ticked ones and all 39 others.
  it("skips no task, although the server's list moves up with each completion", async () => {
    const { store, listState } = await setUp("LEGACY_QNDA");
    for (const task of store.dataSource.slice(0, 5)) await store.complete(task);
    while (listState() === RefreshState.Idle) await store.loadMore();
    expect(store.dataSource).toHaveLength(44);
  });

  // The first request is carried out but its answer is lost, and the single effect shows that the
  // client didn't repeat it. The two later answers say nothing of success, so the row has to stay
  // pending on screen.
  it("is never retried by the client, nor confirmed by a login page or an error code", async () => {
    const { server, store, first, effects } = await setUp("LEGACY_QNDA");
    server.fault(COMPLETE, { cut: "after" });
    await expect(store.complete(first)).rejects.toThrow();
    expect(effects(first)).toEqual(["complete"]);
    server.fault(COMPLETE, { envelope: { code: 500, msg: "系统繁忙" } });
    await expect(store.complete(first)).rejects.toThrow("系统繁忙");
    vi.stubGlobal("fetch", async () => new Response("<html>请登录</html>"));
    await expect(store.complete(first)).rejects.toThrow("服务器返回异常");
    expect(store.dataSource[0]?.status).toBe("pending");
  });

  // Both choices clear the list while the completion is under way. Coming back to "all" looks like
  // no change when the answer arrives, but the rows are gone and must be loaded: 14 activations,
  // or a first page of 20.
  it.each([
    ["another type", ["activation"], 14],
    ["another type and back", ["activation", "all"], 20],
  ])("loads the legacy list that was chosen meanwhile: %s", async (_, types, rows) => {
    const { store, first, hold } = await setUp("LEGACY_QNDA");
    const answer = hold(COMPLETE);
    const outcome = store.complete(first);
    for (const type of types) store.setCurrentType(type);
    answer.release();
    expect(await outcome).toBe("completed");
    await vi.waitFor(() => expect(store.dataSource).toHaveLength(rows));
  });

  // Equal bodies mean an equal key, so the server can recognise the second press as the same
  // request. Success is also noted in the demo overlay.
  it("keeps its key in the demo until it has succeeded", async () => {
    const demo = { isDemo: true, completionJournal: undefined };
    const { server, store, first, sent } = await setUp("GOVERNED_MVR", demo);
    server.fault(COMPLETE, BUSY);
    await expect(store.complete(first)).rejects.toThrow("系统繁忙");
    expect(await store.complete(first)).toBe("completed");
    expect(sent(COMPLETE)[1]).toEqual(sent(COMPLETE)[0]);
    expect(DemoOverlayStore.isTaskCompleted(first.opportunityId)).toBe(true);
  });

  // A key belongs to one request, and after a conflict the next press names another version. The
  // key must be dropped before the reload, whose failure would otherwise keep it; two created keys
  // show that it was.
  it("drops a conflicting key in the demo, even if the reload then fails", async () => {
    const createIdempotencyKey = vi.fn(() => crypto.randomUUID());
    const { server, store, first, add } = await setUp("GOVERNED_MVR", {
      isDemo: true,
      createIdempotencyKey,
    });
    add();
    server.fault(LIST, BUSY);
    await expect(store.complete(first)).rejects.toThrow("系统繁忙");
    await store.complete(first);
    expect(createIdempotencyKey).toHaveBeenCalledTimes(2);
  });
});

// Each case spoils one field of a task that is otherwise valid. The empty request list shows that
// these checks come before any traffic, so a refused press leaves nothing open on the server.
it.each([
  ["GOVERNED_MVR", { generationMode: "RULE" }, "消费回访请根据实际联系生成记录"],
  ["GOVERNED_MVR", { opportunityId: 0 }, "任务版本已失效，请刷新后重试"],
  ["GOVERNED_MVR", { snapshotVersion: "7" }, "任务处理记录暂不可用，请稍后重试"],
  ["UNIFIED_V1", { visibleVersion: "" }, "任务信息已变化，请刷新重试"],
  ["LEGACY_QNDA", { id: "7" }, "任务身份无效，请刷新后重试"],
] as const)("%s sends nothing for a task with %o", async (mode, change, message) => {
  const { server, store, first } = await setUp(mode);
  await expect(store.complete({ ...first, ...change })).rejects.toThrow(message);
  expect(server.requests).toEqual([]);
});
