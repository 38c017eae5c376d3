import type { ReactNode } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { toast } from "@/core/look/toast";
import { look } from "./look";

interface RenkaCardActionProps {
  label: string;
  /** Why it can't be used. If set, the button is faded, and a press shows this reason. */
  reason?: string | undefined;
  style?: StyleProp<ViewStyle>;
  onPress: () => void;
  children: ReactNode;
}

/** A button of a task card. */
export function RenkaCardAction({ label, reason, style, ...props }: RenkaCardActionProps) {
  const button = (
    <Pressable
      role="button"
      aria-label={label}
      disabled={!!reason}
      style={({ pressed }) => [
        look.row,
        look.target,
        style,
        pressed && look.pressed,
        !!reason && look.faded,
      ]}
      onPress={() => props.onPress()}
    >
      {props.children}
    </Pressable>
  );
  if (!reason) return button;
  return (
    <View>
      {button}
      <Pressable
        role="button"
        aria-label={`${label}不可用，查看原因`}
        accessibilityHint={reason}
        style={StyleSheet.absoluteFill}
        onPress={() => toast.show(reason)}
      />
    </View>
  );
}
