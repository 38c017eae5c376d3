/*
 * Draws a button in two layers: the outer one takes the touch and fades to 0.6 opacity while held,
 * the inner one carries colour, icon and text.
 */
import { Pressable, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { AiIcon, type AiIconProps } from "../../AiIcon";
import { ANSWER_COLOR, createStyleWithScale } from "./look";

interface PillProps {
  label: string;
  icon?: AiIconProps["name"];
  /**
   * Colours the visible shape alone; the rest of the touch area stays transparent.
   */
  fill?: string;
  color?: string;
  onPress(): void;
}

/** A small rounded button; its touch area is taller than it looks. */
export function Pill(props: PillProps) {
  const { label, icon, fill = theme.color.surface, color = ANSWER_COLOR, onPress } = props;
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [styles.area, pressed && { opacity: 0.6 }]}
      onPress={onPress}
    >
      <View style={[styles.pill, { backgroundColor: fill }]}>
        {icon && <AiIcon name={icon} size={15} color={theme.color.accent} />}
        <Text style={[styles.label, { color }]}>{label}</Text>
      </View>
    </Pressable>
  );
}

/**
 * At scale 1 the shape is 18 + 2 * 7 = 32 high, so radius 16 rounds its ends fully and centring
 * leaves 6 of touch area above and below.
 */
const styles = createStyleWithScale({
  area: { minHeight: 44, maxWidth: "100%", justifyContent: "center" },
  pill: {
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
    paddingVertical: 7,
    paddingHorizontal: 14,
    borderRadius: 16,
  },
  label: { flexShrink: 1, fontSize: 13, lineHeight: 18 },
});
