/*
 * Shows one picture at a time in a layer over the screen, with a counter and a close button above
 * it. The open viewer is mounted only while visible, so its position, known sizes and fade start
 * afresh each time. A picture reports its size once known, and that size is turned into the
 * footprint the zoom area works with.
 */
import { useState } from "react";
import { Animated, Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { useInsets } from "@/component/insets";
import { OverlayLayer } from "@/component/overlay/OverlayLayer";
import { Text } from "@/component/Text";
import { footprintOf, type Size } from "@/component/viewer/panZoom";
import { ViewerPicture } from "@/component/viewer/ViewerPicture";
import { ZoomArea } from "@/component/viewer/ZoomArea";
import { useNativeDriver } from "@/core/platform/animation";
import { look } from "../ui/look";

const FADE_MS = 180;

interface ViewerProps {
  imageUrls: { url: string }[];
  /** The picture that is shown first. */
  index?: number;
  /**
   * Called for the back action, a tap, a downward swipe and the close button. The owner has to set
   * visible to false.
   */
  onClose: () => void;
}

/** A material's pictures over the whole screen, to zoom and to swipe through. */
export const MomentsImageViewer = ({ visible, ...props }: ViewerProps & { visible: boolean }) =>
  visible ? <OpenViewer {...props} /> : null;

function OpenViewer({ imageUrls, index = 0, onClose }: ViewerProps) {
  // The index counts only when the viewer opens. After that the position belongs to the viewer,
  // and a changed index has no effect.
  const [position, setPosition] = useState(index);
  // Kept by address, so a picture that is turned back to has its size at once. There is no entry
  // until the picture has reported one.
  const [sizes, setSizes] = useState<Record<string, Size>>({});
  const { width, height } = useWindowDimensions();
  const { top, left, right } = useInsets();
  const { opacity, fadeIn } = useFadeIn();
  const screen = { width, height };
  const url = imageUrls[position]?.url;
  // An empty list or a position outside it shows nothing at all, not even the background.
  if (!url) return null;
  // The position is the zoom area's key, so each picture gets a new area and doesn't inherit the
  // zoom of the one before. A turn past either end finds no picture and is ignored: from position
  // 0, a step of -1 does nothing.
  return (
    <OverlayLayer onBack={onClose} onDrawn={fadeIn}>
      <Animated.View
        role="dialog"
        aria-label="查看大图"
        style={[StyleSheet.absoluteFill, styles.background, { opacity }]}
      >
        <ZoomArea
          key={position}
          screen={screen}
          picture={footprintOf(sizes[url], 0, screen)}
          onTap={onClose}
          onSwipeDown={onClose}
          onTurn={(step) => imageUrls[position + step] && setPosition(position + step)}
        >
          <ViewerPicture
            url={url}
            style={screen}
            size={sizes[url]}
            onSize={(size) => setSizes((known) => ({ ...known, [url]: size }))}
          />
        </ZoomArea>
        <View style={[look.center, styles.top, { top, left, right }]}>
          {imageUrls.length > 1 && (
            <Text style={styles.indicator}>
              {position + 1} / {imageUrls.length}
            </Text>
          )}
          <Pressable role="button" aria-label="关闭大图" style={styles.close} onPress={onClose}>
            <View style={[look.center, styles.disc]}>
              <Text style={styles.sign}>×</Text>
            </View>
          </Pressable>
        </View>
      </Animated.View>
    </OverlayLayer>
  );
}

function useFadeIn() {
  // Created once and kept across renders; a new value each time would throw the viewer back to
  // transparent.
  const [opacity] = useState(() => new Animated.Value(0));
  const fade = { toValue: 1, duration: FADE_MS, useNativeDriver };
  return { opacity, fadeIn: () => Animated.timing(opacity, fade).start() };
}

/** Visible both on the black background and on a white picture. */
const SMOKE = "#555555B3";

/**
 * The bar lets touches through to the picture and catches them only on its children. The close
 * button's 36 plus a padding of 12 on both sides gives a press area of 60, the full height of the
 * bar.
 */
const styles = StyleSheet.create({
  background: { backgroundColor: "#000" },
  top: { position: "absolute", height: 60, pointerEvents: "box-none" },
  indicator: {
    paddingHorizontal: 14,
    borderRadius: 14,
    fontSize: 14,
    lineHeight: 28,
    color: "#fff",
    backgroundColor: SMOKE,
  },
  close: { position: "absolute", top: 0, right: 0, padding: 12 },
  disc: { width: 36, height: 36, borderRadius: 18, backgroundColor: SMOKE },
  sign: { fontSize: 22, lineHeight: 26, color: "#fff" },
});
