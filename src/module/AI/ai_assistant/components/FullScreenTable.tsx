import { StyleSheet, useWindowDimensions, View } from "react-native";
import { useClearArea } from "@/component/insets";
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

/** A table across the length of the phone, which itself stays upright. */
export function FullScreenTable({ text, onLinkPress, onClose }: FullScreenTableProps) {
  const window = useWindowDimensions();

  // What a link does inside the app would happen unseen under the table.
  const follow = (address: string) => {
    const isForSystem = onLinkPress(address);
    if (!isForSystem) onClose();
    return isForSystem;
  };

  return (
    <OverlayLayer onBack={onClose}>
      <View role="dialog" aria-label="表格" style={[StyleSheet.absoluteFill, styles.overlay]}>
        <View style={[useClearArea(), styles.center]}>
          <View style={[styles.panel, { width: fullScreenWidth, height: window.width }]}>
            <ImageButton source="back" accessibilityLabel="关闭表格" onPress={onClose} />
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
  panel: { paddingVertical: 8, transform: [{ rotate: "90deg" }] },
});
