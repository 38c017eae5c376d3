/*
 * Renders a block of Markdown at the width its columns need, in a chat bubble or full screen. The
 * column count decides the sizes, and these decide whether the block is wrapped in scroll areas.
 */
import type { Key, ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Markdown } from "@/component/markdown/Markdown";
import { ScrollView } from "@/component/ScrollView";
import { followLink, type LinkHandler } from "./links";
import { fullScreenWidth } from "./look";
import { calculateTableInfo, fullScreenSizes } from "./tables";

/** Tables get no frame of their own: the caller frames the whole block, table or not. */
const unframed = (table: ReactNode) => table;

export function renderTableMarkdown(
  text: string,
  key: Key,
  onLinkPress: LinkHandler,
  isFullScreen = false,
) {
  const info = calculateTableInfo(text, isFullScreen);
  // Five columns in a bubble give 5 * 120 = 600 and scroll; four stay at 100% with no fixed column
  // width.
  const { tableWidth, columnWidth } = isFullScreen ? fullScreenSizes(text, fullScreenWidth) : info;
  const table = (
    <View key={key} style={{ width: tableWidth }}>
      <Markdown
        pictures
        text={text}
        columnWidth={columnWidth}
        tableFrame={unframed}
        onLinkPress={(address) => followLink(address, onLinkPress)}
      />
    </View>
  );
  // Full screen gets the scroll areas even for a narrow table, since it may still be too tall.
  if (!isFullScreen && !info.needsScroll) return table;
  // Two nested areas, one for each direction: the outer scrolls sideways, the inner up and down.
  return (
    <ScrollView key={key} horizontal bounces={false} style={isFullScreen && styles.fill}>
      <ScrollView nestedScrollEnabled bounces={false}>
        {table}
      </ScrollView>
    </ScrollView>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
