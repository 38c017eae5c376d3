/*
 * Centres an optional sign, an optional line of grey text and any children below one another in
 * the space that the parent leaves.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { GREY } from "./look";

interface NoticeProps {
  sign?: ReactNode;
  /**
   * Empty text is left out like missing text, so it takes no gap between the sign and the
   * children.
   */
  text?: string;
  children?: ReactNode;
}

/** Stands in the middle of a chat that has no messages to show. */
export const Notice = ({ sign, text, children }: NoticeProps) => (
  <View style={styles.notice}>
    {sign}
    {text ? <Text style={styles.text}>{text}</Text> : null}
    {children}
  </View>
);

const styles = StyleSheet.create({
  notice: { flex: 1, alignItems: "center", justifyContent: "center", gap: theme.space.s },
  text: { fontSize: theme.font.body, color: GREY },
});
