import { flattenTree } from "@/core/data";
import { fetchAllStaff, fetchMarketList, fetchStaffFromDep } from "@/session/api/gateway";
import { CommonStore } from "@/session/commonStore";
import { roleType } from "@/session/roles";
import type { FilterOption, Rows } from "../select/option";

interface StaffRow {
  name: string;
  crmId: number | string;
}

/** Where the options of filter items come from. */
export interface FilterSources {
  /** A common dictionary by name, or with `byType` a dictionary by its type id. */
  dictionary(
    key: string | number,
    byType?: boolean,
    needItems?: number,
  ): Promise<FilterOption[] | undefined>;
  itemsOfType(typeId: string | number): Promise<FilterOption[]>;
  markets(cityId: unknown): Promise<FilterOption[]>;
  allStaff(): Promise<FilterOption[]>;
  /** Without a department: the staff of the user's own. */
  staffOfDepartment(params?: { depId: unknown }): Promise<FilterOption[]>;
  productSystems(): Promise<FilterOption[]>;
  departments(): Promise<FilterOption[]>;
  isDepartmentManager(): boolean;
}

const staffOptions = (rows: StaffRow[] | undefined): FilterOption[] =>
  (rows ?? []).map((row) => ({ ...row, codeName: row.name, codeValue: row.crmId }));

export const sessionSources: FilterSources = {
  dictionary: (key, byType, needItems) => CommonStore.loadPopData(key, byType, needItems),
  itemsOfType: (typeId) => CommonStore.loadDictDataByTypeId(typeId),
  markets: async (cityId) =>
    (await fetchMarketList<Rows<FilterOption>>({ cityId })).data?.rows ?? [],
  allStaff: async () => staffOptions((await fetchAllStaff<Rows<StaffRow>>()).data?.rows),
  staffOfDepartment: async (params) =>
    staffOptions((await fetchStaffFromDep<Rows<StaffRow>>(params)).data?.rows),
  productSystems: async () => {
    await CommonStore.fetchProductTypeList();
    return CommonStore.sysDevTypeList.map((system) => ({
      ...system,
      codeName: system.sysTypeName,
      codeValue: system.sysTypeBit,
    }));
  },
  departments: async () => flattenTree(await CommonStore.fetchDepData()),
  isDepartmentManager: () => CommonStore.user?.level === roleType.depManager,
};
