/*
 * Lays all pages in one row, each as wide as the pager, and shifts that row so that the active one
 * fills the view. The parent owns `active`: a swipe merely proposes a page through `onSelect`, and
 * the effect moves the row once the new index comes back.
 */
import { Children, type ReactNode, useEffect, useRef, useState } from "react";
import {
  Animated,
  PanResponder,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from "react-native";
import { useNativeDriver } from "@/core/platform/animation";
import { hideKeyboard } from "@/core/platform/keyboard";
import { outOfReach } from "../overlay/outOfReach";
import { pageAfterSwipe } from "./tabLayout";

interface TabPagerProps {
  active: number;
  animated: boolean;
  swipeable: boolean;
  distanceToChangeTab?: number;
  onSelect: (index: number) => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** The pages of a tab bar, side by side. A long enough swipe switches to the neighbouring one. */
export function TabPager({ active, animated, swipeable, onSelect, ...props }: TabPagerProps) {
  const pages = Children.toArray(props.children);
  const [width, setWidth] = useState(0);
  const position = useRef(new Animated.Value(0)).current;
  // False until the first placement, so that an initial tab other than 0 appears at once instead
  // of sliding in.
  const settled = useRef(false);

  const settle = (index: number, moves: boolean) => {
    const toValue = -index * width;
    if (moves) {
      Animated.timing(position, { toValue, duration: 250, useNativeDriver }).start();
    } else {
      position.setValue(toValue);
    }
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another page or width moves it
  useEffect(() => {
    // Before the first layout the width is 0 and every page would sit at 0.
    if (width === 0) return;
    settle(active, animated && settled.current);
    settled.current = true;
  }, [active, width]);

  // The responder is created once and would keep the first render's closures; through this ref,
  // refreshed on every render, it reaches the current `active` and width.
  const latest = useRef({ settle, end: (_distance: number) => {} });
  latest.current = {
    settle,
    end: (distance) => {
      const page = pageAfterSwipe(active, pages.length, distance, props.distanceToChangeTab ?? 60);
      // `active` doesn't change here, so the effect won't run and the row must be sent back
      // explicitly.
      if (page === active) settle(active, true);
      else onSelect(page);
    },
  };
  const [responder] = useState(() =>
    PanResponder.create({
      // Claims clearly sideways movements only: 20 across and 5 down counts, 20 across and 10 down
      // doesn't.
      onMoveShouldSetPanResponder: (_, { dx, dy }) =>
        Math.abs(dx) > 8 && Math.abs(dx) > 2 * Math.abs(dy),
      onPanResponderGrant: () => {
        hideKeyboard();
        // Moves the current position into the offset, so that `dx` is added to it. With pages 300
        // wide, page 1 rests at -300, and a `dx` of -80 shows -380.
        position.extractOffset();
      },
      onPanResponderMove: (_, { dx }) => position.setValue(dx),
      onPanResponderRelease: (_, { dx }) => {
        // Merges the offset back before settling, because `settle` aims at absolute positions such
        // as -600.
        position.flattenOffset();
        latest.current.end(-dx);
      },
      onPanResponderTerminate: () => {
        position.flattenOffset();
        // A gesture taken over by something else counts as distance 0, which returns to the active
        // page.
        latest.current.end(0);
      },
    }),
  );

  return (
    <View
      style={[styles.pager, props.style]}
      onLayout={(event) => setWidth(event.nativeEvent.layout.width)}
      {...(swipeable && responder.panHandlers)}
    >
      <Animated.View style={[styles.pages, { transform: [{ translateX: position }] }]}>
        {pages.map((page, index) => (
          <View
            // biome-ignore lint/suspicious/noArrayIndexKey: a page is known by its index
            key={index}
            style={{ width }}
            {...outOfReach(index !== active)}
          >
            {page}
          </View>
        ))}
      </Animated.View>
    </View>
  );
}

/** The browser scrolls only vertically here, and leaves other movements to the pager. */
const ownTouches = { touchAction: "pan-y" } as ViewStyle;

const styles = StyleSheet.create({
  pager: {
    ...ownTouches,
    flex: 1,
    overflow: "hidden",
  },
  pages: { flex: 1, flexDirection: "row" },
});
