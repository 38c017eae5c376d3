// biome-ignore-all lint/suspicious/noArrayIndexKey: names can repeat, so only the index identifies a row or a button
import { View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { Card } from "./card";
import type { LinkHandler } from "./links";
import { ANSWER_COLOR, createStyleWithScale } from "./look";
import { Pill } from "./Pill";

/** Its buttons only act inside the app: an address that is left to the system isn't opened. */
export const DetailCardView = ({ data, onLinkPress }: { data: Card; onLinkPress: LinkHandler }) => (
  <View style={styles.card}>
    <Text style={styles.title}>{data.title}</Text>
    {data.rows.map(({ name, value }, index) => (
      <View key={index} style={styles.row}>
        {name ? <Text style={[styles.text, styles.name]}>{`${name}：`}</Text> : null}
        <Text selectable style={[styles.text, styles.value]}>
          {value}
        </Text>
      </View>
    ))}
    {data.buttons.length > 0 && (
      <View style={styles.buttons}>
        {data.buttons.map(({ name, action }, index) => (
          <Pill
            key={index}
            label={name}
            fill={theme.color.accent}
            color={theme.color.textOnAccent}
            onPress={() => onLinkPress(action)}
          />
        ))}
      </View>
    )}
  </View>
);

const styles = createStyleWithScale({
  card: { gap: 6, paddingVertical: 4 },
  title: { fontSize: 16, fontWeight: "bold", color: ANSWER_COLOR },
  row: { flexDirection: "row" },
  text: { fontSize: 14, lineHeight: 20 },
  name: { maxWidth: "50%", color: theme.color.textSecondary },
  value: { flex: 1, color: ANSWER_COLOR },
  buttons: { flexDirection: "row", flexWrap: "wrap", columnGap: 20 },
});
