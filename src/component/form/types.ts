import type {
  ImageSourcePropType,
  KeyboardTypeOptions,
  StyleProp,
  TextStyle,
  ViewStyle,
} from "react-native";
import type { FilterOption, OptionValue } from "../select/option";
import type { SearchListItem } from "../select/SearchListStore";
import type { FormSources } from "./formOptions";

/** The editor of a form row. */
export enum ListItemTypes {
  listItemTypeNormal = 0,
  listItemTypeDate = 1,
  listItemTypePop = 2,
  listItemTypePush = 3,
  listItemTypeDict = 4,
  listItemTypeSwitch = 5,
  listItemTypeRadio = 6,
  listItemTypeCustom = 7,
  listItemTypeTextarea = 8,
  listItemTypePicker = 9,
  listItemTypeImage = 10,
  listItemTypePopup = 11,
  listItemTypeMultiSelect = 12,
  listItemTypeMultiSelect2 = 13,
  listItemTypeDateRange = 14,
}

export type FormOption = FilterOption & {
  /** The check state of a multi-select row's option. */
  isChecked?: boolean;
};

/** One row of a form. The screen owns it; editors change only `isChecked` of its options. */
export interface FormItem extends SearchListItem {
  key: string;
  type: ListItemTypes;
  /** Shows a red "*"; the screen does the validation. */
  isRequire?: boolean;
  disabled?: boolean;
  /** The row opens something: without it Pop, Push, Dict … rows are plain text inputs. */
  hasArrow?: boolean;
  arrowImage?: ImageSourcePropType;
  placeholder?: string;
  maxLength?: number;
  keyboardType?: KeyboardTypeOptions;
  inputType?: "phone" | "";
  multiline?: boolean;
  /** Picture limit of an Image row. */
  max?: number;
  popData?: FormOption[];
  /** Name of a common dictionary, or the id of a dictionary type. */
  dictKey?: string | number;
  needItems?: boolean;
  /** Dict rows: an option with children is replaced by them. */
  needFlatItems?: boolean;
  /** Levels of a Picker row. */
  cols?: number;
  /** Radio rows: aligns the choices to the right. */
  horizontal?: boolean;
  itemStyle?: StyleProp<ViewStyle>;
  viewStyle?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<TextStyle>;
  subTitle?: string;
  subType?: "action";
  /** Title above the editor. */
  alignColumn?: boolean;
  hideBottomLine?: boolean;
  dwxxId?: OptionValue;
  matid?: OptionValue;
}

/** Replaces the session's dictionaries in tests and in the gallery. */
export interface FormSourcesProp {
  sources?: FormSources;
}

type ShownValue = string | number | string[] | null | undefined;

export interface FormRowProps {
  item: FormItem;
  /** The text that is shown; for a two-level choice, both names. */
  value?: ShownValue;
  /** What is stored. */
  valueId?: unknown;
  /** Stored value and text change together. */
  callBack(key: string, valueId: unknown, value?: unknown): void;
  onCustomAction?: () => void;
  onPreviewImage?: (url: string) => void;
  onPressSubTitle?: () => void;
}
