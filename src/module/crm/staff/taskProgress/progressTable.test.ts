/*
 * Checks which cells of a task row can be pressed, which columns and totals a rule gets, and when
 * a card's figures break into two lines.
 */
import { expect, test } from "vitest";
import { cardFigures, taskColumns, taskRow } from "./progressTable";

/**
 * Leaves 10 - 4 = 6 unfinished.
 */
const task = { taskId: 7, staffName: "陈志强", itemNum: 10, finishItemNum: 4, taskStatus: false };

test.each([
  [2, task, ["waitFinishItemNum", "finishItemNum", "progress", "edit"]],
  [1, task, ["waitFinishItemNum", "finishItemNum", "edit"]],
  [11, { ...task, finishItemNum: 0 }, ["waitFinishItemNum", "edit"]],
  [11, { ...task, finishItemNum: 10, taskStatus: true }, ["finishItemNum", "progress"]],
])("under rule %i the cells of %j that can be pressed", (rule, given, keys) => {
  expect(taskRow(given, rule).enablePressKeys).toEqual(keys);
});

// Both rows come from the same task, so totals double: 20, 12 and 8. The first row has finished;
// the nameless urge column goes only when the second has too.
test.each([
  [2, false, ["业务员 2", "进度 ", " "]],
  [6, false, ["业务员 2", "总客户 20", "未跟进 12", "已跟进 8", " "]],
  [1, true, ["业务员 2", "总商机 20", "未完成 12", "已完成 8"]],
])("the columns of rule %i when all have finished: %s", (rule, taskStatus, headers) => {
  const rows = [true, taskStatus].map((status) => taskRow({ ...task, taskStatus: status }, rule));
  const columns = taskColumns(rows, rule);
  expect(columns.map(({ label, value }) => `${label} ${value ?? ""}`)).toEqual(headers);
});

// "1234567" has seven digits, "12344567" eight.
test("figures of more than seven digits take two lines", () => {
  const card = { taskRuleId: 1, taskName: "", itemNum: 4567 };
  expect(cardFigures({ ...card, finishItemNum: 123 })).toBe("123/4567");
  expect(cardFigures({ ...card, finishItemNum: 1234 })).toBe("1234\n/4567");
});
