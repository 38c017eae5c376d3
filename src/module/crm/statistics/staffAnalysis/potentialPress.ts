/*
 * Translates a pressed count of the opportunity analysis into a screen with its filter. Two
 * tables, one per role, say what a column adds to the filter; state columns are worked out from
 * their key. analysisPress merges that with the person, the date range and the common parameters,
 * and onPressAnalysisTableItem navigates to the result. New customers take a path of their own, to
 * another screen.
 */
import { BusinessFlagEnum, EBusinessTabsMapKey, panelEnum } from "@/core/enums/crm";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { RouteTarget } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";
import { ETableType } from "./newCustomerEnums";
import { STATE_COUNT } from "./potentialColumns";

interface Person {
  staffId?: Id | undefined;
  staffName?: string | undefined;
  depId?: Id | undefined;
  depName?: string | undefined;
}

interface Range {
  startDate: string;
  endDate: string;
  /**
   * Passed on for sellers; the operators' filter leaves it out.
   */
  followOrder?: Id | undefined;
}

/** What a column adds to the opportunity list's filter and parameters. */
interface Press {
  /**
   * Spread last into the filter, so it wins over the general fields of the same name.
   */
  filter: object;
  /** The range applies to the date of the deal, not of the creation. */
  byDealDate?: true;
  /**
   * Adds the person as staffId too, next to followUserId.
   */
  namesStaff?: true;
  params?: { tabState?: panelEnum; tabsMapKey: EBusinessTabsMapKey; apiKey?: string };
}

const all = { flag: BusinessFlagEnum.all };
const open = { flag: BusinessFlagEnum.normal };

/**
 * Operators' deals are told apart by scoFlag, sellers' by spuFlag in the table below. An entry
 * that belongs in both therefore cannot simply be copied across.
 */
const OPERATION_PRESSES: Partial<Record<string, Press>> = {
  newPotentialCount: { filter: all },
  validClueCount: {
    filter: { ...open, contactFlag: 1 },
    params: { tabsMapKey: EBusinessTabsMapKey.VALID_CLUE, tabState: panelEnum.validClue },
  },
  potentialCount: { filter: open },
  formalCount: { filter: { ...all, scoFlag: 2 } },
  cycleFormalCount: { filter: { ...all, scoFlag: 2 }, byDealDate: true },
  otherFormalCount: { filter: { ...all, scoFlag: -1 } },
  noContactCount: {
    filter: {},
    namesStaff: true,
    params: {
      tabsMapKey: EBusinessTabsMapKey.NO_CONTACT,
      apiKey: "tq-brivo-potentialUser-operationalContactList",
    },
  },
};

const SELLER_PRESSES: Partial<Record<string, Press>> = {
  newPotentialCount: { filter: all },
  potentialCount: { filter: { ...all, spuFlag: 1 } },
  formalCount: { filter: { ...all, spuFlag: 2 } },
  cycleFormalCount: { filter: { ...all, spuFlag: 2 }, byDealDate: true },
  otherFormalCount: { filter: { ...all, spuFlag: -1 } },
  noContactCount: { filter: { staffContactFlag: 0 } },
  selfPotentialCount: { filter: { ...all, createFlag: 1 } },
  operationSharePotentialCount: { filter: { ...all, operationShare: 1 } },
  deleteCount: { filter: { ...all, spuFlag: 0 } },
};

const COMMON_PARAMS = {
  tabState: panelEnum.all,
  pageFrom: "OperationPotentialAnalysis",
  tabsMapKey: EBusinessTabsMapKey.DEFAULT,
  apiKey: "",
};

/**
 * The key potentialNum_7 gives customerStateId 7 with the role's contact flag set to 1. A key
 * without an entry gives an empty filter, so the list opens with the person and the dates alone.
 */
function pressOf(key: string, isOperation: boolean): Press {
  if (!key.startsWith(STATE_COUNT)) {
    return (isOperation ? OPERATION_PRESSES : SELLER_PRESSES)[key] ?? { filter: {} };
  }
  const customerStateId = Number(key.slice(STATE_COUNT.length));
  return { filter: { customerStateId, [isOperation ? "contactFlag" : "staffContactFlag"]: 1 } };
}

/**
 * The field names are those that NewCustomerStatStore reads. For a seller tableType is left out,
 * and the store starts as SALE; for an operator the person goes along under both pairs of names.
 */
function newCustomers({ staffId, staffName }: Person, range: Range, isOperation: boolean) {
  const filterData = {
    proDateBegin: range.startDate,
    proDateEnd: range.endDate,
    staffId,
    staffName,
    ...(isOperation && { opsStaffId: staffId, opsStaffName: staffName }),
  };
  return { ...(isOperation && { tableType: ETableType.OPERATION }), filterData, ...COMMON_PARAMS };
}

/** The list behind a count of the opportunity analysis. */
export function analysisPress(
  row: Person,
  key: string,
  range: Range,
  isOperation = false,
): RouteTarget {
  // Has to come before pressOf, which has no entry for this key and would send the user to the
  // opportunity list without a filter of its own.
  if (key === "newCustomerNum") {
    return ["NewCustomerStatScreen", newCustomers(row, range, isOperation)];
  }
  const { filter, byDealDate, namesStaff, params } = pressOf(key, isOperation);
  const createdDate = isOperation ? "createdDate" : "potentialCreatedDate";
  // For an operator, cycleFormalCount filters by formalDateBegin and formalDateEnd,
  // newPotentialCount by createdDateBegin and createdDateEnd. The seller's newPotentialCount uses
  // potentialCreatedDateBegin and potentialCreatedDateEnd.
  const date = byDealDate ? "formalDate" : createdDate;
  const filterData = {
    followUserId: row.staffId,
    followUserName: row.staffName,
    depId: row.depId,
    depName: row.depName,
    ...(isOperation ? { createFlag: 1 } : { followOrder: range.followOrder }),
    [`${date}Begin`]: range.startDate,
    [`${date}End`]: range.endDate,
    ...(namesStaff && { staffId: row.staffId }),
    ...filter,
  };
  // The column's params come last and replace common ones: validClueCount brings its own tabState
  // and tabsMapKey and keeps the common pageFrom.
  return ["BusinessListScreen", { filterData, ...COMMON_PARAMS, ...params }];
}

/**
 * analysisPress just builds the target, and the navigation happens here. Taking the parameter
 * types from it keeps the two signatures in step.
 */
export const onPressAnalysisTableItem = (...press: Parameters<typeof analysisPress>): void =>
  NavigationService.navigate(...analysisPress(...press));
