/*
 * Shows the media of one material, either as a grid of square tiles or as a single video card. The
 * gallery keeps no state: a press goes out through the callbacks, and the id of the video being
 * opened comes back in as a prop. That id turns the card into its busy form until the owner clears
 * it.
 */
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { Image } from "@/component/Image";
import { useScreenWidth } from "@/component/insets";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { MomentsMediaView } from "../contract";
import { look } from "../ui/look";

const GAP = 8;
/** The padding of the page and of the card, on both sides. */
const INSETS = 2 * (theme.space.m + theme.space.l);

interface MediaGalleryProps {
  media: MomentsMediaView[];
  /**
   * Gets the index in media, counted from 0, while the spoken label of the same tile counts from
   * 1.
   */
  onPreviewImage: (position: number) => void;
  onPreviewVideo: (video: MomentsMediaView) => void;
  /**
   * The card is busy while this equals its mediaId; undefined means that no video is being opened.
   */
  previewingVideoId: string | undefined;
}

/** The pictures of a material in rows of three, or its video. */
export function MediaGallery({ media, ...props }: MediaGalleryProps) {
  const width = useScreenWidth();
  const [first] = media;
  if (!first) return null;
  // The card is for a video that stands alone. A longer list goes to the grid.
  if (media.length === 1 && first.kind === "VIDEO") {
    return (
      <VideoCard
        cover={first.thumbnailUrl}
        isPreparing={props.previewingVideoId === first.mediaId}
        onPress={() => props.onPreviewVideo(first)}
      />
    );
  }
  // If 300 remain after the insets, two gaps of 8 leave 284, and a third of that is rounded down
  // to 94. Rounding up could make the row too wide and wrap its third tile. The minimum of 1 keeps
  // the edge positive on a very narrow screen.
  const edge = Math.max(1, Math.floor((width - INSETS - 2 * GAP) / 3));
  return (
    <View style={styles.grid}>
      {media.map(({ mediaId, thumbnailUrl, url }, position) => (
        <Pressable
          key={mediaId}
          role="button"
          aria-label={`查看第${position + 1}张大图`}
          style={({ pressed }) => pressed && look.pressed}
          onPress={() => props.onPreviewImage(position)}
        >
          <Image
            source={thumbnailUrl ?? url}
            style={[styles.tile, { width: edge, height: edge }]}
          />
        </Pressable>
      ))}
    </View>
  );
}

interface VideoCardProps {
  /**
   * Without a cover the card shows a text on its dark background instead.
   */
  cover: string | undefined;
  isPreparing: boolean;
  onPress: () => void;
}

/**
 * The card is disabled while the video is being prepared, so a second tap can't ask for it again.
 */
const VideoCard = ({ cover, isPreparing, onPress }: VideoCardProps) => (
  <Pressable
    role="button"
    aria-label="播放视频素材"
    disabled={isPreparing}
    style={({ pressed }) => [look.center, styles.video, pressed && look.pressed]}
    onPress={onPress}
  >
    {cover ? (
      <Image source={cover} style={StyleSheet.absoluteFill} />
    ) : (
      <Text style={[styles.videoText, styles.noCover]}>视频素材</Text>
    )}
    <View style={[look.center, styles.badge]}>
      {isPreparing ? <ActivityIndicator color="#fff" /> : <Text style={styles.play}>▶</Text>}
    </View>
    <Text style={[styles.videoText, styles.caption]}>
      {isPreparing ? "正在准备视频…" : "点击播放视频"}
    </Text>
  </Pressable>
);

/**
 * The video box gets its height from its width, 180 for a width of 320. Its hidden overflow cuts
 * the cover, which fills the box, to the rounded corners.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: "row", flexWrap: "wrap", gap: GAP },
  tile: { borderRadius: theme.radius.m },
  video: {
    aspectRatio: 16 / 9,
    overflow: "hidden",
    borderRadius: theme.radius.m,
    backgroundColor: "#2B313B",
  },
  videoText: { position: "absolute", fontSize: theme.font.subhead, color: "#fff" },
  noCover: { top: theme.space.m, left: theme.space.m },
  badge: { width: 52, height: 52, borderRadius: 26, backgroundColor: theme.color.mask },
  play: { marginLeft: 3, fontSize: 20, color: "#fff" },
  caption: {
    bottom: theme.space.m,
    paddingHorizontal: theme.space.m,
    lineHeight: 24,
    borderRadius: 12,
    backgroundColor: theme.color.mask,
  },
});
