/*
 * Shows a centred card that invites the user to bind the contact, with a title worked out from the
 * current user. It is an observer because it reads CommonStore.user while rendering, and so
 * follows a change of user. The text for a group promises service data but no portrait.
 */
import { observer } from "mobx-react-lite";
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { getBindCustomerGuideTitle } from "@/session/capability";
import { CommonStore } from "@/session/commonStore";

export const BindGuideCard = observer(({ isGroup }: { isGroup: boolean }) => (
  <View style={styles.card}>
    <Text style={styles.title}>{getBindCustomerGuideTitle(CommonStore.user)}</Text>
    <Text style={styles.text}>
      {isGroup ? "绑定后可查看服务数据" : "绑定后可查看客户画像与服务数据"}
    </Text>
  </View>
));

const styles = StyleSheet.create({
  card: {
    alignItems: "center",
    gap: theme.space.s,
    paddingVertical: 32,
    paddingHorizontal: theme.space.l,
    borderRadius: 16,
    backgroundColor: theme.color.surface,
  },
  title: { fontSize: theme.font.base, fontWeight: "700", color: theme.color.text },
  text: { fontSize: theme.font.subhead, color: theme.color.textSecondary },
});
