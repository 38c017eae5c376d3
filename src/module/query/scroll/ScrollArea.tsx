import { type ReactNode, useRef, useState } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { useDrags } from "@/component/list/useDrags";
import { ScrollView } from "@/component/ScrollView";
import { Viewport, ViewportContext } from "./Viewport";

interface ScrollAreaProps {
  contentStyle: StyleProp<ViewStyle>;
  /** Called when the user scrolls towards the top, and not when `reveal` does. */
  onDragUp: () => void;
  children: ReactNode;
}

/** A scrolling area whose content can find out what is in view. */
export function ScrollArea({ contentStyle, onDragUp, children }: ScrollAreaProps) {
  const [viewport] = useState(() => new Viewport());
  const isDragged = useRef(false);
  const drags = useDrags({
    onScrollBeginDrag: () => {
      isDragged.current = true;
    },
    onScrollEndDrag: () => {
      isDragged.current = false;
    },
  });
  return (
    <ScrollView
      {...drags}
      ref={viewport.scroller}
      scrollEventThrottle={32}
      onScroll={({ nativeEvent: { contentOffset } }) => {
        if (isDragged.current && contentOffset.y < viewport.offset) onDragUp();
        viewport.move({ offset: contentOffset.y });
      }}
      onLayout={({ nativeEvent }) => viewport.move({ height: nativeEvent.layout.height })}
      onContentSizeChange={() => viewport.move()}
    >
      <View ref={viewport.content} collapsable={false} style={contentStyle}>
        <ViewportContext.Provider value={viewport}>{children}</ViewportContext.Provider>
      </View>
    </ScrollView>
  );
}
