import { useRef } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { durationUtils } from "@/core/date/durations";
import { colors } from "@/core/look/colors";
import { getHttpImgUrl } from "@/core/media/documentUrl";
import { Icon } from "../Icon";
import { reach } from "../reach";
import { Text } from "../Text";
import { AudioPlayer, type AudioPlayerHandle } from "./AudioPlayer";

/** A record with a recording that the server keeps as a document. */
export interface RecordingData {
  audioId?: string | null;
  /** Seconds. */
  audioDuration?: number | null;
  uri?: string;
  /** The player instead of the button; its owner shows one at a time. */
  showPlay?: boolean;
  compact?: boolean;
  outgoing?: boolean;
}

interface AudioPlaybackProps {
  data: RecordingData;
  onPlayAudioClick?: () => void;
  playerStyle?: StyleProp<ViewStyle>;
  audioStyle?: StyleProp<ViewStyle>;
}

/** A button with the length of a recording, which the first press turns into the player. */
export function AudioPlayback({ data, onPlayAudioClick, ...props }: AudioPlaybackProps) {
  const player = useRef<AudioPlayerHandle>(null);
  if (!data.audioId) return null;
  const length = (data.audioDuration ?? 0) * 1000;
  const expand = () => {
    onPlayAudioClick?.();
    // The owner has drawn the player by then.
    setTimeout(() => player.current?.startPlay(), 0);
  };
  return (
    <View style={[styles.box, props.playerStyle]}>
      {data.showPlay ? (
        <AudioPlayer
          ref={player}
          uri={data.uri ?? getHttpImgUrl(data.audioId)}
          duration={length}
          compact={data.compact}
          outgoing={data.outgoing}
          style={props.audioStyle}
        />
      ) : (
        <Pressable
          role="button"
          aria-label={`播放录音 ${durationUtils.millisecondsToMS(length)}`}
          style={({ pressed }) => [styles.button, pressed && styles.pressed]}
          onPress={expand}
        >
          <Icon name="play" size={24} color={colors.clientBlue} />
          <Text style={styles.length}>{durationUtils.millisecondsToMS(length)}</Text>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { marginVertical: 8 },
  button: { alignSelf: "flex-start", flexDirection: "row", alignItems: "center", ...reach(10) },
  pressed: { opacity: 0.6 },
  length: { marginLeft: 6, fontSize: 12, color: colors.fontInactiveDark },
});
