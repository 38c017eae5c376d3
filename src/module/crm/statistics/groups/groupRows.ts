/*
 * Loads opportunities grouped by the attribute of a tab and prepares them for a table. fetchGroups
 * adds a close rate to each row, and groupColumns turns the rows into headers with totals.
 * groupPress goes the other way, from a cell back to a filter for the opportunity list. All of
 * them depend on the tab, whose group type goes to the server and whose key names the filter
 * field.
 */
import type { Period } from "@/component/calendar/period";
import type { Columns } from "@/component/table/types";
import { BusinessFlagEnum, panelEnum } from "@/core/enums/crm";
import type { RouteTarget } from "@/core/navigation/routeTable";
import { closeRate, totalOf } from "@/core/numbers/figure";
import { asId, asNumberOrZero, asPage, asText } from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";
import { potentialUserGroupStat } from "@/session/api/gateway";
import { withData } from "@/session/api/request";
import { ownStaffId } from "@/session/ownStaffId";
import { createdIn } from "../period/dateOptions";
import type { GroupTab } from "./groupTabs";

/**
 * A missing count becomes 0, so the sums and rates below always have numbers to work with.
 */
const readGroups = asPage({
  groupId: asId,
  groupName: asText,
  totalNum: asNumberOrZero,
  potentialNum: asNumberOrZero,
  formalNum: asNumberOrZero,
});

/**
 * Asks only for the user's own staff id. A refusal throws in dataOf, so it can't pass for an empty
 * list.
 */
export async function fetchGroups({ groupType }: GroupTab, period: Period) {
  const filter = { ...createdIn(period), groupType, staffId: ownStaffId() };
  const { rows } = await potentialUserGroupStat(filter).then(withData(readGroups)).then(dataOf);
  return rows.map((row) => ({ ...row, formalRate: closeRate(row.formalNum, row.totalNum) }));
}

export type GroupRow = Awaited<ReturnType<typeof fetchGroups>>[number];

/** The totals cover every row, however few are shown. */
export function groupColumns(tab: GroupTab, rows: readonly GroupRow[], sort: boolean): Columns {
  const sum = (field: keyof GroupRow) => totalOf(rows, field);
  // Taken from the sums, not averaged over the rows: groups with 1 of 1 and 0 of 9 closed give 1
  // of 10, so 10%, where an average would say 50%.
  const rate = closeRate(sum("formalNum"), sum("totalNum"));
  return [
    { label: tab.title, key: "groupName" },
    { label: "总数", key: "totalNum", value: sum("totalNum"), sort, defaultSort: true },
    { label: "未成交", key: "potentialNum", value: sum("potentialNum"), sort },
    { label: "成交", key: "formalNum", value: sum("formalNum"), sort },
    { label: "成交率", key: "formalRate", value: rate, sort, sortDataType: "percent" },
  ];
}

/**
 * Any other key, such as potentialNum, falls back to the normal flag in groupPress.
 */
const FLAGS: Partial<Record<string, BusinessFlagEnum>> = {
  totalNum: BusinessFlagEnum.all,
  formalNum: BusinessFlagEnum.success,
};

/** The opportunities behind a cell. No cell offers this while the app lacks that list. */
export function groupPress(
  { groupId }: Pick<GroupRow, "groupId">,
  key: string,
  tab: GroupTab,
  period: Period,
): RouteTarget {
  const flag = FLAGS[key] ?? BusinessFlagEnum.normal;
  // The id goes under the tab's own field: group 4 on the first tab becomes intentionSysType: 4.
  const filterData = { flag, ...createdIn(period), [tab.key]: groupId };
  return ["BusinessListScreen", { tabState: panelEnum.all, filterData }];
}
