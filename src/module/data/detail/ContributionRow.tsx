import { Pressable, StyleSheet, View } from "react-native";
import { Image } from "@/component/Image";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { NavigationService } from "@/core/navigation/NavigationService";
import { WX_FRIEND_DETAIL_SCREEN } from "@/core/navigation/routeNames";
import type { MetricContribution, MetricType } from "@/session/api/bff/metrics";
import { contributionLines } from "./explanation";

interface ContributionRowProps {
  metricType: MetricType;
  row: MetricContribution;
}

/** A friend's share in the metric. Only the picture leads to the friend. */
export function ContributionRow({ metricType, row }: ContributionRowProps) {
  const { wxContactId, avatar, wxAccount } = row;
  const name = row.alias || row.nickname;
  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        aria-label={`查看${name}的好友详情`}
        onPress={() => NavigationService.navigate(WX_FRIEND_DETAIL_SCREEN, { wxContactId })}
      >
        <Image source={avatar || undefined} style={styles.avatar} />
      </Pressable>
      <View style={styles.text}>
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        {wxAccount ? <Text style={styles.line}>微信号：{wxAccount}</Text> : null}
        {contributionLines(metricType, row).map((line) => (
          <Text key={line} style={styles.line}>
            {line}
          </Text>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    marginHorizontal: theme.space.l,
    paddingVertical: theme.space.m,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  avatar: { width: 44, height: 44, borderRadius: 22 },
  text: { flex: 1, marginLeft: theme.space.m },
  name: { fontSize: theme.font.base, lineHeight: 22, color: theme.color.text },
  line: { fontSize: theme.font.subhead, lineHeight: 20, color: theme.color.textSecondary },
});
