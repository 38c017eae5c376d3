/*
 * Checks how groups are read and totalled, how a tab is found, and which filter a pressed cell
 * leads to. The server's answer is stubbed, so the real reading code runs.
 */
import { expect, test } from "vitest";
import { answerCalls } from "@/testing/answerCalls";
import { fetchGroups, groupColumns, groupPress } from "./groupRows";
import { asGroupTab, tabItems } from "./groupTabs";

const [tab] = tabItems;
const period = { startDate: "2026-05-01", endDate: "2026-05-31" };

test("close rates round halves up, and are the number 0 without opportunities", async () => {
  // 23 of 40 is 57.5%, which sits exactly on the rounding edge. The empty second row must be read
  // as zeros and must not disturb the totals.
  answerCalls({ code: 0, data: { rows: [{ totalNum: 40, formalNum: 23, potentialNum: 17 }, {}] } });
  const rows = await fetchGroups(tab, period);
  const totals = (of: typeof rows) => groupColumns(tab, of, true).map(({ value }) => value);
  expect(rows.map((row) => row.formalRate)).toEqual(["58%", 0]);
  expect(totals(rows)).toEqual([undefined, 40, 17, 23, "58%"]);
  expect(totals([])).toEqual([undefined, 0, 0, 0, 0]);
});

test("a tab is found by its record, or by its type as a number or string", () => {
  // There are seven group types, so 8 matches none, and an empty record has no type at all.
  const titles = [{ groupType: 1 }, 3, "3", 8, {}].map((given) => asGroupTab(given)?.title);
  expect(titles).toEqual(["行业", "市场", "市场", undefined, undefined]);
});

// The last case has no flag of its own and so covers the fallback.
test.each([
  ["totalNum", ""],
  ["formalNum", 3],
  ["potentialNum", 1],
])("a group's %s names its opportunities", (key, flag) => {
  expect(groupPress({ groupId: 4 }, key, tab, period)[1]).toMatchObject({
    tabState: "",
    filterData: { flag, intentionSysType: 4, createdDateEnd: period.endDate },
  });
});
