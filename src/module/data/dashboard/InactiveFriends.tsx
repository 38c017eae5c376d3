import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { Image } from "@/component/Image";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { formatUtils } from "@/core/date/format";
import { RefreshState } from "@/core/list/refreshState";
import { NavigationService } from "@/core/navigation/NavigationService";
import { WX_FRIEND_DETAIL_SCREEN } from "@/core/navigation/routeNames";
import defaultAvatar from "@/resource/contacts/default_avatar.png";
import type { InactiveFriendItem } from "@/session/api/bff/metrics";

// The parts of one white card: head, a row for each friend, foot.

export function InactiveCardHeader({ total }: { total: number }) {
  return (
    <View style={[styles.card, styles.head]}>
      <Text role="heading" style={styles.title}>
        超 1 个月不活跃的好友
      </Text>
      {total > 0 && <Text style={styles.total}>{total}</Text>}
    </View>
  );
}

export function InactiveFriendRow({ item }: { item: InactiveFriendItem }) {
  const { wxContactId, avatar, alias, nickname, lastContactDate } = item;
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [styles.card, styles.row, pressed && styles.pressed]}
      onPress={() => NavigationService.navigate(WX_FRIEND_DETAIL_SCREEN, { wxContactId })}
    >
      <Image source={avatar || defaultAvatar} style={styles.avatar} />
      <View style={styles.text}>
        <Text numberOfLines={1} style={styles.name}>
          {alias?.trim() || nickname}
        </Text>
        <Text numberOfLines={1} style={styles.contact}>
          上次联系：{formatUtils.formatShort(lastContactDate) || "--"}
        </Text>
      </View>
    </Pressable>
  );
}

interface FooterProps {
  refreshState: RefreshState;
  isEmpty: boolean;
  /** No dashboard has ever come, so the friends are unknown. */
  isUnavailable: boolean;
  version: string;
}

export function InactiveCardFooter({ version, ...state }: FooterProps) {
  return (
    <>
      <View style={[styles.card, styles.foot]} role="status">
        {!state.isEmpty && state.refreshState === RefreshState.FooterRefreshing && (
          <ActivityIndicator size="small" color={theme.color.textSecondary} />
        )}
        <Text style={styles.footText}>{footerText(state)}</Text>
      </View>
      <Text style={styles.version}>{version}</Text>
    </>
  );
}

function footerText({ refreshState, isEmpty, isUnavailable }: Omit<FooterProps, "version">) {
  if (isUnavailable) return "加载失败，下拉重试";
  if (isEmpty) return "暂无不活跃好友";
  switch (refreshState) {
    case RefreshState.FooterRefreshing:
      return "加载中…";
    case RefreshState.NoMoreData:
      return "已加载全部";
    case RefreshState.Failure:
      return "加载失败，上拉重试";
    default:
      return "";
  }
}

const styles = StyleSheet.create({
  card: {
    marginHorizontal: theme.space.m,
    paddingHorizontal: theme.space.l,
    flexDirection: "row",
    alignItems: "center",
    backgroundColor: theme.color.surface,
  },
  head: {
    marginTop: theme.space.m,
    paddingTop: theme.space.l,
    paddingBottom: theme.space.s,
    justifyContent: "space-between",
    borderTopLeftRadius: theme.radius.l,
    borderTopRightRadius: theme.radius.l,
  },
  title: { fontSize: theme.font.base, fontWeight: "700", color: theme.color.text },
  total: { fontSize: theme.font.body, color: theme.color.textSecondary },
  row: { height: 68 },
  pressed: { opacity: 0.8 },
  avatar: { width: 44, height: 44, borderRadius: theme.radius.m },
  text: { flex: 1, marginLeft: theme.space.m },
  name: { fontSize: theme.font.base, lineHeight: 22, color: theme.color.text },
  contact: { marginTop: 2, fontSize: theme.font.subhead, color: theme.color.textSecondary },
  foot: {
    minHeight: 44,
    justifyContent: "center",
    borderBottomLeftRadius: theme.radius.l,
    borderBottomRightRadius: theme.radius.l,
  },
  footText: {
    marginLeft: theme.space.s,
    fontSize: theme.font.subhead,
    color: theme.color.textSecondary,
  },
  version: {
    marginTop: theme.space.l,
    fontSize: theme.font.caption,
    color: theme.color.textHint,
    textAlign: "center",
  },
});
