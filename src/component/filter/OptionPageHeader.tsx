/*
 * Draws a back button, a centred title and, if the caller can clear the choice, a button for that.
 * It holds no state: both buttons just call the handlers they were given.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { Button } from "../button/Button";
import { Icon } from "../Icon";
import { Text } from "../Text";
import { theme } from "../theme";

interface OptionPageHeaderProps {
  title: string;
  onBack: () => void;
  /** Clears the choice; if absent, there is no "清除". */
  onClear?: (() => void) | undefined;
}

/** The line above a filter's options. */
export function OptionPageHeader({ title, onBack, onClear }: OptionPageHeaderProps) {
  // Without `onClear`, an empty view as wide as the back button takes the place of "清除". The title
  // fills the space between two 56-wide ends either way, so it stays centred.
  return (
    <View style={styles.header}>
      <Pressable role="button" aria-label="返回" style={styles.button} onPress={onBack}>
        <Icon name="left" size={20} color={colors.fontBase} />
      </Pressable>
      <Text numberOfLines={1} role="heading" style={styles.title}>
        {title}
      </Text>
      {onClear ? (
        <Button text="清除" style={styles.button} textStyle={styles.clear} onPress={onClear} />
      ) : (
        <View style={styles.button} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { height: 44, flexDirection: "row", alignItems: "center" },
  button: { width: 56, height: 44, alignItems: "center", justifyContent: "center" },
  title: { flex: 1, textAlign: "center", fontSize: theme.font.base, color: colors.fontBase },
  clear: { color: colors.fontLabel },
});
