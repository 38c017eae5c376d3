/*
 * Shows one completion item with its texts, a button for each way of confirming it, the smaller
 * steps under it and a link to the chat. Both kinds of confirmation use `Confirm` and end in the
 * same `onAction`, told apart by the reference and the method they pass. Nothing is marked as done
 * here: the done state comes in with the item, so a press shows no result until the host passes a
 * changed one.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { PressStop } from "@/component/button/PressStop";
import { reach } from "@/component/reach";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { openChat } from "./cardActions";
import { type CardView, methodLabel } from "./describeCard";
import { DONE_GREEN, look } from "./look";

interface CompletionItemProps {
  item: CardView["completionItems"][number];
  /**
   * Taken from the card, which sets it while the task is being completed. The link to the chat
   * stays usable.
   */
  disabled: boolean;
  /** Without it the item can only be read. */
  onAction: ((itemRef: string, method: string) => void) | undefined;
}

/** One of the things that the task asks for. Each is confirmed separately. */
export function CompletionItem({ item, disabled, onAction }: CompletionItemProps) {
  const { itemRef, label, actions, link } = item;
  const isDone = item.status === "done";
  // The item's methods report its own reference, as in ("a", "both"), whereas a step reports the
  // step's reference with "done", as in ("c", "done"). A step loses its button once it is done,
  // but the item's methods depend on `actions` alone, not on its status. Methods must not repeat
  // within an item, since they serve as keys.
  return (
    <View style={look.box}>
      <Text style={[look.text, look.strong, isDone && styles.done]}>
        {isDone ? `已完成 · ${label}` : label}
      </Text>
      {item.value !== "" && <Text style={look.text}>{item.value}</Text>}
      {item.detail !== "" && <Text style={look.note}>{item.detail}</Text>}
      {item.nextAction !== "" && <Text style={look.note}>{item.nextAction}</Text>}
      {onAction && actions.length > 0 && (
        <View style={styles.methods}>
          {actions.map((method) => (
            <Confirm
              key={method}
              testID={`completion-method-${itemRef}-${method}`}
              label={methodLabel(method)}
              disabled={disabled}
              onPress={() => onAction(itemRef, method)}
            />
          ))}
        </View>
      )}
      {item.businessItems.map((step) => (
        <View key={step.itemRef} style={styles.step}>
          <Text style={[look.text, step.done && styles.done]}>
            {step.done ? `已办理 · ${step.label}` : step.label}
          </Text>
          {onAction && !step.done && (
            <Confirm
              testID={`completion-item-${step.itemRef}`}
              label="确认办完"
              disabled={disabled}
              onPress={() => onAction(step.itemRef, "done")}
            />
          )}
        </View>
      ))}
      {link && (
        <Pressable role="button" style={styles.original} onPress={() => openChat(link)}>
          <Text style={[look.link, styles.originalText]}>查看聊天原文</Text>
        </Pressable>
      )}
    </View>
  );
}

interface ConfirmProps {
  testID: string;
  label: string;
  disabled: boolean;
  onPress: () => void;
}

/**
 * The spread hands on `testID`, `disabled` and `onPress`. A disabled button looks like a pressed
 * one, so it is dimmed for as long as the host is busy.
 */
const Confirm = ({ label, ...props }: ConfirmProps) => (
  <PressStop>
    <Pressable
      role="button"
      style={({ pressed }) => [look.row, look.target, (pressed || props.disabled) && look.pressed]}
      {...props}
    >
      <Text style={[look.link, styles.confirm]}>{label}</Text>
    </Pressable>
  </PressStop>
);

/**
 * With a line of 30 and a border of 1 above and below, `confirm` is 32 high, twice its radius of
 * 16, which gives round ends. `originalText` has the same height of 32.
 */
const styles = StyleSheet.create({
  done: { color: DONE_GREEN },
  methods: { flexDirection: "row", flexWrap: "wrap", columnGap: 8 },
  step: { alignItems: "flex-start" },
  confirm: {
    paddingHorizontal: 12,
    borderRadius: 16,
    borderWidth: 1,
    borderColor: theme.color.accent,
    lineHeight: 30,
    backgroundColor: theme.color.surface,
  },
  original: { alignSelf: "flex-start", ...reach(6) },
  originalText: { lineHeight: 32 },
});
