/*
 * Shows the chosen title in a box and offers the others in a drop-down list. It keeps no choice of
 * its own: a selection is reported as a position in `datas`, and the box follows
 * `defaultSelected`.
 */
import { StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { DropDown } from "../DropDown";
import { Icon } from "../Icon";
import type { FilterOption } from "../select/option";
import { Text } from "../Text";

interface SlideFilterDropDownItemProps {
  label?: string;
  datas?: Pick<FilterOption, "title">[];
  /** An index into `datas`, or one of its records. */
  defaultSelected?: number | Pick<FilterOption, "title">;
  onSelectedChanged: (position: number) => void;
}

/**
 * Shared by the closed box and the rows of the list, so they stay equally high.
 */
const ROW = 36;

/** One of a few titles, chosen from a list that drops down. */
export function SlideFilterDropDownItem(props: SlideFilterDropDownItemProps) {
  const { label = "", datas = [], defaultSelected = 0, onSelectedChanged } = props;
  // A record is found by identity, so an equal copy gives -1, which becomes 0 and selects the
  // first title.
  const chosen =
    typeof defaultSelected === "number"
      ? defaultSelected
      : Math.max(0, datas.indexOf(defaultSelected));
  // A record without a title keeps its place as an empty string, so positions in `titles` and
  // `datas` stay the same.
  const titles = datas.map(({ title = "" }) => title);
  return (
    <DropDown
      options={titles}
      selected={chosen}
      label={`${label} ${titles[chosen] ?? ""}`.trim()}
      style={styles.box}
      listStyle={{ minHeight: 120 }}
      rowStyle={{ height: ROW }}
      onSelect={onSelectedChanged}
    >
      <View style={styles.content}>
        <Text numberOfLines={1} style={styles.text}>
          {titles[chosen]}
        </Text>
        <Icon name="down" size={12} />
      </View>
    </DropDown>
  );
}

const styles = StyleSheet.create({
  box: { width: 140, height: ROW, borderRadius: 6, backgroundColor: colors.bgF7 },
  content: { flex: 1, flexDirection: "row", alignItems: "center", paddingHorizontal: 10, gap: 6 },
  text: { flex: 1, fontSize: 14, color: colors.fontBase },
});
