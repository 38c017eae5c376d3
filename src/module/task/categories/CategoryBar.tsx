/*
 * Draws the categories as one row: a filter button, then segments that scroll sideways. The
 * options are first narrowed to the segments, and their keys go to `useSelectedInView`, which
 * measures the segments and scrolls to the selected one. The button opens a sheet, which gets the
 * full list of options. A press on a segment and a choice in the sheet both run through `select`,
 * so the parent hears of them in the same way. The selection itself is the parent's: the bar marks
 * whatever `selectedKey` it is given.
 */
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { ScrollView } from "@/component/ScrollView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useLazyPart } from "@/component/useLazyPart";
import { TaskIcon } from "../TaskIcon";
import type { CategoryOption } from "./categories";
import { shownCount, spokenOption, visibleSegmentOptions } from "./categorySegments";
import { useSelectedInView } from "./useSelectedInView";

/**
 * Taken off the right side of the whole bar, so the scrolling row ends before the switch instead
 * of sliding under it.
 */
const VIEW_SWITCH_ROOM = 54;

/**
 * Stands outside the component, so `useLazyPart` is handed the same function on every render.
 */
const loadSheet = () => import("./CategorySheet").then((file) => file.CategorySheet);

interface CategoryBarProps {
  options: readonly CategoryOption[];
  /**
   * Any key but "all" puts the dot on the filter button.
   */
  selectedKey: string;
  /** Also called for the option that is selected already. */
  onSelect: (option: CategoryOption) => void;
  /** Every category shows, also without tasks. */
  persistentCategories?: boolean;
  /** Leaves room for the view switch, which lies over the tab's top right corner. */
  reserveViewSwitch?: boolean;
}

/** The categories that have tasks as a row of segments, and all of them behind a filter button. */
export function CategoryBar(props: CategoryBarProps) {
  const { options, selectedKey, persistentCategories = false } = props;
  // With `persistentCategories` the options keep the caller's order, and a feature view gets a
  // segment only while it is selected. Otherwise `visibleSegmentOptions` sets the order and drops
  // what is empty: a category with count 0 disappears unless it is selected.
  const segments = persistentCategories
    ? options.filter(({ key, featureView }) => !featureView || key === selectedKey)
    : visibleSegmentOptions(options, selectedKey);
  const keys = segments.map(({ key }) => key);
  const { row, rowProps, measure, reveal } = useSelectedInView(keys, selectedKey);

  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  const Sheet = useLazyPart(loadSheet, isOpen, close);

  // Pressing the selected segment leaves `selectedKey` as it was, so the effect in
  // `useSelectedInView` does not run again. `reveal` is called here for that case, to bring back a
  // segment that was scrolled away.
  const select = (option: CategoryOption) => {
    if (option.key === selectedKey) reveal();
    props.onSelect(option);
  };

  return (
    <View style={[styles.bar, props.reserveViewSwitch && styles.besideSwitch]}>
      <Pressable
        testID="ai-task-category-filter-button"
        role="button"
        aria-label="筛选任务分类"
        aria-expanded={isOpen}
        style={({ pressed }) => [styles.filter, pressed && styles.pressed]}
        onPress={() => setIsOpen(true)}
      >
        <View style={styles.circle}>
          <TaskIcon name="filter" size={18} color={theme.color.text} />
          {selectedKey !== "all" && (
            <View testID="ai-task-category-filter-dot" aria-hidden style={styles.dot} />
          )}
        </View>
      </Pressable>
      <ScrollView
        ref={row}
        horizontal
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.segments}
        {...rowProps}
      >
        {segments.map((option) => {
          const isSelected = option.key === selectedKey;
          // A count of 0 is a number here only with `persistentCategories`; otherwise it becomes
          // undefined, and both the figure and its spoken "0项" are left out.
          const count = shownCount(option, persistentCategories);
          return (
            <Pressable
              key={option.key}
              testID={`ai-task-category-segment-${option.key}`}
              role="button"
              aria-label={spokenOption(option.title, count)}
              aria-selected={isSelected}
              style={({ pressed }) => [styles.target, pressed && styles.pressed]}
              onLayout={measure(option.key)}
              onPress={() => select(option)}
            >
              <View style={[styles.segment, isSelected && styles.selected]}>
                <Text style={[styles.title, isSelected && styles.selectedText]}>
                  {option.title}
                </Text>
                {count !== undefined && (
                  <Text style={[styles.count, isSelected && styles.selectedText]}>{count}</Text>
                )}
              </View>
            </Pressable>
          );
        })}
      </ScrollView>
      {Sheet && (
        <Sheet
          visible={isOpen}
          showZeroCounts={persistentCategories}
          options={options}
          selectedKey={selectedKey}
          onSelect={select}
          onClose={close}
        />
      )}
    </View>
  );
}

/**
 * The paddings add up to equal edges. On the left, 6 of the bar and 6 beside the 32 wide circle in
 * its 44 wide button make 12; on the right, 9 of the row and 3 of the last target make 12 as well.
 * Two neighbouring segments stand 3 + 3 = 6 apart.
 */
const styles = StyleSheet.create({
  bar: { height: 44, flexDirection: "row", paddingLeft: 6 },
  besideSwitch: { paddingRight: VIEW_SWITCH_ROOM },
  filter: { width: 44, alignItems: "center", justifyContent: "center" },
  circle: {
    width: 32,
    height: 32,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 16,
    backgroundColor: theme.color.surface,
  },
  dot: {
    position: "absolute",
    top: 0,
    right: 0,
    width: 8,
    height: 8,
    borderRadius: 4,
    backgroundColor: theme.color.accent,
  },
  segments: { paddingRight: 9 },
  target: { justifyContent: "center", paddingHorizontal: 3 },
  segment: {
    height: 32,
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
    paddingHorizontal: 12,
    borderRadius: 16,
    backgroundColor: theme.color.surface,
  },
  selected: { backgroundColor: theme.color.accent },
  title: { fontSize: theme.font.body, color: theme.color.text },
  count: { fontSize: theme.font.caption, color: theme.color.textSecondary },
  selectedText: { fontWeight: "700", color: theme.color.textOnAccent },
  pressed: { opacity: 0.7 },
});
