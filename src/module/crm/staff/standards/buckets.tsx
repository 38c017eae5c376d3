/*
 * Draws the buckets and their figures as a row of tabs: equal segments for the full table,
 * coloured counters for a panel. Both components hold no state. They mark the tab whose key equals
 * activeType and report a press through onChangeType, so the mark moves only when the caller
 * passes the new type back. Pressing the tab that is already active is reported as well.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import { EDayType } from "@/session/enums/staffReview";
import { type Bucket, defaultDayType } from "./unreached";

// The two ways to choose for how long a standard was missed.

interface BucketProps {
  data: Bucket[];
  /**
   * Left out, it marks no tab in ProblemTabs, whereas StaffStatistics falls back to
   * defaultDayType.
   */
  activeType?: EDayType;
  onChangeType: (dayType: EDayType) => void;
}

/** Segments across the full table's screen. */
export const ProblemTabs = ({ data, activeType, onChangeType }: BucketProps) => (
  <View role="tablist" style={styles.segments}>
    {data.map(({ key, label, value }) => (
      <Pressable
        key={key}
        role="tab"
        aria-selected={key === activeType}
        style={[styles.target, styles.share]}
        onPress={() => onChangeType(key)}
      >
        <View style={[styles.segment, key === activeType && styles.activeSegment]}>
          <Text style={[styles.segmentText, key === activeType && styles.activeText]}>
            {`${label}(${value})`}
          </Text>
        </View>
      </Pressable>
    ))}
  </View>
);

/**
 * Typed by the bucket keys, so a bucket added to statTypes doesn't compile until it has a colour
 * here.
 */
const COUNTER_COLORS: Record<Bucket["key"], string> = {
  [EDayType.oneDayNum]: "#FAA424",
  [EDayType.twoDayNum]: "#FF7847",
  [EDayType.manyDayNum]: "#FB4B77",
};

/** Counters in a panel. */
export function StaffStatistics(props: BucketProps & { title: string }) {
  const { title, data, activeType = defaultDayType, onChangeType } = props;
  // Without buckets the title would stand there alone, so it is left out too.
  if (data.length === 0) return null;
  return (
    <View style={styles.row}>
      <Text style={styles.title}>{title}：</Text>
      <View role="tablist" style={styles.row}>
        {data.map(({ key, label, value }) => {
          // Colours the label in either state but the border only when active; otherwise the
          // border keeps the line colour from styles.counter.
          const color = COUNTER_COLORS[key];
          return (
            <Pressable
              key={key}
              role="tab"
              aria-selected={key === activeType}
              style={styles.target}
              onPress={() => onChangeType(key)}
            >
              <Text
                style={[styles.counter, { color }, key === activeType && { borderColor: color }]}
              >
                {`${label} (${value})`}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

/**
 * The pressable area takes its height from theme.touch, apart from the 32 of the drawn segment, so
 * the look can change without changing what a finger can hit.
 */
const styles = StyleSheet.create({
  target: { height: theme.touch, justifyContent: "center" },
  segments: {
    flexDirection: "row",
    gap: theme.space.s,
    paddingHorizontal: theme.space.m,
    backgroundColor: theme.color.surface,
  },
  share: { flex: 1 },
  segment: {
    height: 32,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 6,
    backgroundColor: theme.color.page,
  },
  activeSegment: { backgroundColor: colors.taskActive },
  segmentText: { fontSize: theme.font.body, color: theme.color.textSecondary },
  activeText: { color: theme.color.textOnAccent },
  row: { flexDirection: "row", alignItems: "center", gap: 6 },
  title: { fontSize: theme.font.subhead, color: theme.color.textSecondary },
  counter: {
    paddingHorizontal: theme.space.s,
    paddingVertical: theme.space.xs,
    borderWidth: 1,
    borderColor: theme.color.line,
    borderRadius: theme.radius.s,
    fontSize: theme.font.caption,
  },
});
