/*
 * Draws the player of one recording, as a bar or as a chat bubble. A `RecordingPlayback` kept in
 * the component's state does the work: presses, the ref's handle and the effects call it, and its
 * observable fields redraw the widget. Sound ends when the widget unmounts or its screen loses
 * focus.
 */
import { NavigationContext } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { type Ref, useContext, useEffect, useImperativeHandle, useState } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { durationUtils } from "@/core/date/durations";
import { colors } from "@/core/look/colors";
import { systemAlert } from "../alert/AppAlert";
import { Icon } from "../Icon";
import { Text } from "../Text";
import { CompactPlayer } from "./CompactPlayer";
import { RecordingPlayback } from "./RecordingPlayback";

/**
 * Lets the owner of the ref control playback from outside. `onStopPlay` is a command that stops
 * the sound, not a callback.
 */
export interface AudioPlayerHandle {
  startPlay(): void;
  onStopPlay(): void;
}

interface AudioPlayerProps {
  uri: string;
  /** Milliseconds; 0 while it isn't known. */
  duration?: number;
  /** The bubble of a chat instead of the bar. */
  compact?: boolean;
  /** In a chat: the bubble is the user's own. */
  outgoing?: boolean;
  style?: StyleProp<ViewStyle>;
  /** Shows a delete button. */
  remove?: () => void;
  ref?: Ref<AudioPlayerHandle>;
}

/** Plays one recording. A list's row that gets another recording starts over with it. */
export const AudioPlayer = (props: AudioPlayerProps) =>
  props.uri ? <Player key={props.uri} {...props} /> : null;

/**
 * Runs after the playback has gone back to idle because the recording wasn't ready.
 */
const tellConverting = () => systemAlert("提示", "录音正在处理中，预计还需要约5分钟，请稍后重试");

const Player = observer((props: AudioPlayerProps) => {
  const { uri, duration = 0, ref } = props;
  // Created once per mount, so a later `uri` would not reach it; the key in `AudioPlayer` forces a
  // new mount for that.
  const [playback] = useState(
    () => new RecordingPlayback(uri, duration, { onConverting: tellConverting }),
  );
  const navigation = useContext(NavigationContext);
  // Runs again only when the prop changes. A length learned from the player's reports therefore
  // survives redraws while the prop stays 0.
  useEffect(() => playback.setDuration(duration), [playback, duration]);
  useEffect(() => () => playback.stop(), [playback]);
  // `addListener` returns its own unsubscribe function, which serves as the cleanup. Outside a
  // navigator there is no context and nothing to listen to.
  useEffect(() => navigation?.addListener("blur", () => playback.stop()), [navigation, playback]);
  useImperativeHandle(
    ref,
    () => ({ startPlay: () => playback.startPlay(), onStopPlay: () => playback.stop() }),
    [playback],
  );

  // Must stay below the hooks, so that they run in the same order for both forms.
  if (props.compact) return <CompactPlayer {...props} playback={playback} />;
  // Stops the sound even if the owner keeps the player mounted after the deletion. If it unmounts,
  // the second stop changes nothing more.
  const remove = () => {
    props.remove?.();
    playback.stop();
  };
  return (
    <View style={[styles.player, props.style]}>
      <Pressable
        role="button"
        aria-label={playback.playing ? "暂停录音" : "播放录音"}
        style={({ pressed }) => [styles.control, pressed && styles.pressed]}
        onPress={() => playback.press()}
      >
        <Icon name={playback.playing ? "pause" : "play"} size={24} color={colors.clientBlue} />
      </Pressable>
      <View style={styles.middle}>
        <Text style={styles.time}>{durationUtils.millisecondsToMS(playback.position)}</Text>
        <Bar progress={playback.progress} />
        <Text style={[styles.time, styles.total]}>
          {durationUtils.millisecondsToMS(playback.total)}
        </Text>
      </View>
      {props.remove && (
        <Pressable role="button" aria-label="删除录音" style={styles.remove} onPress={remove}>
          <Icon name="clear" size={20} color={colors.fontGray} />
        </Pressable>
      )}
    </View>
  );
});

/**
 * One string such as "37.50%" sets both the width of the filled line and the place of the dot; for
 * `aria-valuenow` it is parsed and rounded, here to 38.
 */
const Bar = ({ progress }: { progress: string }) => (
  <View
    role="progressbar"
    aria-valuenow={Math.round(Number.parseFloat(progress))}
    style={styles.bar}
  >
    <View style={[styles.line, styles.base]} />
    <View style={[styles.line, { width: progress as `${number}%` }]} />
    <View style={[styles.dot, { left: progress as `${number}%` }]} />
  </View>
);

/**
 * The two lines are positioned absolutely so that they overlap: `base` spans the whole bar
 * faintly, and the other covers the played share in full colour.
 */
const styles = StyleSheet.create({
  player: {
    padding: 10,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    borderWidth: 1,
    borderColor: colors.borderED,
    borderRadius: 6,
  },
  /** Takes 24×24 in the layout, with a touch area of 44×44. */
  control: { margin: -10, padding: 10 },
  pressed: { opacity: 0.6 },
  middle: { flex: 1, marginLeft: 15, flexDirection: "row", alignItems: "center" },
  time: { fontSize: 12, fontVariant: ["tabular-nums"], color: colors.fontInactiveDark },
  total: { marginLeft: 6 },
  bar: { flex: 1, height: 3, marginHorizontal: 8, justifyContent: "center" },
  line: { position: "absolute", left: 0, height: 2, backgroundColor: colors.clientBlue },
  base: { right: 0, opacity: 0.2 },
  dot: {
    position: "absolute",
    width: 6,
    height: 6,
    borderRadius: 3,
    backgroundColor: colors.clientBlue,
  },
  /** The icon sticks out 10 over the corner; its touch area adds 20 on every side. */
  remove: { position: "absolute", top: -30, right: -30, padding: 20 },
});
