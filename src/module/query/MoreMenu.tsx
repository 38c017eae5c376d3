/*
 * Shows a bottom sheet with two entries, one leading to the query screen and one to the keyboard
 * settings. The parent holds `visible`, so each handler calls `onClose` before it does its work.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { systemAlert } from "@/component/alert/AppAlert";
import { Icon } from "@/component/Icon";
import { BottomModal } from "@/component/overlay/BottomModal";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { NavigationService } from "@/core/navigation/NavigationService";
import { QUILLON_QUERY_SCREEN } from "@/core/navigation/routeNames";
import { openKeyboardSettings } from "./keyboardBridge";

interface MoreMenuProps {
  visible: boolean;
  onClose: () => void;
}

/** The sheet with the features that have no tab of their own. */
export function MoreMenu({ visible, onClose }: MoreMenuProps) {
  const openQuery = () => {
    onClose();
    NavigationService.navigate(QUILLON_QUERY_SCREEN);
  };
  const openKeyboard = async () => {
    // Closed before the wait, so the sheet is gone whether the settings open or the alert appears.
    onClose();
    try {
      // The `await` is needed: without it a rejection would escape the `catch` and the user would
      // see no alert.
      await openKeyboardSettings();
    } catch {
      systemAlert("输入法", "暂时无法打开输入法设置，请返回Lunoa后重试");
    }
  };
  return (
    <BottomModal visible={visible} title="更多" onClose={onClose}>
      <Entry testID="quillon-query" text="Quillon查数" onPress={openQuery} />
      <View style={styles.line} />
      <Entry testID="keyboard-settings" text="输入法" label="输入法设置" onPress={openKeyboard} />
    </BottomModal>
  );
}

interface EntryProps {
  testID: string;
  text: string;
  /**
   * What a screen reader announces, for an entry whose visible text is too short to say what it
   * opens. Without it, `text` is read.
   */
  label?: string;
  onPress: () => void;
}

/**
 * The default for `label` refers to `text`, so `text` must be destructured before it.
 */
function Entry({ testID, text, label = text, onPress }: EntryProps) {
  return (
    <Pressable
      testID={testID}
      role="button"
      aria-label={label}
      style={({ pressed }) => [styles.entry, pressed && styles.pressed]}
      onPress={onPress}
    >
      <Text style={styles.text}>{text}</Text>
      <Icon name="right" size={16} color={theme.color.textHint} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  entry: {
    height: theme.optionHeight,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  pressed: { opacity: 0.5 },
  text: { fontSize: theme.font.base, color: theme.color.text },
  line: { height: StyleSheet.hairlineWidth, backgroundColor: theme.color.line },
});
