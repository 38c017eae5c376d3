/*
 * Draws the block that explains an empty task list: a sign, a title, a text and sometimes a note.
 * The snapshot and the category key go to `getSnapshotPresentation`, which picks the words and a
 * tone. The tone then decides the sign: a green medal for "complete", otherwise an icon and
 * colours from a table. The view holds no state, so the same props give the same block.
 */
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { TaskIcon, type TaskIconName } from "../TaskIcon";
import type { AiTaskSnapshotMeta } from "./snapshotMeta";
import { getSnapshotPresentation, type Tone } from "./snapshotPresentation";

const GREEN = "#12804F";
const AMBER = { color: "#B86A00", tile: "#FFF3DC" };

/**
 * "complete" is excluded because the view draws its medal separately. Any other tone added to
 * `Tone` must get an entry here, or the record no longer compiles.
 */
const SIGNS: Record<
  Exclude<Tone, "complete">,
  { icon: TaskIconName; color: string; tile: string }
> = {
  error: { icon: "alertCircle", color: theme.color.danger, tile: "#FEECEB" },
  binding: { icon: "swap", ...AMBER },
  review: { icon: "checkCircle", ...AMBER },
  normal: { icon: "checkCircle", color: theme.color.accent, tile: "#E8EEFD" },
};

interface Props {
  snapshot: AiTaskSnapshotMeta;
  /** The key of the selected category. */
  presentationKey?: string;
}

/** Stands in place of an empty task list and says why it is empty. */
export function AiTaskSnapshotStateView({ snapshot, presentationKey }: Props) {
  // The count is compared with undefined below, so a count of 0 would still be shown, whereas a
  // missing note leaves out its whole pill.
  const { title, text, note, tone, completedTodayCount } = getSnapshotPresentation(
    snapshot,
    presentationKey,
  );
  // The count sits inside the title as a larger, green number: with 12 the line ends in "12 项任务".
  // The explicit space before it is needed because JSX drops the line break after the title.
  return (
    <View style={styles.block}>
      {tone === "complete" ? (
        <View style={styles.halo}>
          <View style={styles.medal}>
            <TaskIcon name="doubleCheck" size={38} color={theme.color.textOnAccent} />
          </View>
        </View>
      ) : (
        <View style={[styles.tile, { backgroundColor: SIGNS[tone].tile }]}>
          <TaskIcon name={SIGNS[tone].icon} size={34} color={SIGNS[tone].color} />
        </View>
      )}
      <Text role="heading" style={styles.title}>
        {title}
        {completedTodayCount !== undefined && (
          <>
            {" "}
            <Text style={styles.count}>{completedTodayCount}</Text> 项任务
          </>
        )}
      </Text>
      <Text style={styles.text}>{text}</Text>
      {note && (
        <View style={styles.pill}>
          <Text style={styles.note}>{note}</Text>
        </View>
      )}
    </View>
  );
}

const centred = { alignItems: "center", justifyContent: "center" } as const;

/**
 * The halo and the medal are circles only while each radius is half the side, as in 108 and 54 or
 * 76 and 38, so change them in pairs.
 */
const styles = StyleSheet.create({
  block: { ...centred, minHeight: 470, paddingHorizontal: 32 },
  tile: { ...centred, width: 68, height: 68, borderRadius: 20 },
  halo: { ...centred, width: 108, height: 108, borderRadius: 54, backgroundColor: "#DFF3E8" },
  medal: { ...centred, width: 76, height: 76, borderRadius: 38, backgroundColor: "#22A86B" },
  title: {
    marginTop: theme.space.xl,
    fontSize: theme.font.heading,
    fontWeight: "700",
    color: theme.color.text,
    textAlign: "center",
  },
  count: { fontSize: 32, fontWeight: "700", color: GREEN },
  text: {
    maxWidth: 296,
    marginTop: theme.space.s,
    fontSize: theme.font.body,
    lineHeight: 22,
    color: theme.color.textSecondary,
    textAlign: "center",
  },
  pill: {
    marginTop: theme.space.l,
    paddingHorizontal: theme.space.m,
    paddingVertical: theme.space.xs,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.line,
  },
  note: { fontSize: theme.font.caption, color: theme.color.textSecondary },
});
