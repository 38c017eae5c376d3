import { DataFilterType, type FilterRecord, type SlideFilterItem } from "@/component/filter/types";
import type { OptionValue } from "@/component/select/option";
import type { StaffPreset } from "./routes";

export const depItem: SlideFilterItem = {
  title: "部门",
  key: "depId",
  filterType: DataFilterType.DepType,
  showSearch: true,
};

export const staffItem: SlideFilterItem = {
  title: "员工",
  key: "staffId",
  filterType: DataFilterType.StaffType,
};

/** What the filter panel shows as chosen when a screen is opened for a department or a member. */
export const presetChoices = (preset: StaffPreset): FilterRecord => ({
  ...(preset.staffId && { staffId: { key: preset.staffId, name: preset.staffName } }),
  ...(preset.depId && { depId: { key: preset.depId, name: preset.depName } }),
});

/** What the department and staff pickers report; "清除" gives an empty string. */
export interface Selection {
  depId?: OptionValue | undefined;
  staffId?: OptionValue | undefined;
}

export const chosenFields = ({ staffId, depId }: Selection): Selection => ({
  ...(staffId && { staffId }),
  ...(depId && { depId }),
});
