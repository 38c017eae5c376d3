/*
 * Draws a heading and under it one row for each step: a dot with a connecting line at the left,
 * the title, time and text at the right. It holds no state and draws the steps in the order given.
 */
import type { ReactNode } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { Label } from "@/component/label/Label";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";

interface StepsProps {
  /**
   * Nothing is sorted here. Empty content draws no text, and a missing operateTime leaves the time
   * blank.
   */
  data?: { title: string; content: string; operateTime: string | number | undefined }[];
  /** Stands under the content of every step. */
  child?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** What has happened to a request, as a timeline. */
export function Steps({ data = [], child, style }: StepsProps) {
  // The last step has no line: of three steps, those at 0 and 1 are below 2 and get one. Without
  // data only the heading is drawn.
  return (
    <View style={[styles.card, style]}>
      <Text role="heading" style={styles.heading}>
        流程记录
      </Text>
      {data.map(({ title, content, operateTime }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a step is its place in the history
        <View key={index} style={styles.step}>
          <View style={styles.track}>
            <View style={styles.dot} />
            {index < data.length - 1 && <View style={styles.line} />}
          </View>
          <View style={styles.body}>
            <View style={styles.top}>
              <Text style={styles.title}>{title}</Text>
              <Label type="dateTime" value={operateTime ?? ""} style={styles.time} />
            </View>
            {content !== "" && <Text style={styles.content}>{content}</Text>}
            {child}
          </View>
        </View>
      ))}
    </View>
  );
}

/**
 * The track is 6 lower, which centres the dot of 8 on a title line of 20. The space between steps
 * is padding inside the body, so it counts towards the row's height and the line runs through it
 * to the next dot.
 */
const styles = StyleSheet.create({
  card: { paddingHorizontal: 20, borderRadius: 12, backgroundColor: colors.bgWhite },
  heading: { paddingVertical: 15, fontSize: 15, fontWeight: "bold", color: colors.fontBase },
  step: { flexDirection: "row", gap: 10 },
  track: { top: 6, alignItems: "center" },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.businessActive },
  line: { flex: 1, width: 1, backgroundColor: colors.borderE0 },
  body: { flex: 1, gap: 4, paddingBottom: 18 },
  top: { flexDirection: "row", alignItems: "center", gap: 10 },
  title: { flex: 1, minWidth: 0, fontSize: 14, lineHeight: 20, color: colors.fontBase },
  time: { fontSize: 12, color: colors.fontGray },
  content: { fontSize: 13, lineHeight: 19, color: colors.fontLabel },
});
