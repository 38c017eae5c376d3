/*
 * Shows a list of pictures full screen, one page at a time, with buttons to rotate, close and turn
 * the page. Rotations and measured sizes are kept here by page index, outside the zoom area, which
 * is remounted whenever the page or the rotation changes. The picture reports its size, and from
 * that and the rotation come the box it is drawn in and the footprint that the zoom area works
 * with.
 */
import { useState } from "react";
import { Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { useClearArea } from "../insets";
import { OverlayLayer } from "../overlay/OverlayLayer";
import { Text } from "../Text";
import { boxOf, footprintOf, type Size } from "./panZoom";
import { ViewerButton, viewerButtonsStyle } from "./ViewerButton";
import { ViewerPicture } from "./ViewerPicture";
import { ZoomArea } from "./ZoomArea";

interface ImageViewerModalProps {
  visible: boolean;
  imageUrls: { url: string }[];
  /** A tap on the picture. */
  onClick?: () => void;
  onClose?: () => void;
}

/** Pictures one at a time, to zoom, move and rotate. */
export function ImageViewerModal({ visible, imageUrls, ...props }: ImageViewerModalProps) {
  const [page, setIndex] = useState(0);
  // Degrees clockwise by page index; a page without an entry stands at 0.
  const [rotations, setRotations] = useState<Record<number, number>>({});
  // Filled in by `onSize`. Kept at this level so that a size is still known after a rotation or a
  // return to the page has remounted the picture.
  const [sizes, setSizes] = useState<Record<number, Size>>({});
  const screen = useWindowDimensions();
  const clearArea = useClearArea();
  // A new list may be shorter than the one before.
  const index = page < imageUrls.length ? page : 0;
  const image = imageUrls[index];
  // An empty list has no image at index 0 and shows nothing. This return has to stay below the
  // hooks, which must run in the same order on every render.
  if (!visible || !image) return null;

  const rotation = rotations[index] ?? 0;
  const box = boxOf(sizes[index], rotation, screen);
  // The component stays mounted while `visible` is false, so its state would otherwise still be
  // there at the next opening. The button, the back action and a swipe down all end here.
  const close = () => {
    setIndex(0);
    setRotations({});
    setSizes({});
    props.onClose?.();
  };
  return (
    <OverlayLayer onBack={close}>
      <View
        role="dialog"
        aria-label="查看图片"
        style={[StyleSheet.absoluteFill, styles.background]}
      >
        <ZoomArea
          key={`${index} ${rotation}`}
          screen={screen}
          picture={footprintOf(sizes[index], rotation, box)}
          onTap={props.onClick}
          onSwipeDown={close}
        >
          <ViewerPicture
            key={image.url}
            url={image.url}
            style={{ ...box, transform: [{ rotate: `${rotation}deg` }] }}
            size={sizes[index]}
            onSize={(size) => setSizes((known) => ({ ...known, [index]: size }))}
          />
        </ZoomArea>
        <View pointerEvents="box-none" style={clearArea}>
          <View style={viewerButtonsStyle}>
            <ViewerButton
              text="旋转"
              onPress={() => setRotations({ ...rotations, [index]: (rotation + 90) % 360 })}
            />
            <ViewerButton text="关闭" onPress={close} />
          </View>
          {index > 0 && (
            <PageButton sign="‹" label="上一张" side="left" onPress={() => setIndex(index - 1)} />
          )}
          {index < imageUrls.length - 1 && (
            <PageButton sign="›" label="下一张" side="right" onPress={() => setIndex(index + 1)} />
          )}
          {imageUrls.length > 1 && (
            <View style={styles.indicator}>
              <Text style={styles.indicatorText}>
                {index + 1} / {imageUrls.length}
              </Text>
            </View>
          )}
        </View>
      </View>
    </OverlayLayer>
  );
}

interface PageButtonProps {
  sign: string;
  label: string;
  side: "left" | "right";
  onPress: () => void;
}

/**
 * The outer strip spans the full height to centre the button, and lets touches beside it through
 * to the picture.
 */
const PageButton = ({ sign, label, side, onPress }: PageButtonProps) => (
  <View style={[styles.side, side === "left" ? styles.left : styles.right]}>
    <Pressable
      role="button"
      aria-label={label}
      style={({ pressed }) => [styles.page, pressed && styles.pressed]}
      onPress={onPress}
    >
      <Text style={styles.sign}>{sign}</Text>
    </Pressable>
  </View>
);

const styles = StyleSheet.create({
  background: { backgroundColor: "#000" },
  side: {
    position: "absolute",
    top: 0,
    bottom: 0,
    justifyContent: "center",
    pointerEvents: "box-none",
  },
  left: { left: 10 },
  right: { right: 10 },
  page: {
    width: 50,
    height: 50,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 25,
    backgroundColor: "rgba(0, 0, 0, 0.5)",
  },
  sign: { marginTop: -4, fontSize: 30, lineHeight: 34, color: "#fff" },
  pressed: { opacity: 0.5 },
  indicator: {
    position: "absolute",
    bottom: 50,
    alignSelf: "center",
    paddingHorizontal: 14,
    paddingVertical: 6,
    borderRadius: 16,
    backgroundColor: "rgba(0, 0, 0, 0.5)",
    pointerEvents: "none",
  },
  indicatorText: { fontSize: 14, color: "#fff" },
});
