/*
 * Copies a value when pressed, then shows a toast and calls the owner back. Both wait for the copy
 * to finish, so neither happens if `copyText` rejects.
 */
import { Pressable, type StyleProp, StyleSheet, type TextStyle } from "react-native";
import { toast } from "@/core/look/toast";
import { copyText } from "@/core/platform/clipboard";
import { Icon } from "../Icon";
import { reach } from "../reach";
import { Text } from "../Text";

interface CopyBtnProps {
  /** Nothing is drawn while there is nothing to copy. */
  value?: string | number | null;
  txt?: string;
  /** For screen readers, where several of these buttons are close together. */
  label?: string;
  iconSize?: number;
  iconColor?: string;
  textStyle?: StyleProp<TextStyle>;
  callback?: () => void;
  toastTxt?: string;
}

export function CopyBtn({ value, txt = "", toastTxt = "复制成功", ...props }: CopyBtnProps) {
  // The number 0 counts as nothing to copy and draws no button, while the text "0" does.
  if (!value) return null;
  const copy = async () => {
    await copyText(String(value));
    toast.success(toastTxt);
    props.callback?.();
  };
  // An icon without text still needs a name for screen readers: `label` comes first, then `txt`,
  // then "复制".
  return (
    <Pressable
      role="button"
      aria-label={props.label ?? (txt || "复制")}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      onPress={copy}
    >
      <Icon name="copy" size={props.iconSize ?? 14} color={props.iconColor ?? "#1D2125"} />
      {txt !== "" && <Text style={[styles.text, props.textStyle]}>{txt}</Text>}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 4, ...reach(15, 15) },
  text: { fontSize: 12, color: "#333", textDecorationLine: "underline" },
  pressed: { opacity: 0.5 },
});
