/*
 * Turns one filter item into a row with the editor that its `filterType` asks for. The components
 * here hold no state: they show values derived from `item` and send edits to a method of `panel`,
 * together with that item. Those wrapped in `observer` render again when observable data that they
 * read has changed, which closes the circle. `Line` and `Block` are plain frames for the editors,
 * while `PageRow` has a layout of its own and leaves the choosing to `panel.openOptions`.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { Toggle } from "../form/Toggle";
import { Icon } from "../Icon";
import { Text, TextInput } from "../Text";
import { bounds, dateRange, gridChoice, pageChoice } from "./filterValues";
import { SlideFilterDateItem } from "./SlideFilterDateItem";
import { SlideFilterDropDownItem } from "./SlideFilterDropDownItem";
import { SlideFilterGridItem } from "./SlideFilterGridItem";
import type { SlideFilterPanel } from "./SlideFilterPanel";
import { FilterType, type SlideFilterItem } from "./types";

interface FilterItemRowProps {
  item: SlideFilterItem;
  panel: SlideFilterPanel;
}

/** One item of the filter panel. An item whose options decide its type is empty until they load. */
export const FilterItemRow = observer(({ item, panel }: FilterItemRowProps) => {
  const { title } = item;
  switch (item.filterType) {
    // `String` is needed because `result` isn't always text. A missing result gives an empty
    // field, while a 0 is kept and shows as "0".
    case FilterType.TextType:
      return (
        <Line title={title}>
          <TextInput
            aria-label={title}
            style={styles.text}
            value={String(item.result ?? "")}
            placeholder="请输入"
            placeholderTextColor={colors.fontGray}
            onChangeText={(text) => panel.onTextDidChanged(item, text)}
          />
        </Line>
      );
    // Two fields edit one item. `bound`, 0 for the minimum and 1 for the maximum, goes to
    // `onTextDidChanged` as a third argument, which the plain text field leaves out.
    case FilterType.RangeInput:
      return (
        <Line title={title}>
          <Bound item={item} panel={panel} bound={0} label={`${title}最小值`} />
          <Text style={styles.dash}>-</Text>
          <Bound item={item} panel={panel} bound={1} label={`${title}最大值`} />
        </Line>
      );
    // Only a `result` of exactly `true` shows as on; a missing one shows as off. The toggle's new
    // value isn't passed on: the panel gets just the item.
    case FilterType.SwitchType:
      return (
        <Line title={title}>
          <Toggle
            accessibilityLabel={title}
            value={item.result === true}
            onValueChange={() => panel.onCheckBoxChanged(item)}
          />
        </Line>
      );
    // Here `result` is a position in `datas`, not an option's value: 2 selects the third option.
    // Anything but a number falls back to the first.
    case FilterType.DropDownType:
      return (
        <Line title={title}>
          <SlideFilterDropDownItem
            label={title}
            datas={item.datas ?? []}
            defaultSelected={typeof item.result === "number" ? item.result : 0}
            onSelectedChanged={(position) => panel.onDropDownMenuSelecteDidChanged(item, position)}
          />
        </Line>
      );
    // Both ends travel together: one change hands the panel the start and the end in a single
    // call.
    case FilterType.DateType: {
      const { start, end } = dateRange(item);
      return (
        <Block title={title}>
          <SlideFilterDateItem
            dateStart={start}
            dateEnd={end}
            showExt={item.showExt}
            dateTitles={item.dateTitles}
            onDateSelectChanged={(range) =>
              panel.onDateSelectDidChanged(item, range.start, range.end)
            }
          />
        </Block>
      );
    }
    // Both types share the grid, and `enableMutil` alone tells them apart. No choice yet becomes
    // an empty list.
    case FilterType.MultiSelectType:
    case FilterType.RadioType:
      return (
        <Block title={title}>
          <SlideFilterGridItem
            item={item}
            datas={item.datas ?? []}
            enableMutil={item.filterType === FilterType.MultiSelectType}
            defaultSelectedItems={gridChoice(item) ?? []}
            onSelectChanged={(options) => panel.onSelectChanged(item, options)}
          />
        </Block>
      );
    // Both look alike, but `PageRow` disables the press for `SelectPageType`, so `openOptions`
    // isn't reached from there.
    case FilterType.PageType:
    case FilterType.SelectPageType:
      return <PageRow item={item} panel={panel} />;
    // A type without a case above gets a view with no title and no size of its own.
    default:
      return <View />;
  }
});

