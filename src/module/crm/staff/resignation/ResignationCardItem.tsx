/*
 * Draws one card for a person who has left, with up to two buttons for handing over what is still
 * in that person's name. A table ties each button to a route, a title, a colour and the row's
 * count field. The card offers the buttons whose count is set and reports the pressed route to its
 * parent, which does the navigation.
 */
import { StyleSheet, View } from "react-native";
import { CommentBtn } from "@/component/button/CommentBtn";
import { CardBox } from "@/component/card/CardBox";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { formatUtils } from "@/core/date/format";
import { colors } from "@/core/look/colors";
import { cardLook } from "../cardLook";
import type { Leaver } from "./ResignationListStore";

/**
 * `as const` keeps the routes and count names as literal types; without it, HandOverRoute would
 * widen to plain string.
 */
const HAND_OVERS = [
  {
    route: "BusinessListScreen",
    title: "分配商机",
    count: "potentialUserNum",
    color: colors.businessActive,
  },
  {
    route: "FormalListScreen",
    title: "分配客户",
    count: "formalUserNum",
    color: colors.clientActive,
  },
] as const;

export type HandOverRoute = (typeof HAND_OVERS)[number]["route"];

interface ResignationCardProps {
  item: Leaver;
  onPressBottomEdit: (route: HandOverRoute) => void;
}

export function ResignationCardItem({ item, onPressBottomEdit }: ResignationCardProps) {
  // A count of 0 and a missing one both drop the button: with potentialUserNum 3 and formalUserNum
  // 0, just "分配商机(3)" is drawn.
  const open = HAND_OVERS.filter(({ count }) => item[count]);
  return (
    <CardBox style={cardLook.card}>
      <View style={styles.top}>
        <Text role="heading" style={styles.name}>
          {item.staffName}
        </Text>
        <Text numberOfLines={1} style={styles.department}>
          {item.depName}
        </Text>
      </View>
      <Text style={cardLook.hint}>离职日期 {formatUtils.dateStr(item.leaveDate, "YY-MM-DD")}</Text>
      {open.length > 0 && (
        <View style={cardLook.buttons}>
          {open.map(({ route, title, count, color }) => (
            <CommentBtn
              key={route}
              txt={`${title}(${item[count]})`}
              themeColor={color}
              onPress={() => onPressBottomEdit(route)}
            />
          ))}
        </View>
      )}
    </CardBox>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: "row", alignItems: "baseline", gap: theme.space.s },
  name: { fontSize: theme.font.base, color: theme.color.text },
  department: { flexShrink: 1, fontSize: theme.font.caption, color: theme.color.textHint },
});
