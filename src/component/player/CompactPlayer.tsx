/*
 * Draws a recording as a chat bubble whose state lives in the `RecordingPlayback` it is given. A
 * press goes to that object, and `observer` redraws the bubble when the values read from it
 * change.
 */
import { observer } from "mobx-react-lite";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { Text } from "../Text";
import type { RecordingPlayback } from "./RecordingPlayback";

interface CompactPlayerProps {
  playback: RecordingPlayback;
  outgoing?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A voice message: the whole bubble plays and pauses. */
export const CompactPlayer = observer(({ playback, outgoing, style }: CompactPlayerProps) => {
  // `total` is in milliseconds: 75000 is shown as 75″, 400 as 1″, and 0, an unknown length, as a
  // word instead of a number.
  const { playing, total } = playback;
  return (
    <Pressable
      role="button"
      aria-label={playing ? "暂停语音" : "播放语音"}
      style={({ pressed }) => [
        styles.bubble,
        outgoing && styles.outgoing,
        style,
        pressed && styles.pressed,
      ]}
      onPress={() => playback.press()}
    >
      <Wave playing={playing} />
      <Text style={styles.label}>{total > 0 ? `${seconds(total)}″` : "语音"}</Text>
    </Pressable>
  );
});

/** A voice message is never shown as 0 seconds long. */
const seconds = (milliseconds: number) => Math.max(1, Math.round(milliseconds / 1000));

/**
 * `rest` is the opacity while nothing plays. The heights also serve as React keys, so they must
 * differ.
 */
const BARS = [
  { height: 10, rest: 0.72 },
  { height: 18, rest: 0.62 },
  { height: 14, rest: 0.52 },
];

/**
 * Hidden from screen readers, because the button's label already tells the state.
 */
const Wave = ({ playing }: { playing: boolean }) => (
  <View aria-hidden style={styles.wave}>
    {BARS.map(({ height, rest }) => (
      <View key={height} style={[styles.bar, { height, opacity: playing ? 1 : rest }]} />
    ))}
  </View>
);

const styles = StyleSheet.create({
  bubble: {
    minWidth: 138,
    minHeight: 46,
    paddingHorizontal: 14,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  outgoing: { flexDirection: "row-reverse" },
  pressed: { opacity: 0.72 },
  label: { fontSize: 14, color: "#253027" },
  wave: { flexDirection: "row", alignItems: "center" },
  bar: { width: 3, marginHorizontal: 1.5, borderRadius: 2, backgroundColor: "#253027" },
});
