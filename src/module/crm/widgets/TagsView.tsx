import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { getIntentionTxt } from "@/core/enums/intentionText";
import { colors } from "@/core/look/colors";
import type { TagFields } from "../list/rows";

interface TagsViewProps {
  data: Partial<TagFields>;
  industryMax?: number;
  /** For an opportunity, which shows "意向-" if it has no grade. */
  alwaysIntention?: boolean;
}

/** What a customer is, at a glance: intention, product lines, kind of business, industries. */
export function TagsView({ data, industryMax = 3, alwaysIntention }: TagsViewProps) {
  const { intention, sysTypeNames = [], activeSysTypeNames = [], industryNames = [] } = data;
  const tags: [text: string, color: string][] = [];
  if (intention || alwaysIntention) {
    tags.push([`意向${getIntentionTxt(intention)}`, colors.intentionBg]);
  }
  for (const name of sysTypeNames) {
    tags.push([name, activeSysTypeNames.includes(name) ? colors.intentionBg : "#AAA"]);
  }
  if (data.bizTypeName) tags.push([data.bizTypeName, colors.bizTypeColor]);
  for (const name of industryNames.slice(0, industryMax)) tags.push([name, colors.industryColor]);

  if (tags.length === 0) return null;
  return (
    <View style={styles.row}>
      {tags.map(([text, backgroundColor], index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: two tags can read alike
        <Text key={index} style={[styles.tag, { backgroundColor }]}>
          {text}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", gap: 4 },
  tag: {
    paddingHorizontal: 5,
    borderRadius: 3,
    overflow: "hidden",
    fontSize: 11,
    lineHeight: 17,
    color: colors.fontWhite,
  },
});
