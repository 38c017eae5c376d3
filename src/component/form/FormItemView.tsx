/*
 * Draws one row of a form and picks the editor for it from two lookup tables. The view keeps no
 * state: it hands all its props to the editor, which reads the value and reports changes itself.
 * Only the title, its subtitle and the dividing line are drawn here.
 */
import type { ComponentType } from "react";
import { StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { Text } from "../Text";
import {
  MultiSelectEditor,
  RadioEditor,
  SwitchEditor,
  TextareaEditor,
} from "./editors/ChoiceEditors";
import { DateEditor } from "./editors/DateEditor";
import { DateRangeEditor } from "./editors/DateRangeEditor";
import { ImageEditor } from "./editors/ImageEditor";
import { PickerEditor } from "./editors/PickerEditor";
import { SelectorEditor } from "./editors/SelectorEditor";
import { TextEditor } from "./editors/TextEditor";
import { type FormItem, type FormRowProps, type FormSourcesProp, ListItemTypes } from "./types";

/**
 * Taken out of the enum so that the tables below can use the short names as computed keys.
 */
const {
  listItemTypeDate,
  listItemTypePop,
  listItemTypePush,
  listItemTypeDict,
  listItemTypeSwitch,
  listItemTypeRadio,
  listItemTypeCustom,
  listItemTypeTextarea,
  listItemTypePicker,
  listItemTypeImage,
  listItemTypePopup,
  listItemTypeMultiSelect,
  listItemTypeMultiSelect2,
  listItemTypeDateRange,
} = ListItemTypes;

type FormItemViewProps = FormRowProps & FormSourcesProp;
/**
 * Partial, because a type without an entry is allowed and ends up as a plain text input.
 */
type Editors = Partial<Record<ListItemTypes, ComponentType<FormItemViewProps>>>;

/**
 * These apply whether or not the item has `hasArrow`, since this table is looked up first.
 */
const EDITORS: Editors = {
  [listItemTypeDate]: DateEditor,
  [listItemTypeSwitch]: SwitchEditor,
  [listItemTypeRadio]: RadioEditor,
  [listItemTypeTextarea]: TextareaEditor,
  [listItemTypeImage]: ImageEditor,
  [listItemTypeMultiSelect]: MultiSelectEditor,
  [listItemTypeMultiSelect2]: MultiSelectEditor,
};

/** These open something; without `hasArrow` the row is a plain input instead. */
const ARROW_EDITORS: Editors = {
  [listItemTypePop]: SelectorEditor,
  [listItemTypePush]: SelectorEditor,
  [listItemTypeDict]: SelectorEditor,
  [listItemTypeCustom]: SelectorEditor,
  [listItemTypePopup]: SelectorEditor,
  [listItemTypePicker]: PickerEditor,
  [listItemTypeDateRange]: DateRangeEditor,
};

/** One row of an edit form: its title and the editor that the item asks for. */
export function FormItemView(props: FormItemViewProps) {
  const { item } = props;
  // A push row without an arrow is found in neither table and gets `TextEditor`; with one it gets
  // `SelectorEditor`. The editors are constants of the module, so React keeps an editor's state
  // between renders as long as the lookup gives the same component. Creating a component here
  // would remount it each time, and an input would lose its focus.
  const Editor =
    EDITORS[item.type] ?? (item.hasArrow ? ARROW_EDITORS[item.type] : undefined) ?? TextEditor;
  return (
    <View style={styles.row}>
      <View style={[styles.line, item.alignColumn && styles.column]}>
        {item.title && <Title item={item} onPressSubTitle={props.onPressSubTitle} />}
        <View style={item.alignColumn ? styles.below : styles.beside}>
          <Editor {...props} />
        </View>
      </View>
      {!item.hideBottomLine && <View style={styles.divider} />}
    </View>
  );
}

function Title({
  item,
  onPressSubTitle,
}: { item: FormItem } & Pick<FormRowProps, "onPressSubTitle">) {
  const { title, titleStyle, subTitle, subType, isRequire } = item;
  // A required row returns early: it shows the red mark and uses neither the subtitle nor
  // `titleStyle`.
  if (isRequire) {
    return (
      <Text style={styles.title}>
        {title}
        <Text style={styles.required}> *</Text>
      </Text>
    );
  }
  // Only a non-empty subtitle can become a button; any other is plain grey text. Both are nested
  // in the title's text, so they flow on the same line.
  const isAction = subType === "action" && subTitle;
  return (
    <Text style={[styles.title, titleStyle]}>
      {title}
      {isAction ? (
        <Text role="button" style={styles.action} onPress={onPressSubTitle}>
          {subTitle}
        </Text>
      ) : (
        <Text style={styles.subTitle}>{subTitle}</Text>
      )}
    </Text>
  );
}

/**
 * The title's `minWidth` makes editors beside it start at the same place in each row, as long as
 * the titles fit into 92. The height is a minimum, so a taller editor stretches its row.
 */
const styles = StyleSheet.create({
  row: { minHeight: 50, paddingHorizontal: 15, backgroundColor: colors.bgWhite },
  line: { minHeight: 50, flexDirection: "row", alignItems: "center" },
  column: { flexDirection: "column", alignItems: "stretch", paddingTop: 14 },
  title: { minWidth: 92, fontSize: 14, color: colors.fontLabel },
  required: { color: colors.clientRed },
  subTitle: { fontSize: 12, color: colors.fontGray },
  action: { fontSize: 12, color: colors.businessActive },
  beside: { flex: 1, flexDirection: "row", alignItems: "center" },
  below: { minHeight: 44, flexDirection: "row", alignItems: "center" },
  divider: { height: StyleSheet.hairlineWidth, backgroundColor: colors.lineEB },
});
