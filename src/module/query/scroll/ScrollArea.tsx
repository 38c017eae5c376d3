/*
 * Keeps a `Viewport` informed of the scroll offset, the visible height and changes of the content,
 * and provides it to the children. Positions go to the viewport's listeners and not into React
 * state, so scrolling doesn't re-render the content by itself.
 */
import { type ReactNode, useState } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { useDrags } from "@/component/list/useDrags";
import { ScrollView } from "@/component/ScrollView";
import { Viewport, ViewportContext } from "./Viewport";

interface ScrollAreaProps {
  contentStyle: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** A scrolling area whose content can find out what is in view. */
export function ScrollArea({ contentStyle, children }: ScrollAreaProps) {
  // Made once and never replaced, because the content's listeners are registered with this very
  // object.
  const [viewport] = useState(() => new Viewport());
  const drags = useDrags({
    onScrollBeginDrag: () => {
      // A drag is the user's own, unlike a `scrollTo`; `reveal` goes by this difference.
      viewport.hasDragged = true;
    },
  });
  return (
    <ScrollView
      {...drags}
      ref={viewport.scroller}
      scrollEventThrottle={32}
      onScroll={({ nativeEvent }) => viewport.move({ offset: nativeEvent.contentOffset.y })}
      onLayout={({ nativeEvent }) => viewport.move({ height: nativeEvent.layout.height })}
      onContentSizeChange={() => viewport.move()}
    >
      <View ref={viewport.content} collapsable={false} style={contentStyle}>
        <ViewportContext.Provider value={viewport}>{children}</ViewportContext.Provider>
      </View>
    </ScrollView>
  );
}
