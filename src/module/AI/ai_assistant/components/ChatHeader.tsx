/*
 * Shows the chat's title bar, with a back button on the left and a button for a new conversation
 * on the right. Both only call the parent, whereas a press on the title goes to `AIChatScreen`
 * directly.
 */
import { Pressable, View } from "react-native";
import { Icon } from "@/component/Icon";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { NavigationService } from "@/core/navigation/NavigationService";
import { ImageButton } from "./ImageButton";
import { createStyleWithScale } from "./look";

interface ChatHeaderProps {
  title: string;
  /**
   * If undefined or empty, its line is left out and the title is centred alone.
   */
  subTitle: string | undefined;
  onBack(): void;
  onNewConversation(): void;
}

export const ChatHeader = ({ title, subTitle, onBack, onNewConversation }: ChatHeaderProps) => (
  <View style={styles.header}>
    <ImageButton source="back" aria-label="返回" onPress={onBack} />
    <Pressable
      role="button"
      aria-label={`${title}，切换助手`}
      style={styles.middle}
      onPress={() => NavigationService.navigate("AIChatScreen")}
    >
      <View style={styles.titleRow}>
        <Text numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        <Icon name="right" color={theme.color.text} />
      </View>
      {subTitle ? (
        <Text numberOfLines={1} style={styles.subTitle}>
          {subTitle}
        </Text>
      ) : null}
    </Pressable>
    <ImageButton source="plus" aria-label="新对话" onPress={onNewConversation} />
  </View>
);

/**
 * The middle may shrink and its texts keep to one line, so a long title is cut off instead of
 * pushing the two buttons out. Within the row only the title shrinks, which keeps the arrow
 * visible.
 */
const styles = createStyleWithScale({
  header: {
    height: 44,
    flexDirection: "row",
    justifyContent: "space-between",
    paddingHorizontal: 6,
  },
  middle: { flexShrink: 1, alignItems: "center", justifyContent: "center", paddingHorizontal: 12 },
  titleRow: { maxWidth: "100%", flexDirection: "row", alignItems: "center", gap: 2 },
  title: { flexShrink: 1, fontSize: 17, fontWeight: "bold", color: theme.color.text },
  subTitle: { maxWidth: "100%", fontSize: 11, color: theme.color.textSecondary },
});