const PageRow = observer(({ item, panel }: FilterItemRowProps) => {
  // Read here and not in `FilterItemRow`, so that this row's own observer tracks it. Without a
  // choice the row shows the placeholder in light grey, and `trim` cuts the label down to the bare
  // title. A choice without a name still counts as one: its text is empty, but no placeholder
  // appears.
  const choice = pageChoice(item);
  return (
    <Pressable
      role="button"
      aria-label={`${item.title} ${choice ? (choice.name ?? "") : ""}`.trim()}
      disabled={item.filterType === FilterType.SelectPageType}
      style={({ pressed }) => [styles.page, pressed && styles.pressed]}
      onPress={() => panel.openOptions(item)}
    >
      <Text style={styles.title}>{item.title}</Text>
      <Text numberOfLines={1} style={[styles.choice, !choice && styles.placeholder]}>
        {choice ? choice.name : item.placeholder}
      </Text>
      <Icon name="right" size={14} />
    </Pressable>
  );
});

/**
 * One end of a `RangeInput`. The numeric keyboard is only a hint: the text goes to the panel as
 * typed, with no check or conversion here. An end that `bounds` doesn't give shows as an empty
 * field.
 */
const Bound = observer((props: FilterItemRowProps & { bound: number; label: string }) => {
  const { item, panel, bound } = props;
  return (
    <TextInput
      aria-label={props.label}
      keyboardType="numeric"
      style={styles.bound}
      value={bounds(item)[bound] ?? ""}
      onChangeText={(text) => panel.onTextDidChanged(item, text, bound)}
    />
  );
});

interface FrameProps {
  title: string;
  children: ReactNode;
}

/** Title at the left, editor at the right. */
const Line = ({ title, children }: FrameProps) => (
  <View style={styles.line}>
    <Text style={styles.title}>{title}</Text>
    <View style={styles.editor}>{children}</View>
  </View>
);

/** Title above the editor. */
const Block = ({ title, children }: FrameProps) => (
  <View>
    <Text style={[styles.title, styles.above]}>{title}</Text>
    {children}
  </View>
);

/**
 * `minWidth: 0` lets the text input shrink beside a long title. `choice` takes the width left
 * between title and arrow, where its single line is cut off if too long.
 */
const styles = StyleSheet.create({
  line: { minHeight: 44, flexDirection: "row", alignItems: "center", paddingHorizontal: 15 },
  editor: { flex: 1, flexDirection: "row", alignItems: "center", justifyContent: "flex-end" },
  title: { fontSize: 13, color: colors.fontLabel },
  above: { paddingHorizontal: 15, paddingTop: 12 },
  text: { flex: 1, minWidth: 0, height: 44, textAlign: "right", fontSize: 13 },
  dash: { marginHorizontal: 8, color: colors.fontGray },
  bound: {
    width: 60,
    height: 30,
    padding: 0,
    textAlign: "center",
    fontSize: 13,
    borderRadius: 6,
    backgroundColor: colors.bgF7,
  },
  page: { height: 43, flexDirection: "row", alignItems: "center", paddingHorizontal: 15 },
  pressed: { backgroundColor: colors.bgF7 },
  choice: {
    flex: 1,
    textAlign: "right",
    marginHorizontal: 6,
    fontSize: 13,
    color: colors.fontBase,
  },
  placeholder: { color: "#ccc" },
});
