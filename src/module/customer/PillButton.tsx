import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

interface PillButtonProps {
  text: string;
  onPress?: (() => void) | undefined;
  color?: string;
  disabled?: boolean;
}

/** The small action at the end of a row or card. */
export function PillButton({ text, color = theme.color.accent, ...props }: PillButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      style={({ pressed }) => [styles.target, (pressed || props.disabled) && styles.dimmed]}
      {...props}
    >
      <View style={[styles.pill, { borderColor: color }]}>
        <Text style={[styles.text, { color }]}>{text}</Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  target: { minHeight: theme.touch, justifyContent: "center", paddingLeft: 6 },
  pill: {
    height: 30,
    paddingHorizontal: 14,
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: 15,
  },
  text: { fontSize: theme.font.subhead },
  dimmed: { opacity: 0.4 },
});
