/*
 * Builds filter items in two steps: the first call fixes the kind and its usual fields, the second
 * gives title, key and the item's own fields, which win because they are spread last.
 */
import { DataFilterType, type SlideFilterItem } from "./types";

/** Creates functions that build filter items, such as `dateItem("申请时间", "createDate")`. */
export const ofKind =
  (filterType: DataFilterType, usual: Partial<SlideFilterItem> = {}) =>
  (title: string, key: string, own: Partial<SlideFilterItem> = {}): SlideFilterItem => ({
    title,
    key,
    filterType,
    ...usual,
    ...own,
  });

export const dateItem = ofKind(DataFilterType.DateType, { showExt: true });
export const textItem = ofKind(DataFilterType.TextType);
export const staffItem = ofKind(DataFilterType.StaffType);
export const dictItem = ofKind(DataFilterType.DictTypeSingle);
export const multiItem = ofKind(DataFilterType.MultiSelectType);
/**
 * Items built here share this one `defaultData` array.
 */
export const yesNoItem = ofKind(DataFilterType.FlagStatus, {
  defaultData: [
    { codeValue: 1, codeName: "是" },
    { codeValue: 0, codeName: "否" },
  ],
});
