/*
 * Turns the server's counts and the fixed Renka tables into options for `CategoryBar`, and adds a
 * second row of pills for the tiers. The selection is one key held by the parent, and both rows
 * are derived from it. A press in either row hands a key back through `onSelect`.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { finiteNumber, isRecord, maybe } from "@/core/reading/answer";
import { CategoryBar } from "./CategoryBar";
import type { CategoryOption } from "./categories";
import { PRIMARY, TIERS } from "./renkaCategories";

interface RenkaTaskCategoriesProps {
  selected: string;
  total: number | undefined;
  /** The server's `renkaCategoryCounts` as they came. */
  counts: unknown;
  /**
   * Comes last among the options; without it the list ends with `PRIMARY`.
   */
  arrears?: CategoryOption;
  reserveViewSwitch?: boolean;
  onSelect: (key: string) => void;
}

/** The category bar of the Renka profile; under the revisits it offers their tiers. */
export function RenkaTaskCategories({ selected, counts, ...props }: RenkaTaskCategoriesProps) {
  // The counts are unchecked, so anything but a record gives undefined for every field. A title
  // without a count then stands alone, whereas a count of 0 is shown.
  const countOf = (field: string) =>
    isRecord(counts) ? maybe(finiteNumber)(counts[field]) : undefined;
  // A tier also counts as a revisit: for "rkB" the bar marks "rkRevisit" and the second row marks
  // the B pill. Pressing that pill again goes back to "rkRevisit".
  const isRevisit = selected === "rkRevisit" || TIERS.some(([key]) => key === selected);
  const options = [
    { key: "all", title: "全部", count: props.total },
    ...PRIMARY.map(([key, title, field]) => ({ key, title, count: countOf(field) })),
    ...(props.arrears ? [props.arrears] : []),
  ];
  return (
    <View>
      <CategoryBar
        persistentCategories
        reserveViewSwitch={props.reserveViewSwitch}
        options={options}
        selectedKey={isRevisit ? "rkRevisit" : selected}
        onSelect={({ key }) => props.onSelect(key)}
      />
      {isRevisit && (
        <View style={styles.tiers}>
          {TIERS.map(([key, title, field]) => (
            <Pressable
              key={key}
              role="button"
              aria-label={title}
              aria-selected={key === selected}
              style={styles.target}
              onPress={() => props.onSelect(key === selected ? "rkRevisit" : key)}
            >
              <Text style={[styles.pill, key === selected && styles.selected]}>
                {countOf(field) === undefined ? title : `${title} ${countOf(field)}`}
              </Text>
            </Pressable>
          ))}
        </View>
      )}
    </View>
  );
}

/**
 * The line height of 26 and two borders of 1 make a pill 28 high, so a radius of 14 rounds its
 * ends fully. The border is there in the unselected state too, in the fill's colour, so selecting
 * a pill does not change its size.
 */
const styles = StyleSheet.create({
  tiers: { flexDirection: "row", flexWrap: "wrap", columnGap: 8, paddingHorizontal: 12 },
  target: { minHeight: theme.touch, justifyContent: "center" },
  pill: {
    paddingHorizontal: 10,
    borderRadius: 14,
    borderWidth: 1,
    borderColor: theme.color.surface,
    fontSize: theme.font.subhead,
    lineHeight: 26,
    color: theme.color.textSecondary,
    backgroundColor: theme.color.surface,
  },
  selected: { borderColor: theme.color.accent, fontWeight: "700", color: theme.color.accent },
});
