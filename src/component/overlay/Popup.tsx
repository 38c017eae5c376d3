import { type ReactNode, type Ref, useEffect, useImperativeHandle, useRef, useState } from "react";
import { Animated, StyleSheet, useWindowDimensions, View, type ViewStyle } from "react-native";
import { useNativeDriver } from "@/core/platform/animation";
import type { ScreenInsets } from "@/core/platform/types";
import { useInsets } from "../insets";
import { theme } from "../theme";
import { Mask } from "./Mask";
import { OverlayLayer } from "./OverlayLayer";

/** The side that a panel comes from. */
export enum PopupType {
  TOP = "0",
  BOTTOM = "1",
  LEFT = "2",
  RIGHT = "3",
  CENTER = "4",
}

export interface PopupHandle {
  show(): void;
  /** Closes the panel; `onClosed` runs when it has gone, before `onDismiss`. */
  dismiss(onClosed?: () => void): void;
}

interface PopupProps {
  ref?: Ref<PopupHandle>;
  popupType?: PopupType;
  /** By default half the window; used at the sides and in the centre. */
  width?: number;
  /** By default a third of the window; used at the top, at the bottom and in the centre. */
  height?: number;
  /** Behind the panel's content; moves with it. */
  backgroundColor?: string;
  contentBackgroundColor?: string;
  canDismissOnClickBg?: boolean;
  enableAnim?: boolean;
  /** Called by a tap beside the panel and by the back button, instead of closing. */
  onPress?: () => void;
  onShow?: () => void;
  onDismiss?: () => void;
  children?: ReactNode;
}

type PopupState = "hidden" | "shown" | "leaving";

/** A panel from one side or in the centre; its content lives only while it is open. */
export function Popup({ ref, ...props }: PopupProps) {
  const { popupType = PopupType.BOTTOM, enableAnim = true } = props;
  const [drawn, setDrawn] = useState<PopupState>("hidden");
  const state = useRef<PopupState>("hidden");
  const turn = (next: PopupState) => {
    state.current = next;
    setDrawn(next);
  };
  const progress = useRef(new Animated.Value(0)).current;
  const latest = useRef(props);
  latest.current = props;

  const move = (toValue: number, onEnd: () => void) => {
    if (!enableAnim) {
      progress.setValue(toValue);
      onEnd();
      return;
    }
    const duration = toValue === 1 && popupType === PopupType.CENTER ? 300 : 250;
    Animated.timing(progress, { toValue, duration, useNativeDriver }).start(
      // An interrupted animation doesn't count as ended.
      ({ finished }) => finished && onEnd(),
    );
  };
  const enter = () => {
    if (state.current === "shown") move(1, () => latest.current.onShow?.());
  };

  const show = () => {
    const isLeaving = state.current === "leaving";
    turn("shown");
    if (isLeaving) enter();
  };
  const dismiss = (onClosed?: () => void) => {
    if (state.current === "hidden") onClosed?.();
    if (state.current !== "shown") return;
    turn("leaving");
    move(0, () => {
      turn("hidden");
      onClosed?.();
      latest.current.onDismiss?.();
    });
  };
  useImperativeHandle(ref, () => ({ show, dismiss }));

  useEffect(() => () => progress.stopAnimation(), [progress]);

  const size = useWindowDimensions();
  const insets = useInsets();
  if (drawn === "hidden") return null;
  const { width = size.width / 2, height = size.height / 3 } = props;
  const leave = () => {
    if (props.onPress) props.onPress();
    else if (props.canDismissOnClickBg !== false) dismiss();
  };
  const place = placement(popupType, width, height, insets);
  return (
    <OverlayLayer onBack={leave} onDrawn={enter} isLeaving={drawn === "leaving"}>
      <Mask opacity={progress} onPress={leave} style={styles.mask} />
      <View style={[StyleSheet.absoluteFill, styles.area, place.area]}>
        <Animated.View
          role="dialog"
          style={[
            place.panel,
            { backgroundColor: props.backgroundColor },
            { transform: movement(place.hidden, progress) },
          ]}
        >
          <View
            style={[
              styles.content,
              { backgroundColor: props.contentBackgroundColor ?? "#f8f8f8" },
              place.content,
            ]}
          >
            {props.children}
          </View>
        </Animated.View>
      </View>
    </OverlayLayer>
  );
}

interface Placement {
  area: ViewStyle;
  panel: ViewStyle;
  content?: ViewStyle;
  /** The offset that the panel slides in from: its own size. */
  hidden: { translateX?: number; translateY?: number };
}

/** Where the phone's own bars lie over a panel, it grows by their size. */
function placement(
  type: PopupType,
  width: number,
  height: number,
  { top, right, bottom, left }: ScreenInsets,
): Placement {
  const bars = { paddingTop: top, paddingRight: right, paddingBottom: bottom, paddingLeft: left };
  switch (type) {
    case PopupType.TOP:
      return {
        area: { justifyContent: "flex-start" },
        panel: { width: "100%", height: height + top },
        content: { ...bars, paddingBottom: 0 },
        hidden: { translateY: -height - top },
      };
    case PopupType.BOTTOM:
      return {
        area: { justifyContent: "flex-end" },
        panel: { width: "100%", height: height + bottom },
        content: { ...bars, paddingTop: 0 },
        hidden: { translateY: height + bottom },
      };
    case PopupType.LEFT:
      return {
        area: { alignItems: "flex-start" },
        panel: { width: width + left, height: "100%" },
        content: { ...bars, paddingRight: 0 },
        hidden: { translateX: -width - left },
      };
    case PopupType.RIGHT:
      return {
        area: { alignItems: "flex-end" },
        panel: { width: width + right, height: "100%" },
        content: { ...bars, paddingLeft: 0 },
        hidden: { translateX: width + right },
      };
    case PopupType.CENTER:
      return {
        area: { justifyContent: "center", alignItems: "center" },
        panel: { width, height },
        hidden: {},
      };
  }
}

function movement({ translateX, translateY }: Placement["hidden"], progress: Animated.Value) {
  const from = (hidden: number) =>
    progress.interpolate({ inputRange: [0, 1], outputRange: [hidden, 0] });
  if (translateX !== undefined) return [{ translateX: from(translateX) }];
  if (translateY !== undefined) return [{ translateY: from(translateY) }];
  return [{ scale: progress }];
}

const styles = StyleSheet.create({
  mask: { backgroundColor: theme.color.popupMask },
  area: { overflow: "hidden", pointerEvents: "box-none" },
  content: { flex: 1 },
});
