/*
 * Shows the audio players and image viewers with media generated in code, so that no files or
 * network are needed. Tones are written byte by byte as WAV and pictures as SVG, and both are
 * passed on as data URLs. The state here decides which recording is expanded and which viewer is
 * open.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { AudioPlayback } from "@/component/player/AudioPlayback";
import { AudioPlayer } from "@/component/player/AudioPlayer";
import { ImagePreview } from "@/component/viewer/ImagePreview";
import { ImageViewerModal } from "@/component/viewer/ImageViewerModal";
import { toast } from "@/core/look/toast";
import { Action, Example } from "../Example";

export function Media() {
  // Serves as both the picture's address and the open flag: the preview is visible while this is
  // not empty, so closing it means clearing it.
  const [preview, setPreview] = useState("");
  const [viewing, setViewing] = useState(false);
  // Holds one `audioId`, so expanding a recording folds the other; empty means neither is
  // expanded.
  const [expanded, setExpanded] = useState("");
  // `audioDuration` repeats the seconds passed to `tone`, so change the two together. The
  // AudioPlayer below is given 4000 for a tone of 4 seconds.
  const records = [
    { audioId: "a", audioDuration: 8, uri: tone(8, 440) },
    { audioId: "b", audioDuration: 75, uri: tone(75, 330) },
  ];
  return (
    <>
      <Example title="AudioPlayback">
        <View style={styles.box}>
          {records.map((record) => (
            <AudioPlayback
              key={record.audioId}
              data={{ ...record, showPlay: expanded === record.audioId }}
              onPlayAudioClick={() => setExpanded(record.audioId)}
            />
          ))}
          <AudioPlayer uri={tone(4, 550)} duration={4000} remove={() => toast.show("已删除")} />
        </View>
      </Example>
      <View style={styles.chat}>
        <AudioPlayback
          data={{ audioId: "c", uri: tone(3, 500), showPlay: true, compact: true }}
          audioStyle={[styles.bubble, styles.incoming]}
        />
        <AudioPlayback
          data={{ audioId: "d", uri: tone(5, 600), showPlay: true, compact: true, outgoing: true }}
          audioStyle={[styles.bubble, styles.outgoing]}
        />
      </View>
      <Example title="ImagePreview">
        <Action label="一张图片" onPress={() => setPreview(picture(1200, 900, "#587DF1"))} />
        <Action label="长图" onPress={() => setPreview(picture(1080, 8000, "#3bad7f"))} />
        <Action label="特长图" onPress={() => setPreview(picture(1080, 15000, "#FF914E"))} />
        <Action label="打不开的图片" onPress={() => setPreview("data:image/png;base64,AAAA")} />
      </Example>
      <Example title="ImageViewerModal">
        <Action label="三张图片" onPress={() => setViewing(true)} />
      </Example>
      <ImagePreview imageUrl={preview} visible={preview !== ""} onClose={() => setPreview("")} />
      <ImageViewerModal
        visible={viewing}
        imageUrls={[
          { url: picture(1600, 900, "#587DF1") },
          { url: picture(900, 1600, "#FF914E") },
          { url: picture(800, 800, "#3bad7f") },
        ]}
        onClose={() => setViewing(false)}
      />
    </>
  );
}

/** A picture with a frame and a cross, which show when it is rotated or cropped. */
const picture = (width: number, height: number, color: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="100%" height="100%" fill="${color}"/><rect x="20" y="20" width="${width - 40}" height="${height - 40}" fill="none" stroke="#fff" stroke-width="12"/><path d="M0 0L${width} ${height}M${width} 0L0 ${height}" stroke="#fff" stroke-width="4"/><text x="60" y="160" font-size="120" fill="#fff">${width}×${height}</text></svg>`,
  )}`;

/**
 * Samples per second. A pitch must stay below half of this, 2,000 Hz, to come out right; the
 * highest used here is 600.
 */
const RATE = 4000;

/** A quiet tone, as a WAV data URL. */
function tone(seconds: number, pitch: number): string {
  // Eight-bit WAV samples are unsigned with silence at 128, so a swing of 20 stays between 108 and
  // 148. Each character stands for one byte, which makes the string's length the byte count: 8
  // seconds give 32,000.
  const samples = Array.from({ length: seconds * RATE }, (_, index) =>
    String.fromCharCode(128 + Math.round(20 * Math.sin((2 * Math.PI * pitch * index) / RATE))),
  ).join("");
  // Writes the lowest byte first, as WAV requires: 4000 in four bytes becomes 160, 15, 0, 0.
  const number = (value: number, bytes: number) =>
    Array.from({ length: bytes }, (_, byte) =>
      String.fromCharCode((value >> (8 * byte)) & 255),
    ).join("");
  // Uncompressed PCM, one channel, then samples per second and bytes per second. The last two are
  // equal because a sample takes one byte.
  const format = number(1, 2) + number(1, 2) + number(RATE, 4) + number(RATE, 4);
  // The size field leaves out itself and the four letters before it, so it is the 44-byte header
  // less 8, plus the samples. The format block is 16 bytes long: 12 in `format` and the 4 that
  // open `body`.
  const head = `RIFF${number(36 + samples.length, 4)}WAVEfmt ${number(16, 4)}${format}`;
  // One byte per sample frame and 8 bits per sample complete the format block, and the data block
  // follows. Whole seconds give an even number of bytes, so no padding byte is needed.
  const body = `${number(1, 2)}${number(8, 2)}data${number(samples.length, 4)}${samples}`;
  // `btoa` throws on characters above 255. There are none here: the block names are ASCII and the
  // rest was built from single bytes.
  return `data:audio/wav;base64,${btoa(head + body)}`;
}

const styles = StyleSheet.create({
  box: { padding: 16, gap: 12 },
  chat: { padding: 16, marginBottom: 16, backgroundColor: "#EDEDED" },
  bubble: { width: 170, borderRadius: 6 },
  incoming: { backgroundColor: "#fff" },
  outgoing: { alignSelf: "flex-end", backgroundColor: "#B8E6A3" },
});
