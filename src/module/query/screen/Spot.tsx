import { autorun } from "mobx";
import { type ReactNode, useContext, useEffect, useRef } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import type { Place } from "../Activation";
import { ViewportContext } from "../scroll/Viewport";
import type { StoreProps } from "./controls";

interface SpotProps extends StoreProps {
  place: Place;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Scrolls into view when the store points at it: a press's outcome can be screens away. */
export function Spot({ store, place, style, children }: SpotProps) {
  const viewport = useContext(ViewportContext);
  const view = useRef<View>(null);
  useEffect(() => {
    let frame = 0;
    const stop = autorun(() => {
      cancelAnimationFrame(frame);
      const { spotlight } = store;
      if (spotlight?.place !== place) return;
      if (!spotlight.isNews) viewport?.pressed(view.current);
      // The content is rendered with the next frame, and has its size only after that.
      frame = requestAnimationFrame(() => {
        frame = requestAnimationFrame(() => viewport?.reveal(view.current));
      });
    });
    return () => {
      stop();
      cancelAnimationFrame(frame);
    };
  }, [store, place, viewport]);
  return (
    <View ref={view} collapsable={false} style={style}>
      {children}
    </View>
  );
}
