/*
 * Checks the pure functions behind the performance screens: reading rows, building columns and
 * charts, finding changes and reading periods. One raw answer feeds both the department and the
 * staff readers, so its odd values run through most of the figures expected below.
 */
import { expect, test } from "vitest";
import { departmentHeadersV2, staffHeadersV2 } from "../statistics/coreIndex/performanceColumns";
import { DateType, getDateRange } from "../statistics/period/dateRange";
import { changesBy } from "./comparison";
import { departmentChart } from "./departments/departmentChart";
import { departmentColumns, ETableType } from "./departments/departmentColumns";
import { readDepartmentRows } from "./departments/departmentRows";
import { isWithinYear, readPeriod } from "./period";
import { readTrend } from "./personal/trend";
import { staffColumns } from "./staff/staffColumns";
import { readStaffRows } from "./staff/staffRows";

const { TARGET, COMPARE } = ETableType;
/**
 * Made without an answer: the compare mode must add its cell extras even when no changes are
 * known.
 */
const changes = changesBy("depId", undefined);
/**
 * Mixes numbers, a numeric string, null, a slash, absent fields and a null row.
 */
const answer = {
  rows: [
    {
      depName: "甲",
      target: 300,
      proPerformance: 100.04,
      performance: "50",
      proCompleteRate: 0.85665,
      completeRate: 0,
    },
    { target: 0, proPerformance: 150_000, payPerformance: null, payCompleteRate: "/" },
    null,
  ],
};
const rows = readDepartmentRows(answer);

test("a department's row has its rates as percentages, and a slash for no target", () => {
  // Two expected entries also prove that the null row is dropped, as the lengths must match. The
  // rate 0.85665 becomes "85.67%", while a rate of 0 stays a number.
  expect(rows).toMatchObject([
    { targetFormat: 300, proCompleteRate: "85.67%", completeRate: 0 },
    { targetFormat: "/", payCompleteRate: "/" },
  ]);
});

test.each([
  [DateType.ThisMonth, TARGET, "(目标)", "targetFormat", "proCompleteRate", 150_100],
  [DateType.Custom, TARGET, "(目标)", undefined, undefined, 150_100],
  [DateType.ThisYear, COMPARE, "(同比)", undefined, undefined, undefined],
  [DateType.Yesterday, COMPARE, "(同比)", undefined, undefined, undefined],
])("the departments' columns for %s in mode %i", (type, mode, subTitle, target, rate, total) => {
  // A snapshot of the shared headers, compared again at the end: building columns must not write
  // into them.
  const shared = JSON.stringify(departmentHeadersV2);
  const [name, amount] = departmentColumns({ rows, changes }, getDateRange(type), mode);
  expect([name?.subTitle, name?.subValueKey]).toEqual([subTitle, target]);
  // The total is 100.04 + 150,000, rounded to 150,100. In compare mode the column has no total.
  expect([amount?.subValueKey, amount?.sortField, amount?.value]).toEqual([rate, rate, total]);
  expect(amount?.renderCellExtra !== undefined).toBe(mode === COMPARE);
  expect(JSON.stringify(departmentHeadersV2)).toBe(shared);
});

test("the staff's columns follow the period, and a rate's total is computed from the sums", () => {
  const totals = (type: DateType, staff = readStaffRows(answer)) =>
    Object.fromEntries(
      staffColumns({ rows: staff, changes }, getDateRange(type)).map(({ label, value }) => [
        label,
        value,
      ]),
    );
  // The rate comes from the summed columns, 50 / 300 = 16.67%, not from the rows' own rates.
  expect(totals(DateType.ThisYear)).toMatchObject({
    人员: 2,
    年度目标: 300,
    回款业绩: 50,
    回款完成率: "16.67%",
  });
  // Only the second row is left. Its target is 0, so there is nothing to divide by and the rate is
  // a slash.
  expect(totals(DateType.ThisMonth, readStaffRows(answer).slice(1))).toMatchObject({
    目标: 0,
    发生完成率: "/",
  });
  // A single day has neither target nor rate columns.
  expect(Object.keys(totals(DateType.Today)).join()).toBe(
    "序号,人员,发生业绩,回款业绩,竞赛业绩,批发新客,零售新客",
  );
  expect(staffHeadersV2.some((column) => "value" in column)).toBe(false);
});

test("a change is found by its id as a number or a string, and never for a row without one", () => {
  // The entry without an id stands for the whole, so looking up undefined must not return it.
  const found = changesBy("staffId", {
    rows: [{ staffId: 7, performance: "-3%" }, { performance: "12%" }],
  });
  expect([found.of("7")?.performance, found.of(undefined), found.whole?.performance]).toEqual([
    "-3%",
    undefined,
    "12%",
  ]);
});

test("the chart has a target line for a month but not for a day, and shows about four departments", () => {
  const month = departmentChart(rows, getDateRange());
  // Figures are divided by 10,000: 150,000 gives "15.0" and 100.04 gives "0.0", while a zero or
  // missing amount gives a plain "0".
  expect(month.series.map(({ name, data }) => [name, ...data])).toEqual([
    ["发生业绩", "0.0", "15.0"],
    ["回款业绩", "0.0", "0"],
    ["竞赛业绩", "0", "0"],
    ["目标", "0.0", "0"],
  ]);
  expect([month.xAxis.data, month.legend.data[0]?.name]).toEqual([["甲", ""], "目标"]);
  // Eight departments start with 50 % of the axis in view, which is four; the month's two fit
  // whole.
  const day = departmentChart([...rows, ...rows, ...rows, ...rows], getDateRange(DateType.Today));
  expect([day.series.length, day.dataZoom[0]?.end, month.dataZoom[0]?.end]).toEqual([3, 50, 100]);
});

test("the trend is in ten thousands", () => {
  expect(readTrend({ rows: [{ month: 12, target: 150_000, performance: 0 }, {}] })).toEqual({
    xData: ["12月", ""],
    targetData: ["15.0", "0"],
    performanceData: ["0", "0"],
  });
});

// 2024 is a leap year, so 1 January 2025 is exactly 366 days after the start.
test("a range may end 366 days after its start, and an invalid one becomes this month", () => {
  expect([
    isWithinYear("2024-01-01", "2025-01-01"),
    isWithinYear("2024-01-01", "2025-01-02"),
  ]).toEqual([true, false]);
  for (const given of ["本月", getDateRange(DateType.Custom)]) {
    // The fallback carries no type; PeriodBar then marks this month by its own default.
    const { label: _, type: __, ...thisMonth } = getDateRange();
    expect(readPeriod(given)).toEqual(thisMonth);
  }
});

test("a route's named period is computed for today; one given by dates keeps them", () => {
  const days = { receivePaymentTimeBegin: "2024-01-01", receivePaymentTimeEnd: "2024-01-31" };
  const { label: _, ...lastMonth } = getDateRange(DateType.LastMonth);
  // The name wins over the January dates given with it.
  expect(readPeriod({ ...days, type: "lastMonth" })).toEqual(lastMonth);
  for (const given of [days, { ...days, type: "custom" }]) expect(readPeriod(given)).toEqual(given);
});
