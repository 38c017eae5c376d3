/*
 * Checks how an answer of the task list becomes a page, in each of the three presentation modes.
 * `read` lays a change over one good answer and one default reader, so each case shows just what
 * differs from them. An inconsistent snapshot has to become the error state, whereas a mixed
 * answer, which also lists rule tasks, has to throw. The remaining cases follow the totals and
 * counts when tasks were completed here or in the demo but the server still lists them.
 */
import { describe, expect, it } from "vitest";
import { logLines } from "@/testing/logLines";
import { type Reader, readTaskPage, taskKey } from "./listAnswers";
import { parseTodaySnapshotMeta, systemErrorMeta } from "./snapshotMeta";

const today = "2026-03-05";
/**
 * Carries the key fields of all three modes, so the same row serves each of them.
 */
const task = {
  id: 1,
  opportunityId: 1,
  taskRef: "t1",
  origin: "GOVERNED",
  visibleVersion: "4",
  taskType: "repurchase",
  subType: "大客复购",
  category: "REPURCHASE",
  snapshotVersion: "20260305-2",
};
/**
 * The total of 30 is far above the single row sent: this is one page of a longer list, and
 * corrections must lower the total without counting rows.
 */
const answer = {
  businessDate: today,
  snapshotState: "READY_NONEMPTY",
  snapshotVersion: "20260305-2",
  list: [task],
  total: 30,
  countByType: [{ taskType: "repurchase", cnt: 30 }],
  subTypeCounts: [{ taskType: "repurchase", subType: "大客复购", cnt: 3 }],
  taskLoadProof: { token: "proof" },
};
const stage = {
  planTaskRef: "p1",
  expectedRevision: "0",
  opportunityVersion: "1",
  title: "首次关怀",
  requirements: [],
  materialRequirements: [],
};
/**
 * Its `planTaskRef` has to equal that of the first stage; the cases below break this link.
 */
const visit = {
  generationMode: "RULE",
  planTaskRef: "p1",
  purchaseFollowup: { groupRef: "g", nodes: [stage], materials: [] },
};
const mixed = {
  mixedSources: true,
  modelState: "READY_NONEMPTY",
  ruleState: "READY_NONEMPTY",
  list: [visit, task],
};

/**
 * The merge is shallow: a changed `list` replaces the whole list.
 */
const read = (change: object, reader: Partial<Reader> = {}) =>
  readTaskPage(
    { ...answer, ...change },
    {
      mode: "GOVERNED_MVR",
      today,
      visibleVersion: "4",
      completedLegacyIds: new Set(),
      demoCompleted: undefined,
      ...reader,
    },
  );

describe("a snapshot's page", () => {
  const empty = { list: [], snapshotState: "READY_EMPTY" };
  const computing = { list: [], snapshotState: "COMPUTING" };

  // The first row stays good, so these cases fail only if the rows after it are checked too.
  const withRow = (change: object) => ({ list: [task, { ...task, ...change }] });

  it.each<[string, object, place: string, Reader["mode"]?]>([
    ["of yesterday", { businessDate: "2026-03-04" }, "businessDate"],
    ["in an unknown state", { snapshotState: "READY" }, "snapshotState"],
    ["without a version", { snapshotVersion: " " }, "snapshotVersion"],
    ["empty without a reason", empty, "reasonCode"],
    ["empty with tasks", { ...empty, reasonCode: "NO_ELIGIBLE", list: [task] }, "snapshotState"],
    ["computing with a reason", { ...computing, reasonCode: "NO_ELIGIBLE" }, "reasonCode"],
    ["ready in transition", { transitionCode: "BINDING_REFRESH" }, "transitionCode"],
    ["with one unknown category", withRow({ category: "OTHER" }), "list[].category"],
    ["with a row without a version", withRow({ snapshotVersion: "" }), "list[].snapshotVersion"],
    ["with a row that isn't an object", { list: [task, null] }, "list[].category"],
    ["with an id as text", withRow({ opportunityId: "1" }), "list[].opportunityId"],
    [
      "with a row of another contract",
      withRow({ visibleVersion: "3" }),
      "list[].visibleVersion",
      "UNIFIED_V1",
    ],
    ["with a row without origin", withRow({ origin: null }), "list[].origin", "UNIFIED_V1"],
  ])("%s is the error state, and the log says why", (_, change, place, mode = "GOVERNED_MVR") => {
    logLines();
    const page = read(change, { mode });
    // Exactly one line, since the checks stop at the first thing they refuse.
    expect(logLines()).toEqual([`answer refused at "${place}"`]);
    expect(page).toEqual({
      snapshot: systemErrorMeta(today),
      businessDate: today,
      rows: [],
      total: 0,
      typeCounts: [],
      subTypeCounts: [],
    });
  });

  it("names its own day in UNIFIED_V1", () => {
    // This mode takes the day from the answer, so a day other than the reader's is accepted; in
    // GOVERNED_MVR the same difference is an error.
    const page = read({ businessDate: "2026-03-06" }, { mode: "UNIFIED_V1" });
    expect(page).toMatchObject({ businessDate: "2026-03-06", rows: [task], total: 30 });
  });

  it("has no counts while it is being computed", () => {
    // The answer still says 30, but a total is taken over only from a snapshot that has tasks.
    const page = read({ ...computing, transitionCode: "BINDING_REFRESH" });
    expect(page).toMatchObject({ snapshot: { transitionCode: "BINDING_REFRESH" }, total: 0 });
    expect(page.typeCounts).toEqual([]);
  });

  it("keeps a filter's count only if it isn't above the day's", () => {
    // With 5 done in the day, a filter's 5 is kept and its 7 is dropped. The 7 costs only that
    // field, not the whole answer.
    const done = { ...answer, ...empty, reasonCode: "COMPLETED_TODAY", completedTodayCount: 5 };
    const metaOf = (completedInFilterCount: number) =>
      parseTodaySnapshotMeta({ ...done, completedInFilterCount }, today).meta;
    expect(metaOf(5)).toMatchObject({ completedTodayCount: 5, completedInFilterCount: 5 });
    expect(metaOf(7)).not.toHaveProperty("completedInFilterCount");
  });

  it("leaves out what the demo has completed", () => {
    // The total falls from 30 to 29 although no row is left, as the others stand on further pages.
    // The state turns empty because this page has lost its only row.
    expect(read({}, { demoCompleted: new Map([[1, task]]) })).toMatchObject({
      rows: [],
      total: 29,
      snapshot: { snapshotState: "READY_EMPTY", reasonCode: "COMPLETED_TODAY" },
    });
  });
});

