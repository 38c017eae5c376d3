/*
 * Tests the percentages of tasks and the loading of ManagerStore against a local server whose
 * answers can be replaced or held back. The two store tests cover overlapping loads and a failed
 * task request after a good one.
 */
import { expect, it } from "vitest";
import { toast } from "@/core/look/toast";
import { startLocalApp } from "@/testing/localApp";
import { ManagerStore } from "./ManagerStore";
import { isDone, percentDone, progressOf } from "./taskCards";

const TASKS = "tq-brivo-task-getDeptTaskStat";
const answering = (rows: unknown[]) => ({ envelope: { code: 0, msg: "", data: { rows } } });

// 2 of 3 is 66 because the percentage is rounded down, and 0 of 0 counts as done although it shows
// 0%.
it.each([
  [29, 100, 29, false],
  [2, 3, 66, false],
  [4, 4, 100, true],
  [0, 0, 0, true],
])("%i of %i are %i%", (finishItemNum, itemNum, percent, done) => {
  const progress = { finishItemNum, itemNum };
  expect([percentDone(progress), isDone(progress)]).toEqual([percent, done]);
});

it("groups the newest answer's rules by their type, in order", async () => {
  const server = await startLocalApp();
  const store = new ManagerStore();
  const slow = server.fault(TASKS, { ...answering([{ taskType: "旧任务" }]), hold: true });
  const earlier = store.load();
  // The first request must have reached the server before the fault is replaced, or it would
  // receive the new answer too.
  await expect.poll(() => slow.hits).toBe(1);
  server.fault(
    TASKS,
    answering([
      { taskType: "日任务", finishItemNum: 3, itemNum: 4 },
      { taskType: "周任务" },
      null,
      { taskType: "日任务", finishItemNum: "1", itemNum: "6" },
    ]),
  );
  await store.load();
  // The older answer arrives after the newer one is in place, and its 旧任务 must not show up.
  slow.release();
  await earlier;
  // 日任务 adds up to 3 + 1 = 4 of 4 + 6 = 10 although one row has text for numbers. The null row is
  // gone, and absent counts are 0.
  expect(
    store.taskGroups?.map(({ title, rows }) => [title, rows.length, progressOf(rows)]),
  ).toEqual([
    ["日任务", 2, { finishItemNum: 4, itemNum: 10 }],
    ["周任务", 1, { finishItemNum: 0, itemNum: 0 }],
  ]);
});

it("failed task figures end the load and leave what is shown", async () => {
  const server = await startLocalApp();
  const store = new ManagerStore();
  await store.load();
  const { taskGroups, staffNum } = store;
  expect(staffNum).toBeGreaterThan(0);
  // Emptied so that the final count of 1 shows that no staff request follows failed tasks.
  server.requests.length = 0;
  server.fault(TASKS, { envelope: { code: -5, msg: "服务繁忙" } });
  await store.load();
  expect(store).toMatchObject({ taskGroups, staffNum, refreshing: false });
  expect([toast.current?.text, server.requests.length]).toEqual(["服务繁忙", 1]);
});
