/*
 * Draws the chip above the chat that tells how the search for the anchor message stands, from two
 * flags its parent holds.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { ChatIcon } from "../ChatIcon";
import { AMBER, BLUE, LIGHT_AMBER, LIGHT_BLUE } from "../look";

interface AnchorStatusProps {
  label: string;
  isMissing: boolean;
  isLocated: boolean;
}

/**
 * `as const` keeps the icon names as literal types instead of plain strings.
 */
const MISSING = { icon: "alert", color: AMBER, backgroundColor: LIGHT_AMBER } as const;
const PRESENT = { icon: "location", color: BLUE, backgroundColor: LIGHT_BLUE } as const;

/** Says whether the anchor message is still being looked for, found or missing. */
export function AnchorStatus({ label, isMissing, isLocated }: AnchorStatusProps) {
  // A missing anchor wins over `isLocated`, for the colours here and for the text below.
  const { icon, color, backgroundColor } = isMissing ? MISSING : PRESENT;
  // With the label "拿货原文" this reads "正在定位拿货原文" first, and "已定位到拿货原文" once the anchor has been in
  // view.
  const progress = isLocated ? `已定位到${label}` : `正在定位${label}`;
  return (
    <View role="status" style={[styles.chip, { backgroundColor }]}>
      <ChatIcon name={icon} size={14} color={color} />
      <Text numberOfLines={1} style={[styles.text, { color }]}>
        {isMissing ? "未找到指定拿货原文" : progress}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  chip: {
    maxWidth: "90%",
    height: 26,
    marginBottom: theme.space.s,
    paddingHorizontal: 10,
    alignSelf: "center",
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.xs,
    borderRadius: 13,
  },
  text: { flexShrink: 1, fontSize: theme.font.caption },
});
