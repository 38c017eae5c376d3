/*
 * Runs TaskProgressStore against a local server on which a single path can be made to fail or to
 * hold its answer. opened() gives a store that shows yesterday's tasks and has its state cards;
 * the tests then change the card, day or filter and check rows, table state, toasts and the
 * requests sent. Much of it concerns timing: answers that come late, repeated presses, and a
 * screen left in the middle of a load.
 */
import { afterEach, expect, test, vi } from "vitest";
import { DateChooseMode, periodAt } from "@/component/calendar/period";
import { RefreshState } from "@/core/list/refreshState";
import { toast } from "@/core/look/toast";
import { startLocalApp } from "@/testing/localApp";
import type { Fields } from "../../../../../server/call";
import { crmTasksOf } from "../../../../../server/world/staff/crmTasks";
import { TaskProgressStore } from "./TaskProgressStore";

/**
 * Rule cards and their rows come from CARDS and TASKS, state cards and theirs from STATES and
 * CLUES. A test that covers both kinds of card has to fault both row paths.
 */
const CARDS = "tq-brivo-task-getDeptTaskStat";
const TASKS = "tq-brivo-task-getDeptStaffTaskStat";
const STATES = "tq-brivo-stat-customerStateList";
const CLUES = "tq-brivo-stat-followGroupSimpleStat";
const BUSY = { envelope: { code: -5, msg: "服务繁忙" } };

const dayAt = (offset: number) => ({
  ...periodAt(DateChooseMode.day, offset),
  mode: DateChooseMode.day,
  offset,
  page: 0,
});

async function opened() {
  const server = await startLocalApp();
  // Without this the day asked for could be one without tasks, depending on when the tests run.
  crmTasksOf(server.world).restDays = [];
  const store = new TaskProgressStore(6);
  await store.chooseDay(dayAt(-1));
  // chooseDay may resolve before the state cards have come, so they are awaited on their own.
  await vi.waitFor(() => expect(store.originStatusCardList).not.toEqual([]));
  const asked = (path: string) =>
    server.requests.filter((one) => one.path === path).map((one) => (one.body as Fields).jsonParam);
  return { server, store, asked };
}

// The toast is shared by all tests here and outlives a store; left in place, it would break those
// that expect none.
afterEach(() => {
  vi.useRealTimers();
  toast.show("");
});

test.each([
  ["card", 6, (store: TaskProgressStore) => store.chooseCard(11)],
  ["day", 6, (store: TaskProgressStore) => store.chooseDay(dayAt(-2))],
  ["filter", "status_1", (store: TaskProgressStore) => store.confirmFilter({ contactFlag: 0 }, {})],
])(
  "another %s has none of the old rows, while it loads or when it fails",
  async (_what, card, change) => {
    const { server, store } = await opened();
    // Clues of any day: on the first of a month there may be none of this month.
    store.setFilterData({ contactFlag: 1 });
    await store.chooseCard(card);
    expect(store.depStaffTaskList).not.toEqual([]);
    for (const path of [TASKS, CLUES]) server.fault(path, BUSY);
    const changing = change(store);
    // Checked before the change is awaited: the old rows must go at once, not when the answer
    // comes.
    expect([store.depStaffTaskList, store.tableState]).toEqual([[], RefreshState.Waiting]);
    await changing;
    expect([store.depStaffTaskList, store.tableState]).toEqual([[], RefreshState.Failure]);
    expect(toast.current?.text).toBe("服务繁忙");
  },
);

test("a failed refresh keeps the rows and the cards", async () => {
  const { server, store } = await opened();
  const before = [store.depStaffTaskList, store.depTaskStatList];
  for (const path of [CARDS, TASKS]) server.fault(path, BUSY);
  await store.fetchTaskData();
  // A refresh asks for the same card and day again, so the old rows still belong there, unlike
  // after a change.
  expect([store.depStaffTaskList, store.depTaskStatList]).toEqual(before);
});

test("rows still loading appear neither under a state card nor under another day", async () => {
  const { server, store } = await opened();
  const tasks = server.fault(TASKS, { hold: true });
  const late = store.chooseCard(11);
  await vi.waitFor(() => expect(tasks.hits).toBe(1));
  await store.chooseCard("status_1");
  tasks.release();
  await late;
  // Only task rows have a taskId, so one found under the state card would come from the late
  // answer for card 11.
  expect(store.depStaffTaskList.filter((row) => row.taskId)).toEqual([]);

  const cards = server.fault(CARDS, { hold: true });
  const oldDay = store.chooseCard(6);
  // Starts while card 6 still waits for the held cards. The older load must then end without
  // showing rows, and the date inside the taskId tells which day the final rows belong to.
  const newDay = store.chooseDay(dayAt(-2));
  await oldDay;
  expect(store.depStaffTaskList).toEqual([]);
  cards.release();
  await newDay;
  expect(store.depStaffTaskList[0]?.taskId).toContain(dayAt(-2).startDate);
});

test("a filter replaces the old one and reloads the state cards, which fail silently", async () => {
  const { server, store, asked } = await opened();
  await store.chooseCard("status_2");
  const cards = store.depTaskStatList;
  server.fault(STATES, BUSY);
  const createdDate = { start: "2020-01-01", end: "" };
  await store.confirmFilter({ contactFlag: 0, createdDate, followDate: undefined }, {});
  // createdDate is split into two fields, and its empty end is sent as it is. The followOrder that
  // a new store starts with is gone, since the filter is replaced and not merged. For the rows,
  // status_2 becomes the groupId "2".
  const sent = { contactFlag: 0, createdDateBegin: "2020-01-01", createdDateEnd: "" };
  expect(asked(STATES).at(-1)).toEqual(sent);
  expect(asked(CLUES).at(-1)).toEqual({ ...sent, groupId: "2" });
  expect([store.depTaskStatList, toast.current]).toEqual([cards, null]);
});

test("the filter starts on the month in which the store is made", () => {
  // This is 10 February, as months count from 0, in a year whose February ends on the 28th.
  vi.useFakeTimers({ now: new Date(2031, 1, 10) });
  const store = new TaskProgressStore();
  expect(store.filterData).toEqual({
    contactFlag: 1,
    followOrder: 1,
    createdDateBegin: "2031-02-01",
    createdDateEnd: "2031-02-28",
  });
  expect(store.defaultCatchFilterData.createdDate.start).toBe("2031-02-01");
});

test("a row is urged once at a time, and another row meanwhile", async () => {
  const { server, store } = await opened();
  // Takes the ids of rows with an editText only, the ones that can be urged.
  const [one = "", other = ""] = store.depStaffTaskList.flatMap((row) =>
    row.editText ? [row.taskId] : [],
  );
  // The second call for the same row comes while the first is still running and is dropped, so
  // three calls leave two urges. map receives taskUrge without its store, so the method has to be
  // bound.
  await Promise.all([one, one, other].map(store.taskUrge));
  expect(crmTasksOf(server.world).urges.map(({ taskId }) => taskId)).toEqual([one, other]);
  expect(toast.current).toEqual({ kind: "success", text: "已催办" });
});

test("leaving the screen ends its toast and sends no further requests", async () => {
  const { store, asked } = await opened();
  const refresh = store.fetchTaskData();
  expect(toast.current?.kind).toBe("loading");
  store.dispose();
  expect(toast.current).toBeNull();
  await refresh;
  // The one request is from opened(). The refresh waits for the cards before it asks for rows, and
  // dispose() comes in between.
  expect(asked(TASKS)).toHaveLength(1);
});
