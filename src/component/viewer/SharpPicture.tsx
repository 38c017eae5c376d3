import { Image, type ImageProps, StyleSheet } from "react-native";
import type { Size } from "./panZoom";

interface SharpPictureProps extends Omit<ImageProps, "source"> {
  uri: string;
  /** In pixels, as soon as it is known. */
  size: Size | undefined;
}

/**
 * A viewer's picture. Android scales pictures down to 2,048 pixels a side, which makes a long
 * screenshot unreadable: a second, full-size one covers it as soon as it has loaded.
 */
export const SharpPicture = ({ uri, size, ...props }: SharpPictureProps) => (
  <>
    <Image {...props} source={{ uri }} aria-label="图片" />
    {size && isDiminished(size) && (
      <Image
        aria-hidden
        // Android caches decoded pictures by address, and would use the scaled-down one again.
        source={{ uri: `${uri}#full` }}
        resizeMethod="none"
        resizeMode={props.resizeMode}
        style={[props.style, styles.over]}
      />
    )}
  </>
);

const LONGEST = 2048;
/** 64 MB once decoded. */
const MOST_PIXELS = 16_000_000;

/** Only long pictures suffer: others still have more pixels than the screen. */
const isDiminished = ({ width, height }: Size): boolean =>
  height > Math.max(LONGEST, 2 * width) && width * height <= MOST_PIXELS;

const styles = StyleSheet.create({ over: { position: "absolute" } });
