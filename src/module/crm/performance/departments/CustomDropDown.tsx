/*
 * Shows the current choice of a list in a compact box and opens a dark list for changing it. It
 * keeps no state of its own: the caller owns the selected index, hands it in with the options, and
 * gets the index of a new choice through the callback. Opening and closing are left to the shared
 * drop-down that wraps the box.
 */
import { StyleSheet, View } from "react-native";
import { DropDown } from "@/component/DropDown";
import { Icon } from "@/component/Icon";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

interface CustomDropDownProps {
  options: readonly string[];
  /**
   * An index into `options`; one outside the list leaves the box without a text.
   */
  selected: number;
  onSelect: (index: number) => void;
}

/** A small box with the chosen option, and a dark list to choose from. */
export function CustomDropDown(props: CustomDropDownProps) {
  return (
    <DropDown
      {...props}
      style={styles.target}
      listStyle={styles.list}
      rowStyle={styles.row}
      rowTextStyle={styles.option}
    >
      <View style={styles.box}>
        <Text style={styles.chosen}>{props.options[props.selected]}</Text>
        <Icon name="down" size={12} />
      </View>
    </DropDown>
  );
}

const styles = StyleSheet.create({
  target: {
    alignSelf: "flex-start",
    height: theme.touch,
    marginLeft: theme.space.m,
    justifyContent: "center",
  },
  box: {
    height: 28,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.xs,
    paddingHorizontal: theme.space.s,
    borderRadius: theme.radius.s,
    backgroundColor: theme.color.page,
  },
  chosen: { fontSize: theme.font.subhead, color: theme.color.text },
  list: { width: 110, backgroundColor: "#000000B3" },
  row: { height: 40, borderBottomColor: "#FFFFFF4D" },
  option: { color: theme.color.textOnAccent },
});
