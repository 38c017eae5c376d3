/*
 * Draws an icon button for one of two fixed actions, with picture and spoken name looked up by
 * `kind` in one table.
 */
import { Image, Pressable, StyleSheet } from "react-native";
import call from "@/resource/contacts/ic_quick_call.png";
import wechat from "@/resource/contacts/ic_quick_wechat.png";
import { theme } from "../theme";

/**
 * The image is hidden from screen readers, so `name` is what they announce. The `kind` prop takes
 * its type from these keys, so a new entry here is accepted there at once.
 */
const KINDS = {
  wechat: { name: "打开微信", icon: wechat },
  call: { name: "拨打电话", icon: call },
};

interface QuickButtonProps {
  kind: keyof typeof KINDS;
  onPress(): void;
  disabled?: boolean;
}

/** The round button beside a contact's name. */
export function QuickButton({ kind, onPress, disabled = false }: QuickButtonProps) {
  return (
    <Pressable
      role="button"
      aria-label={KINDS[kind].name}
      disabled={disabled}
      style={({ pressed }) => [styles.button, (pressed || disabled) && styles.dimmed]}
      onPress={onPress}
    >
      <Image aria-hidden source={KINDS[kind].icon} style={styles.icon} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    width: theme.touch,
    height: theme.touch,
    alignItems: "center",
    justifyContent: "center",
  },
  icon: { width: 32, height: 32 },
  dimmed: { opacity: 0.4 },
});
