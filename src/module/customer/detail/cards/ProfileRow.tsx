/*
 * Draws a contact's picture, name and details in a row, with room for a pill and for buttons. Name
 * and second line may each take two lines before they are cut.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { ContactAvatar } from "@/component/ContactAvatar";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { ContactView } from "../contactView";

interface ProfileRowProps {
  /**
   * Only friend and subLine are read. An empty subLine is left out, so that it doesn't take up a
   * gap in the column.
   */
  view: ContactView;
  /** Under the name. */
  pill?: ReactNode;
  /**
   * They stand at the right end, because the column of texts takes all the width that is left.
   */
  buttons?: ReactNode;
}

/** The head of a contact who has no sales figures. */
export const ProfileRow = ({ view: { friend, subLine }, pill, buttons }: ProfileRowProps) => (
  <View style={styles.row}>
    <ContactAvatar uri={friend.avatar} size={60} radius={18} />
    <View style={styles.who}>
      <Text numberOfLines={2} style={styles.name}>
        {friend.nickname}
      </Text>
      {subLine ? (
        <Text numberOfLines={2} style={styles.subLine}>
          {subLine}
        </Text>
      ) : null}
      {pill}
    </View>
    {buttons}
  </View>
);

const { color, font, space } = theme;

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", paddingVertical: space.m },
  who: { flex: 1, alignItems: "flex-start", gap: space.xs, marginLeft: 14 },
  name: { fontSize: 20, fontWeight: "700", color: color.text },
  subLine: { fontSize: font.caption, lineHeight: 18, color: color.textSecondary },
});
