/*
 * Draws the button that completes a task, in the states open, in progress and done. The label
 * comes from `completionLabel`, while the look and whether it can be pressed follow from the view
 * and the two flags. A press calls the host's handler without the press event.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { PressStop } from "@/component/button/PressStop";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { TaskIcon } from "../TaskIcon";
import { type CardView, completionLabel } from "./describeCard";
import { ACCENT_FILL, DONE_GREEN, look } from "./look";

interface CompleteButtonProps {
  view: CardView;
  isCompleting: boolean;
  /**
   * The host's own reason to block the button, added to the two that the button knows itself.
   */
  disabled: boolean;
  /**
   * Enlarges the icon from 16 to 18 and makes the text bigger and bold; the pill keeps its height.
   */
  large?: boolean;
  onPress: () => void;
}

export function CompleteButton({ view, isCompleting, large, ...props }: CompleteButtonProps) {
  const { isDone } = view;
  const label = completionLabel(view, isCompleting);
  // A finished or running task can't be completed again. Only the cases other than done are dimmed
  // below, so a finished task stays fully visible in green.
  const disabled = isDone || isCompleting || props.disabled;
  const size = large ? 18 : 16;
  // The button may lie inside a purchase order's card, which opens the chat when pressed.
  // `PressStop` keeps the two apart.
  return (
    <PressStop>
      <Pressable
        testID="ai-task-complete-button"
        role="button"
        aria-label={label}
        aria-busy={isCompleting}
        disabled={disabled}
        style={({ pressed }) => [
          look.row,
          look.target,
          (pressed || (disabled && !isDone)) && look.pressed,
        ]}
        onPress={() => props.onPress()}
      >
        <View style={[look.row, styles.pill, isDone && styles.donePill]}>
          {isDone ? (
            <TaskIcon name="checkCircle" size={size} fill={DONE_GREEN} color="#fff" />
          ) : (
            <TaskIcon name="checkCircle" size={size} color={theme.color.accent} />
          )}
          <Text style={[styles.text, large && styles.large, isDone && styles.done]}>{label}</Text>
        </View>
      </Pressable>
    </PressStop>
  );
}

const styles = StyleSheet.create({
  pill: { height: 34, paddingHorizontal: 12, borderRadius: 17, backgroundColor: ACCENT_FILL },
  donePill: { backgroundColor: "transparent" },
  text: { fontSize: theme.font.body, color: theme.color.accent },
  large: { fontSize: 15, fontWeight: "700" },
  done: { color: DONE_GREEN },
});