it.each<[string, Reader["mode"], object]>([
  ["a snapshot's page", "GOVERNED_MVR", {}],
  ["a legacy page", "LEGACY_QNDA", {}],
  ["a page with rule tasks", "GOVERNED_MVR", mixed],
])(
  "%s counts nothing that was completed in the demo, on whatever page it stood",
  (_, mode, change) => {
    // Same type but another sub-type: the type's count loses both tasks, 30 - 2 = 28, and the
    // sub-type's only one, 3 - 1 = 2.
    const elsewhere = { taskType: "repurchase", subType: "新客复购" };
    const demoCompleted = new Map([
      [1, task],
      [99, elsewhere],
    ]);
    // Task 1 is also in `completedLegacyIds`, which shows that it isn't subtracted a second time.
    const page = read(change, { mode, demoCompleted, completedLegacyIds: new Set([1]) });
    expect(page).toMatchObject({ typeCounts: [{ cnt: 28 }], subTypeCounts: [{ cnt: 2 }] });
  },
);

it.each([{}, mixed])("a legacy page that lags behind a completion is corrected", (change) => {
  const reader = { mode: "LEGACY_QNDA", completedLegacyIds: new Set([1]) } as const;
  const page = read(change, reader);
  expect(page).toMatchObject({ total: 29, typeCounts: [{ cnt: 29 }] });
  // The last row, because the mixed list begins with the rule task, which an id never marks as
  // completed.
  expect(page.rows.at(-1)?.status).toBe("completed");
  // Once the server itself calls the task completed, its total of 30 already allows for that, and
  // nothing more is subtracted.
  expect(read({ ...change, list: [{ ...task, status: "completed" }] }, reader).total).toBe(30);
});

describe("a page with rule tasks", () => {
  it("tells them apart by their first stage", () => {
    const { rows, modelState } = read(mixed);
    // The prefix keeps a stage's reference from colliding with an ordinary task's id.
    expect(rows.map((row) => taskKey(row, "GOVERNED_MVR"))).toEqual(["rule:p1", "1"]);
    expect(modelState).toBe("READY_NONEMPTY");
  });

  // Each change breaks one rule: a total of 1 is below the two rows sent, for example, and a model
  // state of COMPUTING contradicts the ordinary row in the list.
  it.each<[string, object, Reader["mode"]?]>([
    ["任务来源状态暂不可用", { total: 1 }],
    ["任务来源状态暂不可用", { countByType: [{ cnt: -1 }] }],
    ["任务来源状态暂不可用", { ruleState: "COMPUTING" }],
    ["任务日期已变化", { businessDate: "2026-03-04" }],
    ["任务日期已变化", { businessDate: undefined }, "UNIFIED_V1"],
    ["消费回访节点待核实", { list: [{ ...visit, planTaskRef: "p2" }] }],
    ["消费回访节点待核实", { list: [{ ...visit, purchaseFollowup: {} }] }],
    ["普通任务来源状态待核实", { modelState: "COMPUTING" }],
    ["普通任务身份待核实", { list: [{ ...task, id: "1" }] }, "LEGACY_QNDA"],
    ["普通任务来源版本待核实", { list: [{ ...task, snapshotVersion: "" }] }],
  ])("is refused whole: %s", (message, change, mode = "GOVERNED_MVR") => {
    expect(() => read({ ...mixed, ...change }, { mode })).toThrow(`${message}，请刷新`);
  });
});
