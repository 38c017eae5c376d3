/*
 * Turns touches into a scale and an offset for the content. While fingers move, each new place is
 * calculated from an anchor, which holds the placing and the fingers as they were when their
 * number last changed. On release the gesture is sorted into tap, close, turn or plain move, and
 * except for a close the content glides to its resting place. The responder and the animated
 * values are made once for each mounted component.
 */
import { type ReactNode, useRef, useState } from "react";
import {
  Animated,
  type GestureResponderEvent,
  PanResponder,
  StyleSheet,
  type ViewStyle,
} from "react-native";
import { useNativeDriver } from "@/core/platform/animation";
import {
  FITTED,
  follow,
  gestureOf,
  type Placing,
  type Point,
  type Size,
  settle,
  turnOf,
} from "./panZoom";

interface ZoomAreaProps {
  screen: Size;
  /** The size of the picture when it fits the screen. */
  picture: Size;
  onTap?: () => void;
  onSwipeDown: () => void;
  /** A swipe to the next picture (1) or to the one before (-1). */
  onTurn?: (step: number) => void;
  children: ReactNode;
}

/** Two fingers zoom the content, one finger moves it; a swipe down closes the viewer. */
export function ZoomArea(props: ZoomAreaProps) {
  // The responder keeps the functions of the first render, so it reads the props through this ref
  // to get the current sizes and callbacks.
  const latest = useRef(props);
  latest.current = props;
  const [area] = useState(() => zoomArea(() => latest.current));
  return (
    <Animated.View style={[StyleSheet.absoluteFill, styles.area]} {...area.responder.panHandlers}>
      <Animated.View
        style={[
          styles.content,
          { transform: [{ translateX: area.x }, { translateY: area.y }, { scale: area.scale }] },
        ]}
      >
        {props.children}
      </Animated.View>
    </Animated.View>
  );
}

function zoomArea(settings: () => ZoomAreaProps) {
  const x = new Animated.Value(0);
  const y = new Animated.Value(0);
  const scale = new Animated.Value(1);
  let placing = FITTED;
  /** Where the picture and the fingers were when the number of fingers last changed. */
  let anchor = { placing, fingers: [] as Point[] };
  // Stays true after one of two fingers is lifted, so that the end of a pinch isn't taken for a
  // tap, a close or a turn.
  let hadTwoFingers = false;

  const show = (next: Placing) => {
    placing = next;
    x.setValue(next.x);
    y.setValue(next.y);
    scale.setValue(next.scale);
  };
  const glide = (next: Placing) => {
    placing = next;
    const to = (value: Animated.Value, toValue: number) =>
      Animated.timing(value, { toValue, duration: 180, useNativeDriver });
    Animated.parallel([to(x, next.x), to(y, next.y), to(scale, next.scale)]).start();
  };
  const fingersOf = ({ nativeEvent }: GestureResponderEvent): Point[] => {
    const { width, height } = settings().screen;
    // Further fingers are ignored. On a screen 400 wide, a touch at pageX 250 becomes x 50,
    // measured from the middle.
    return nativeEvent.touches.slice(0, 2).map(({ pageX, pageY }) => ({
      x: pageX - width / 2,
      y: pageY - height / 2,
    }));
  };

  const responder = PanResponder.create({
    onStartShouldSetPanResponder: () => true,
    onMoveShouldSetPanResponder: () => true,
    onPanResponderGrant: (event) => {
      anchor = { placing, fingers: fingersOf(event) };
      hadTwoFingers = false;
    },
    onPanResponderMove: (event) => {
      const fingers = fingersOf(event);
      // Without a finger, their middle would be 0 / 0 and the offset NaN.
      if (fingers.length === 0) return;
      // A finger that is added or lifted shifts the middle of the fingers at once. Without a new
      // anchor the picture would jump by that distance.
      if (fingers.length !== anchor.fingers.length) anchor = { placing, fingers };
      if (fingers.length > 1) hadTwoFingers = true;
      show(follow(anchor.placing, anchor.fingers, fingers));
    },
    onPanResponderRelease: (_, { dx, dy }) => {
      const { picture, screen, onTap, onSwipeDown, onTurn } = settings();
      const turn = hadTwoFingers ? 0 : turnOf(placing.scale, { x: dx, y: dy });
      const gesture = hadTwoFingers ? "move" : gestureOf(placing.scale, { x: dx, y: dy });
      if (gesture === "close") {
        onSwipeDown();
        return;
      }
      // A turn needs scale 1, for which `settle` gives FITTED, so a swiped picture also glides
      // back to the middle.
      glide(settle(placing, picture, screen));
      if (gesture === "tap") onTap?.();
      if (turn) onTurn?.(turn);
    },
    onPanResponderTerminate: () => glide(settle(placing, settings().picture, settings().screen)),
  });
  return { x, y, scale, responder };
}

/** Otherwise the browser would zoom the whole page. */
const ownTouches = { touchAction: "none" } as ViewStyle;

const styles = StyleSheet.create({
  area: {
    ...ownTouches,
    alignItems: "center",
    justifyContent: "center",
    overflow: "hidden",
  },
  content: { alignItems: "center", justifyContent: "center" },
});
