/*
 * Fills the room of a screen's content with a spinner or with a text and an optional button.
 */
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { ActionButton } from "./ActionButton";
import { look } from "./look";

export const Loading = () => (
  <View style={[look.center, styles.place]}>
    <ActivityIndicator accessibilityLabel="加载中" color={theme.color.accent} />
  </View>
);

/**
 * `retry` is spread into `ActionButton`, so its fields must keep the names of that button's props.
 */
interface NoticeProps {
  text: string;
  retry?: { label: string; onPress: () => void };
}

/** Stands in the place of content that isn't there. */
export const Notice = ({ text, retry }: NoticeProps) => (
  <View style={[look.center, styles.place]}>
    <Text style={styles.text}>{text}</Text>
    {retry && (
      <View style={styles.retry}>
        <ActionButton {...retry} />
      </View>
    )}
  </View>
);

/**
 * `retry` is a row because the button grows along its parent's main axis: here it fills the 132 in
 * width, while in a column it would stretch in height.
 */
const styles = StyleSheet.create({
  place: { flexGrow: 1, gap: theme.space.l, padding: theme.space.xl },
  text: { fontSize: theme.font.body, textAlign: "center", color: theme.color.textSecondary },
  retry: { width: 132, flexDirection: "row" },
});
