/*
 * Adds pull to refresh around a scrolling view in the browser. `followPull` reports the distance
 * of a pull, and the disc is moved by writing to its element's style, without a render for each
 * move. The caller owns `refreshing`: a long enough pull only calls `onRefresh`, and the disc
 * stays in view once the prop becomes true.
 */
import { type ReactNode, useEffect, useRef } from "react";
import { ActivityIndicator, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { theme } from "../theme";
import { followPull } from "./followPull.web";

interface RefreshControlProps {
  refreshing: boolean;
  onRefresh?: () => void;
  style?: StyleProp<ViewStyle>;
  /** The scrolling view, which passes itself in. */
  children?: ReactNode;
}

/** The browser has no such control: a disc follows the finger or the mouse, as on the phone. */
export function RefreshControl({ refreshing, onRefresh, style, children }: RefreshControlProps) {
  const area = useRef<View>(null);
  const disc = useRef<View>(null);
  // The pull handlers are set up once, on mount, and would otherwise keep seeing the first
  // render's props.
  const latest = useRef({ refreshing, onRefresh });
  latest.current = { refreshing, onRefresh };

  useEffect(() => {
    const element = disc.current as unknown as HTMLElement;
    // `distance` is measured to the disc's lower edge: 0 puts it just above the area, and 64 puts
    // its top at 24 px. While held it follows without a transition, which would make it lag.
    const place = (distance: number, isHeld: boolean) => {
      element.style.transition = isHeld ? "none" : "transform 200ms, opacity 200ms";
      element.style.transform = `translateY(${distance - DISC}px)`;
      element.style.opacity = distance > 0 ? "1" : "0";
    };
    place(latest.current.refreshing ? RESTING : 0, false);
    // What `followPull` returns is the effect's cleanup, run on unmount.
    return followPull(area.current as unknown as HTMLElement, {
      onMove: (distance) => {
        if (!latest.current.refreshing) place(Math.min(distance / 2, FARTHEST), true);
      },
      onEnd: (distance) => {
        if (latest.current.refreshing) return;
        // The disc moves half as far as the pull, so a refresh takes a pull of at least 112 px.
        if (distance / 2 >= ENOUGH) latest.current.onRefresh?.();
        place(0, false);
      },
    });
  }, []);

  // Runs after a change of `refreshing`, so it brings the disc back to its resting place after the
  // end of the pull has sent it up.
  useEffect(() => {
    const element = disc.current as unknown as HTMLElement;
    element.style.transform = `translateY(${(refreshing ? RESTING : 0) - DISC}px)`;
    element.style.opacity = refreshing ? "1" : "0";
  }, [refreshing]);

  return (
    <View ref={area} style={[styles.area, style]}>
      {children}
      <View ref={disc} style={styles.disc} aria-hidden={!refreshing}>
        <ActivityIndicator
          size="small"
          color={theme.color.accent}
          accessibilityLabel={refreshing ? "正在刷新" : undefined}
        />
      </View>
    </View>
  );
}

const DISC = 40;
const RESTING = 64;
const ENOUGH = 56;
/**
 * Reached with a pull of 220 px; pulling on moves the disc no further.
 */
const FARTHEST = 110;

const styles = StyleSheet.create({
  area: { flexGrow: 1, flexShrink: 1, overflow: "hidden" },
  disc: {
    position: "absolute",
    top: 0,
    left: "50%",
    width: DISC,
    height: DISC,
    marginLeft: -DISC / 2,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: DISC / 2,
    backgroundColor: theme.color.surface,
    boxShadow: "0 2px 8px rgba(0, 0, 0, 0.18)",
    pointerEvents: "none",
    // Starts hidden above the list; otherwise it would flash whenever a list opens.
    opacity: 0,
    transform: [{ translateY: -DISC }],
  },
});
