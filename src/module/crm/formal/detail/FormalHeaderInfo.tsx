/*
 * Shows the top of the customer page: avatar, title, star, last contact and tags. It only displays
 * what it is given; a press on the star goes to the parent, which passes the changed record back.
 */
import { StyleSheet, View } from "react-native";
import { ContactAvatar } from "@/component/ContactAvatar";
import { TagDisplay } from "@/component/label/TagDisplay";
import { reach } from "@/component/reach";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { shortDate } from "../../widgets/cardParts";
import { StarSwitch } from "../StarSwitch";
import { type CustomerDetail, titleOf } from "./customerDetail";

interface FormalHeaderInfoProps {
  detail: CustomerDetail;
  /**
   * True while a star request runs; the switch is disabled for that time.
   */
  isStarring: boolean;
  onToggleCollect: () => void;
}

export function FormalHeaderInfo({ detail, isStarring, onToggleCollect }: FormalHeaderInfoProps) {
  // Also has to work with the empty record shown before the first answer: the title is then empty,
  // the last contact reads "-" and the tags are undefined. Empty tag groups are filtered out
  // before display.
  return (
    <View style={styles.head}>
      <View style={styles.avatar}>
        <ContactAvatar uri={detail.wxContactInfo?.avatar} size={52} />
      </View>
      <View style={styles.texts}>
        <View style={styles.titleLine}>
          <Text numberOfLines={2} style={styles.title}>
            {titleOf(detail)}
          </Text>
          <StarSwitch
            label="星标"
            isCollected={detail.isCollected}
            disabled={isStarring}
            style={reach(11, 11)}
            onPress={onToggleCollect}
          />
        </View>
        <Text style={styles.contact}>上次联系：{shortDate(detail.lastServeDate) || "-"}</Text>
        <TagDisplay data={detail.customerInfo?.tags.filter((group) => group.length > 0)} />
      </View>
    </View>
  );
}

/**
 * The avatar's ring stays a circle because its radius is half the outer width: 52 plus two borders
 * of 1 makes 54, and half of that is 27.
 */
const styles = StyleSheet.create({
  head: {
    flexDirection: "row",
    alignItems: "flex-start",
    gap: theme.space.m,
    paddingHorizontal: theme.space.l,
    paddingVertical: theme.space.m,
  },
  avatar: { borderWidth: 1, borderColor: theme.color.line, borderRadius: 27 },
  texts: { flex: 1, gap: 6 },
  titleLine: { flexDirection: "row", alignItems: "flex-start", gap: theme.space.m },
  title: { flex: 1, fontSize: 17, lineHeight: 23, fontWeight: "bold", color: theme.color.text },
  contact: { fontSize: theme.font.caption, color: theme.color.textHint },
});
