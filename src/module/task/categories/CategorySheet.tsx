/*
 * Lists the options it is given in a sheet, with a check mark at the selected one. Unlike the bar,
 * it filters nothing out, so a category without tasks can be chosen here. A press reports the
 * option and then closes the sheet. Whether it is open is the parent's state, which reaches it
 * through `visible` and is changed through `onClose`.
 */
import { Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { useInsets } from "@/component/insets";
import { Sheet } from "@/component/overlay/Sheet";
import { ScrollView } from "@/component/ScrollView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { TaskIcon } from "../TaskIcon";
import type { CategoryOption } from "./categories";
import { shownCount, spokenOption } from "./categorySegments";

interface CategorySheetProps {
  visible: boolean;
  /**
   * Whether a count of 0 is shown and spoken; an undefined count is left out either way.
   */
  showZeroCounts: boolean;
  options: readonly CategoryOption[];
  selectedKey: string;
  onSelect: (option: CategoryOption) => void;
  onClose: () => void;
}

/**
 * Used for the tag and for the spoken label, because the row's `aria-label` has to name what the
 * tag shows.
 */
const FEATURE_VIEW = "功能视图";

export function CategorySheet({ options, selectedKey, onClose, ...props }: CategorySheetProps) {
  // The list may take 62% of the window, for example 496 of 800; longer lists scroll inside it,
  // since the sheet's own scrolling is turned off.
  const { height } = useWindowDimensions();
  const { bottom } = useInsets();
  return (
    <Sheet
      title="筛选任务分类"
      visible={props.visible}
      maskClosable
      scrolls={false}
      // With the sheet's own padding and the bottom inset, at least 20 above the phone's edge.
      contentStyle={{ paddingBottom: Math.max(0, theme.space.s - bottom) }}
      onClose={onClose}
    >
      <ScrollView style={{ maxHeight: height * 0.62 }}>
        {options.map((option) => {
          const isSelected = option.key === selectedKey;
          const count = shownCount(option, props.showZeroCounts);
          const spoken = spokenOption(option.title, count);
          return (
            <Pressable
              key={option.key}
              testID={`ai-task-category-option-${option.key}`}
              role="button"
              aria-label={option.featureView ? `${spoken}，${FEATURE_VIEW}` : spoken}
              aria-selected={isSelected}
              style={({ pressed }) => [styles.row, pressed && styles.pressed]}
              onPress={() => {
                // The selected option is reported too, which lets the bar scroll its segment back
                // into view.
                props.onSelect(option);
                onClose();
              }}
            >
              <Text style={[styles.title, isSelected && styles.selected]}>{option.title}</Text>
              {count !== undefined && <Text style={styles.count}>{count}</Text>}
              {option.featureView && <Text style={styles.tag}>{FEATURE_VIEW}</Text>}
              <View style={styles.end}>
                {isSelected && <TaskIcon name="check" size={20} color={theme.color.accent} />}
              </View>
            </Pressable>
          );
        })}
      </ScrollView>
    </Sheet>
  );
}

/**
 * A long title shrinks before the count and the tag do, and `end` takes up the free width, which
 * keeps the check mark at the right edge.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.s,
    paddingHorizontal: theme.space.l,
  },
  pressed: { backgroundColor: theme.color.pressed },
  title: { flexShrink: 1, fontSize: theme.font.base, color: theme.color.text },
  selected: { fontWeight: "700", color: theme.color.accent },
  count: { fontSize: theme.font.body, color: theme.color.textSecondary },
  tag: {
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: theme.radius.s,
    fontSize: 11,
    color: theme.color.textSecondary,
    backgroundColor: theme.color.inset,
  },
  end: { flexGrow: 1, alignItems: "flex-end" },
});
