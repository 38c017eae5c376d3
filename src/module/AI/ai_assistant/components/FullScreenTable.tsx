/*
 * Lays one Markdown table over the whole screen until the user goes back, presses the button or
 * follows a link that the app handles itself. The layout follows the window's size, so it adapts
 * when the phone is turned.
 */
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useClearArea, useInsets } from "@/component/insets";
import { OverlayLayer } from "@/component/overlay/OverlayLayer";
import { ImageButton } from "./ImageButton";
import type { LinkHandler } from "./links";
import { fullScreenWidth } from "./look";
import { renderTableMarkdown } from "./renderTableMarkdown";

interface FullScreenTableProps {
  text: string;
  onLinkPress: LinkHandler;
  onClose(): void;
}

/** A table along the phone's longer side: rotated, unless the phone is in landscape anyway. */
export function FullScreenTable({ text, onLinkPress, onClose }: FullScreenTableProps) {
  const { width, height } = useWindowDimensions();
  const { top } = useInsets();
  // A transform doesn't change the layout, so the height is set before the turn: in a window of
  // 400 by 800 the panel is 400 high and, once rotated, spans the 400 across.
  const panel =
    width > height
      ? { flex: 1, marginTop: top }
      : { height: width, transform: [{ rotate: "90deg" }] };

  // What a link opens inside the app would be hidden under the table.
  const follow = (address: string) => {
    // The result is passed on because the caller needs it too; for an address left to the system,
    // the table stays open.
    const isForSystem = onLinkPress(address);
    if (!isForSystem) onClose();
    return isForSystem;
  };

  return (
    <OverlayLayer onBack={onClose}>
      <View role="dialog" aria-label="表格" style={[StyleSheet.absoluteFill, styles.overlay]}>
        <View style={[useClearArea(), styles.center]}>
          <View style={[styles.panel, panel]}>
            <ImageButton source="back" aria-label="关闭表格" onPress={onClose} />
            {renderTableMarkdown(text, "fullScreen", follow, true)}
          </View>
        </View>
      </View>
    </OverlayLayer>
  );
}

const styles = StyleSheet.create({
  overlay: { overflow: "hidden", backgroundColor: "#fff" },
  center: { alignItems: "center", justifyContent: "center" },
  panel: { width: fullScreenWidth, paddingVertical: 8 },
});
