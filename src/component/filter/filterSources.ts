/*
 * Turns answers of the gateway and the shared store into options with a `codeName` and a
 * `codeValue`. Consumers depend on the `FilterSources` interface, so `SlideFilterStore` can be
 * given other sources than the default `sessionSources`.
 */
import { flattenTree } from "@/core/list/dictionary";
import { fetchAllStaff, fetchMarketList, fetchStaffFromDep } from "@/session/api/gateway";
import { CommonStore } from "@/session/commonStore";
import { readDictEntries, readStaff, rowsOf } from "@/session/referenceRows";
import { roleType } from "@/session/roles";
import type { FilterOption } from "../select/option";

/** Where the options of filter items come from. */
export interface FilterSources {
  /** A common dictionary by name, or with `byType` a dictionary by its type id. */
  dictionary(
    key: string | number,
    byType?: boolean,
    needItems?: number,
  ): Promise<FilterOption[] | undefined>;
  /**
   * Unlike `dictionary`, this must resolve to a list; an undefined answer there leaves the item's
   * options as they were.
   */
  itemsOfType(typeId: string | number): Promise<FilterOption[]>;
  markets(cityId: unknown): Promise<FilterOption[]>;
  allStaff(): Promise<FilterOption[]>;
  /** Without a department: the staff of the user's own. */
  staffOfDepartment(params?: { depId: unknown }): Promise<FilterOption[]>;
  productSystems(): Promise<FilterOption[]>;
  departments(): Promise<FilterOption[]>;
  isDepartmentManager(): boolean;
}

/**
 * The row is spread first, so the two option fields win over fields of the same name, and the rest
 * of the row stays available.
 */
const staffOptions = (answer: { data?: unknown }): FilterOption[] =>
  readStaff(rowsOf(answer)).map((row) => ({ ...row, codeName: row.name, codeValue: row.crmId }));

export const sessionSources: FilterSources = {
  dictionary: (key, byType, needItems) => CommonStore.loadPopData(key, byType, needItems),
  itemsOfType: (typeId) => CommonStore.loadDictDataByTypeId(typeId),
  markets: async (cityId) => readDictEntries(rowsOf(await fetchMarketList({ cityId }))),
  allStaff: async () => staffOptions(await fetchAllStaff()),
  staffOfDepartment: async (params) => staffOptions(await fetchStaffFromDep(params)),
  productSystems: async () => {
    // Has to finish first: its own result is unused, and the list is read from the store
    // afterwards.
    await CommonStore.fetchProductTypeList();
    return CommonStore.sysDevTypeList.map((system) => ({
      ...system,
      codeName: system.sysTypeName,
      codeValue: system.sysTypeBit,
    }));
  },
  departments: async () => flattenTree(await CommonStore.fetchDepData()),
  // Evaluated on each call, so it follows a change of the user.
  isDepartmentManager: () => CommonStore.user?.level === roleType.depManager,
};
