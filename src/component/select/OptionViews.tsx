/*
 * Draws one selectable option, as a row of a list or as a cell of a grid, along with the tick and
 * check box. Both option views are memoized and keep no state: `chosen` comes in as a prop, and a
 * press hands the option and its position back through `onPick`. The memo helps only while a
 * parent passes the same `option` and `onPick` references again.
 */
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { Text } from "../Text";
import { theme } from "../theme";
import { Chip } from "./Chip";
import { CELL_GAP } from "./lines";
import type { FilterOption } from "./option";

interface OptionProps {
  option: FilterOption;
  /**
   * Only handed back to `onPick`; neither view draws it.
   */
  position: number;
  chosen: boolean;
  isMulti?: boolean | undefined;
  /**
   * Gets the option as an argument so that one function can serve a whole list. A new closure for
   * each option would defeat the memo.
   */
  onPick: (option: FilterOption, position: number) => void;
}

/**
 * `SearchListView` uses this both to style its rows and to compute their offsets, so the two can't
 * drift apart. `OptionRow` takes its height as a prop instead.
 */
export const ROW_HEIGHT = 44;
/**
 * A cell is 36 high, so a line leaves 10 free, the same as `CELL_GAP`.
 */
export const CELL_LINE_HEIGHT = 46;

/** An option as a row of a list: with a tick if chosen, or a check box if several can be. */
export const OptionRow = memo(function OptionRow(props: OptionProps & { height: number }) {
  const { option, position, chosen, isMulti } = props;
  return (
    <Pressable
      role={isMulti ? "checkbox" : "radio"}
      aria-checked={chosen}
      style={({ pressed }) => [styles.row, { height: props.height }, pressed && styles.pressed]}
      onPress={() => props.onPick(option, position)}
    >
      <Text numberOfLines={1} style={[styles.rowText, chosen && !isMulti && styles.active]}>
        {option.codeName}
      </Text>
      {isMulti ? <CheckMark checked={chosen} /> : chosen && <Tick />}
    </Pressable>
  );
});

/** An option as a cell of a grid. */
export const OptionCell = memo(function OptionCell(props: OptionProps & { width: number }) {
  const { option, position, chosen, isMulti, width } = props;
  return (
    <Chip
      isCell
      text={option.codeName}
      chosen={chosen}
      isMulti={isMulti}
      style={[styles.cell, { width }]}
      onPress={() => props.onPick(option, position)}
    />
  );
});

/**
 * The tick is a 6 by 11 box with only its right and bottom borders, turned by 45 degrees. It is
 * hidden from screen readers because the pressable around it already reports `aria-checked`.
 */
export function Tick({ color = colors.businessActive }: { color?: string }) {
  return <View aria-hidden style={[styles.tick, { borderColor: color }]} />;
}

export function CheckMark({ checked }: { checked: boolean }) {
  return (
    <View aria-hidden style={[styles.mark, checked && styles.marked]}>
      {checked && <Tick color={colors.fontWhite} />}
    </View>
  );
}

/**
 * The cell's left margin belongs to the sum in `layCells`: at a width of 300 with letters, 270 is
 * left for 3 columns of 80 plus a gap of 10 each.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingHorizontal: theme.space.l,
    backgroundColor: theme.color.surface,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  pressed: { backgroundColor: theme.color.page },
  rowText: { flexShrink: 1, fontSize: theme.font.subhead, color: colors.fontBase },
  active: { color: colors.businessActive },
  cell: { flexGrow: 0, height: 36, marginLeft: CELL_GAP },
  tick: {
    width: 6,
    height: 11,
    marginHorizontal: 4,
    marginBottom: 3,
    borderRightWidth: 2,
    borderBottomWidth: 2,
    transform: [{ rotate: "45deg" }],
  },
  mark: {
    width: 20,
    height: 20,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 10,
    borderWidth: 1,
    borderColor: theme.color.textHint,
  },
  marked: { borderColor: colors.businessActive, backgroundColor: colors.businessActive },
});
