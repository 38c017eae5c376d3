import { Image, type ImageProps, StyleSheet } from "react-native";
import type { Size } from "./panZoom";

interface SharpPictureProps extends Omit<ImageProps, "source"> {
  uri: string;
  /** In pixels, as soon as it is known. */
  size: Size | undefined;
}

/**
 * A viewer's picture. Android draws none with more than 2,048 pixels a side, so nobody could read a
 * long screenshot: a second one, undiminished, is laid over it as soon as it is there.
 */
export const SharpPicture = ({ uri, size, ...props }: SharpPictureProps) => (
  <>
    <Image {...props} source={{ uri }} accessibilityLabel="图片" />
    {size && isDiminished(size) && (
      <Image
        aria-hidden
        // Android keeps drawn pictures by their address, and would take the diminished one again.
        source={{ uri: `${uri}#full` }}
        resizeMethod="none"
        resizeMode={props.resizeMode}
        style={[props.style, styles.over]}
      />
    )}
  </>
);

const LONGEST = 2048;
/** 64 MB once drawn. */
const MOST_PIXELS = 16_000_000;

/** Only long ones suffer: another still has more pixels than the screen. */
const isDiminished = ({ width, height }: Size): boolean =>
  height > Math.max(LONGEST, 2 * width) && width * height <= MOST_PIXELS;

const styles = StyleSheet.create({ over: { position: "absolute" } });
