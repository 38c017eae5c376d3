/*
 * Shows a spinner with a text while `startUp` runs. The screen starts that work once, when it
 * mounts, and takes no result from it.
 */
import { useEffect } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { startUp } from "./startUp";

/** The first screen after launch; it stays until it is known where the user goes. */
export function AuthLoadingScreen() {
  // `void` drops what `startUp` returns, since React would take a returned value for the effect's
  // cleanup function.
  useEffect(() => void startUp(), []);
  return (
    <View style={styles.screen}>
      <ActivityIndicator size="large" color={theme.color.accent} accessibilityLabel="加载中" />
      <Text style={styles.text}>加载中...</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    gap: theme.space.l,
    backgroundColor: theme.color.surface,
  },
  text: { fontSize: theme.font.body, color: theme.color.textSecondary },
});
