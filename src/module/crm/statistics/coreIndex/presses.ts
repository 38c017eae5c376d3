/*
 * Translates a pressed cell into a route name and its params, without navigating. A press function
 * looks at the column key to choose the screen, and at the row's type to choose between department
 * and staff fields. The same unit and period are written anew for each list, for example as depId,
 * belongDepId or followUserId, so a filter built for one list doesn't fit another.
 */
import { BusinessFlagEnum, FollowPanelEnum, panelEnum } from "@/core/enums/crm";
import type { RouteTarget } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";
import { ECoreIndexType, ETableDimensionType, EUnReachType } from "../enums";
import { createdIn, type IDateTabItem } from "../period/dateOptions";

// Where the pressed cells of the core indices lead. Each list has its own names for its filter.

/** Pages of the follow list. */
export enum EPageTabState {
  BUSINESS = 1,
  FORMAL = 2,
}

/** Tabs of its page of services. */
export enum EFormalServeTabState {
  SERVED = 1,
  CC = 2,
}

/** A department or a member of staff. */
export interface Unit {
  id?: Id | undefined;
  name?: string | undefined;
  type?: number | undefined;
}

/**
 * The result is undefined when the key has no list behind it, so callers must check it before they
 * navigate.
 */
export type UnitPress = (row: Unit, key: string, dateItem: IDateTabItem) => RouteTarget | undefined;

/**
 * Any type other than DEP, undefined included, is treated as staff.
 */
const isDepartment = ({ type }: Unit) => type === ETableDimensionType.DEP;
const department = ({ id, name }: Unit) => ({ depId: id, depName: name });
const staff = ({ id, name }: Unit) => ({ staffId: id, staffName: name });
const departmentOrStaff = (row: Unit) => (isDepartment(row) ? department(row) : staff(row));

/**
 * Sends the row's id as a depId without looking at its type, so it suits departments only.
 * fetchUnitRows keeps to this by making names pressable just for unfolded rows of type DEP.
 */
const childrenOf = (row: Unit, type: ECoreIndexType, dateItem: IDateTabItem): RouteTarget => [
  "CoreIndexListScreen",
  { dateItem, filterData: department(row), type, pageTitle: `${type}统计` },
];

/** The screen that lists the staff who missed a standard. */
export const missedStandard = (
  unReachType: EUnReachType,
  dateItem: IDateTabItem,
  filter: object = {},
): RouteTarget => ["TaskFinishTableScreen", { dateItem, filterData: { unReachType, ...filter } }];

export const potentialPress: UnitPress = (row, key, dateItem) => {
  if (key === "name") return childrenOf(row, ECoreIndexType.POTENTIAL, dateItem);
  // This catches every key but the name and the two counts, not just unReachNum. Another pressable
  // count needs a branch before it, or it would open the staff who missed the standard.
  if (key !== "potentialNum" && key !== "selfPotentialNum") {
    const filter = { ...createdIn(dateItem), ...departmentOrStaff(row) };
    return missedStandard(EUnReachType.CREATED_POTENTIAL, dateItem, filter);
  }
  // The business list finds a member of staff by followUserId, not by staffId.
  const whose = isDepartment(row)
    ? department(row)
    : { followUserId: row.id, followUserName: row.name };
  return [
    "BusinessListScreen",
    {
      tabState: key === "selfPotentialNum" ? panelEnum.createdBySelf : panelEnum.all,
      filterData: { ...createdIn(dateItem), ...whose, flag: BusinessFlagEnum.all },
    },
  ];
};

export const followPress: UnitPress = (row, key, dateItem) => {
  if (key === "name") return childrenOf(row, ECoreIndexType.FOLLOW, dateItem);
  const filter = { ...createdIn(dateItem), ...departmentOrStaff(row) };
  if (key === "unReachNum") return missedStandard(EUnReachType.DEEP_FOLLOW, dateItem, filter);
  // All remaining keys open the follow list. followNum and commentFollowNum share the tab for all,
  // and commentFlag is what sets them apart.
  return [
    "FollowListScreen",
    {
      tabState: key === "deepFollowNum" ? FollowPanelEnum.deepFollow : FollowPanelEnum.all,
      filterData: key === "commentFollowNum" ? { ...filter, commentFlag: 1 } : filter,
    },
  ];
};

export const formalPress: UnitPress = (row, key, dateItem) => {
  const { startDate, endDate } = dateItem;
  if (key === "name") return childrenOf(row, ECoreIndexType.FORMAL, dateItem);
  if (key === "formalNum") {
    // The name goes along for staff but not for a department.
    const whose = isDepartment(row)
      ? { belongDepId: row.id }
      : { belongStaffId: row.id, name: row.name };
    const filterData = { formalDateStart: startDate, formalDateEnd: endDate, ...whose };
    return ["FormalListScreen", { filterData }];
  }
  // Unlike the other two presses, this one opens nothing for an unknown key.
  if (key !== "serveNum") return undefined;
  // In this filter a department is sent without its name, so department() doesn't fit here.
  const whose = isDepartment(row) ? { depId: row.id } : staff(row);
  return [
    "FollowListScreen",
    {
      pageTabType: EPageTabState.FORMAL,
      tabState: EFormalServeTabState.SERVED,
      filterData: { serveDateStart: startDate, serveDateEnd: endDate, ...whose },
    },
  ];
};

/**
 * A key without an entry, such as customerNum, sets no restriction and is sent as null.
 */
const FORMAL_FLAGS: Partial<Record<string, number>> = { formalNum: 1, notFormalNum: 0 };

/** The customers to whom a product was recommended. */
export function recommendationPress(
  row: { productLineId?: Id | undefined; productId?: Id | undefined },
  key: string,
  { startDate, endDate }: IDateTabItem,
): RouteTarget {
  // The flag's fallback must be ??, because || would turn the 0 of notFormalNum into null.
  // Likewise, a missing id is replaced before String can make it the text "undefined".
  const filterData = {
    recommendDateBegin: startDate,
    recommendDateEnd: endDate,
    recommendSysTypeBit: String(row.productLineId ?? ""),
    recommendDevType: String(row.productId ?? ""),
    recommendFormalFlag: FORMAL_FLAGS[key] ?? null,
  };
  return ["FormalListScreen", { filterData }];
}
