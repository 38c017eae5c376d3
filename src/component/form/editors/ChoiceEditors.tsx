/*
 * Form editors for switches, single choices, long text and multiple choices. Each one draws the
 * value it is handed and reports a change through `callBack` with the item's key, the value and
 * mostly a text to go with it. The switch, radio and text editors keep no state, so they show a
 * change only when the form passes the new value back. The multiple choice differs: its state
 * lives in the option objects themselves.
 */
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { RemarkView } from "../../input/RemarkView";
import { Chip } from "../../select/Chip";
import { CheckMark } from "../../select/OptionViews";
import { isSameCode } from "../../select/option";
import { Text } from "../../Text";
import { Toggle } from "../Toggle";
import { type FormOption, type FormRowProps, ListItemTypes } from "../types";

/** If there are more choices than this, they share the line evenly. */
const FEW_CHOICES = 3;

export function SwitchEditor({ item, value, callBack }: FormRowProps) {
  // The string "0" is truthy, so it needs its own test to count as off; 0, "", null and undefined
  // are off through `Boolean`. A toggle reports the numbers 1 and 0.
  const isOn = Boolean(value) && value !== "0";
  return (
    <View style={styles.end}>
      <Toggle
        accessibilityLabel={item.title}
        value={isOn}
        onValueChange={(on) => callBack(item.key, on ? 1 : 0, on ? 1 : 0)}
      />
    </View>
  );
}

export function RadioEditor({ item, valueId, callBack }: FormRowProps) {
  const { popData = [], horizontal } = item;
  // With three options the chips keep their own width of at least 70; with four, all of them
  // stretch to equal shares of the line.
  const isMany = popData.length > FEW_CHOICES;
  return (
    <View role="radiogroup" style={[styles.chips, horizontal && styles.atEnd, item.viewStyle]}>
      {popData.map(({ codeValue, codeName }) => (
        <Chip
          key={String(codeValue)}
          text={codeName}
          chosen={isSameCode(codeValue, valueId)}
          style={[isMany ? styles.evenly : styles.few, item.itemStyle]}
          onPress={() => callBack(item.key, codeValue, codeName)}
        />
      ))}
    </View>
  );
}

/**
 * The typed text serves as both value and display text. A missing value becomes "", so the field
 * never shows "undefined", and the length is limited to 200 unless the item sets its own.
 */
export const TextareaEditor = ({ item, value, callBack }: FormRowProps) => (
  <RemarkView
    style={styles.remark}
    value={String(value ?? "")}
    placeholder={item.placeholder}
    maxLength={item.maxLength ?? 200}
    onChangeText={(text) => callBack(item.key, text, text)}
  />
);

/** Check boxes or chips. A tap changes `isChecked` on the screen's own option objects. */
export function MultiSelectEditor({ item, callBack }: FormRowProps) {
  const { key, popData = [], type } = item;
  // The count itself is never read. Changing an option in place does not make React render, so
  // raising the count does.
  const [, redraw] = useState(0);
  const toggle = (option: FormOption) => {
    option.isChecked = !option.isChecked;
    redraw((count) => count + 1);
    // Collected from `popData` after the flip, so the codes come in the order of the options and
    // not of the taps: tapping the third and then the first of A, B and C reports "A,C". With
    // nothing checked it reports "".
    const checked = popData.filter(({ isChecked }) => isChecked);
    callBack(key, checked.map(({ codeValue }) => codeValue).join(","));
  };
  const isChips = type === ListItemTypes.listItemTypeMultiSelect2;
  return (
    <View style={[styles.wrapping, isChips && styles.apart]}>
      {popData.map((option) => {
        // An option that has never been tapped may lack `isChecked`; it counts as unchecked.
        const { codeValue, codeName, isChecked = false } = option;
        const name = String(codeValue);
        return isChips ? (
          <Chip
            key={name}
            isMulti
            text={codeName}
            chosen={isChecked}
            style={styles.few}
            onPress={() => toggle(option)}
          />
        ) : (
          <Pressable
            key={name}
            role="checkbox"
            aria-checked={isChecked}
            style={styles.box}
            onPress={() => toggle(option)}
          >
            <CheckMark checked={isChecked} />
            <Text numberOfLines={1} style={styles.boxText}>
              {codeName}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  remark: { flex: 1, marginVertical: 10 },
  end: { flex: 1, alignItems: "flex-end" },
  chips: { flex: 1, flexDirection: "row", alignItems: "center", gap: 8 },
  atEnd: { justifyContent: "flex-end" },
  evenly: { flex: 1, height: 32 },
  few: { flexGrow: 0, minWidth: 70, height: 32, paddingHorizontal: 8 },
  wrapping: { flex: 1, flexDirection: "row", flexWrap: "wrap", paddingVertical: 10, rowGap: 8 },
  apart: { columnGap: 8 },
  box: { width: "33.3%", minHeight: 44, flexDirection: "row", alignItems: "center", gap: 6 },
  boxText: { flexShrink: 1, fontSize: 13, color: colors.fontBase },
});
