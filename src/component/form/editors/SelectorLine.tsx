/*
 * Draws one pressable line with the chosen text, or a placeholder, and an arrow at its right. It
 * holds no state and knows nothing of options: the component around it supplies the text and
 * reacts to the press.
 */
import { Image, type ImageSourcePropType, Pressable, StyleSheet } from "react-native";
import { colors } from "@/core/look/colors";
import { Icon } from "../../Icon";
import { Text } from "../../Text";

/**
 * The optional fields also accept an explicit undefined, so editors can pass an item's fields
 * straight through.
 */
interface SelectorLineProps {
  title?: string | undefined;
  text?: string | undefined;
  placeholder?: string | undefined;
  arrowImage?: ImageSourcePropType | undefined;
  disabled?: boolean | undefined;
  /** Set by the component that opens on a press, such as the date chooser. */
  onClick?: () => void;
}

/** The current choice with an arrow; a press opens the options. */
export function SelectorLine(props: SelectorLineProps) {
  // An empty text counts as no choice, like a missing one. Without a title or text the spoken
  // label is just "请选择", since the joining space is trimmed.
  const { title = "", text, placeholder = "请选择", arrowImage, disabled } = props;
  return (
    <Pressable
      role="button"
      aria-label={`${title} ${text || placeholder}`.trim()}
      disabled={disabled}
      style={({ pressed }) => [styles.line, pressed && styles.pressed]}
      onPress={props.onClick}
    >
      <Text numberOfLines={1} style={[styles.text, !text && styles.placeholder]}>
        {text || placeholder}
      </Text>
      {!disabled &&
        (arrowImage ? (
          <Image source={arrowImage} style={styles.arrow} />
        ) : (
          <Icon name="right" size={14} />
        ))}
    </Pressable>
  );
}

/**
 * The text may shrink and is limited to one line, so a long choice is cut short and leaves room
 * for the arrow.
 */
const styles = StyleSheet.create({
  line: {
    flex: 1,
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "flex-end",
    gap: 6,
  },
  pressed: { opacity: 0.5 },
  text: { flexShrink: 1, textAlign: "right", fontSize: 14, color: colors.fontBase },
  placeholder: { color: colors.fontGray },
  arrow: { width: 14, height: 14 },
});
