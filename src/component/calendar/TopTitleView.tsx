/*
 * Draws a row with the chosen period's text at the left and, unless hidden, a drop-down at the
 * right that switches the kind of period. It keeps no state: text and mode come in as props and a
 * choice only goes out through `onCalenderMode`, so the button's label changes once the owner
 * passes a new `mode`. The order of `MODE_LABELS` matches the numbers of `DateChooseMode`, so an
 * index in the list serves as the mode itself.
 */
import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { DropDown } from "../DropDown";
import { Icon } from "../Icon";
import { Text } from "../Text";
import { theme } from "../theme";
import { MODE_LABELS } from "./dateChoice";
import { DateChooseMode } from "./period";

interface TopTitleViewProps {
  /**
   * Without it the button reads "按天", the label of `DateChooseMode.day`.
   */
  mode?: DateChooseMode;
  /** The chosen period, at the left. */
  dateShow?: string;
  /**
   * Leaves out the whole drop-down; the period's text stays.
   */
  hideModeOptions?: boolean;
  /**
   * Stands before the row as its sibling, so `containerStyle` doesn't affect it.
   */
  extraView?: ReactNode;
  containerStyle?: StyleProp<ViewStyle>;
  /**
   * Gets the index of the pressed label: "按月" is at index 2, which is `DateChooseMode.month`. It
   * isn't compared with the current mode here.
   */
  onCalenderMode?: (mode: DateChooseMode) => void;
}

/** The chosen period and the kind of period. */
export function TopTitleView(props: TopTitleViewProps) {
  const { mode = DateChooseMode.day, hideModeOptions = false } = props;
  return (
    <>
      {props.extraView}
      <View style={[styles.row, props.containerStyle]}>
        <View style={styles.date}>
          <Text style={styles.dateText}>{props.dateShow}</Text>
        </View>
        {!hideModeOptions && (
          <DropDown
            options={MODE_LABELS}
            selected={mode}
            onSelect={(index) => props.onCalenderMode?.(index)}
            style={styles.target}
            listStyle={styles.list}
            rowStyle={styles.option}
            rowTextStyle={styles.optionText}
          >
            <View style={styles.button}>
              <Text style={styles.buttonText}>{MODE_LABELS[mode]}</Text>
              <Icon name="down" size={12} />
            </View>
          </DropDown>
        )}
      </View>
    </>
  );
}

/**
 * `target` has the row's full height of 50, with the 30-high button centred in it.
 */
const styles = StyleSheet.create({
  row: {
    height: 50,
    paddingHorizontal: theme.space.m,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.color.line,
    backgroundColor: theme.color.surface,
  },
  date: {
    height: 30,
    paddingHorizontal: theme.space.s,
    justifyContent: "center",
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: theme.color.line,
    borderRadius: theme.radius.s,
  },
  dateText: { fontSize: theme.font.subhead, color: theme.color.text },
  target: { height: 50, justifyContent: "center" },
  button: {
    width: 74,
    height: 30,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: theme.space.xs,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: theme.color.line,
    borderRadius: theme.radius.s,
  },
  buttonText: { fontSize: theme.font.subhead, color: theme.color.text },
  list: { width: 110, backgroundColor: "#4A4A4A", opacity: 0.9 },
  option: { height: 40, justifyContent: "center", borderBottomColor: "#fff" },
  optionText: { color: "#fff" },
});
