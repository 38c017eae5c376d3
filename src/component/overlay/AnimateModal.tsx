import { type ReactNode, useEffect, useRef, useState } from "react";
import {
  Animated,
  Easing,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  type ViewStyle,
} from "react-native";
import { useNativeDriver } from "@/core/platform/animation";
import { useClearArea } from "../insets";
import { theme } from "../theme";
import { Mask } from "./Mask";
import { OverlayLayer } from "./OverlayLayer";
import { SheetFoot } from "./SheetFoot";

export type ModalAnimation =
  "none" | "fade" | "slide" | "slide-down" | "scale" | "fade-scale" | "alert";

export interface AnimateModalProps {
  visible?: boolean;
  animationType?: ModalAnimation;
  animationDuration?: number;
  /** A tap on the mask or the back button calls `onClose`. */
  maskClosable?: boolean;
  /** Plays the entrance even if the modal is mounted visible. */
  animateWhenMount?: boolean;
  springEffect?: boolean;
  /** Called by a closing tap or the back button, and at the end of an animated exit. */
  onClose?: () => void;
  /** Called by the back button instead, whatever `maskClosable` says. */
  onBack?: () => void;
  /** Called with the new visibility when an entrance or exit has ended. */
  onAnimationEnd?: (visible: boolean) => void;
  style?: StyleProp<ViewStyle>;
  maskStyle?: StyleProp<ViewStyle>;
  contentStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** A modal over a dimmed screen, shown and hidden by `visible`. */
export function AnimateModal(props: AnimateModalProps) {
  const { visible = false, animationType = "alert", animationDuration = 300 } = props;
  const [modalVisible, setModalVisible] = useState(visible);
  const [entersAtMount] = useState(
    visible && props.animateWhenMount === true && animationType !== "none",
  );
  const progress = useRef(new Animated.Value(visible && !entersAtMount ? 1 : 0)).current;
  const wasVisible = useRef(visible);
  /** An entrance starts only once the content has been rendered. */
  const state = useRef<"hidden" | "entering" | "drawn">(entersAtMount ? "entering" : "hidden");
  const latest = useRef(props);
  latest.current = props;

  const hide = () => {
    state.current = "hidden";
    setModalVisible(false);
  };
  const move = (shows: boolean) => {
    const springs = shows && latest.current.springEffect;
    Animated.timing(progress, {
      toValue: shows ? 1 : 0,
      duration: animationDuration,
      easing: springs ? Easing.elastic(0.8) : Easing.inOut(Easing.ease),
      useNativeDriver,
    }).start(({ finished }) => {
      // An interrupted animation doesn't count as ended.
      if (!finished) return;
      if (!shows) {
        hide();
        latest.current.onClose?.();
      }
      latest.current.onAnimationEnd?.(shows);
    });
  };
  const onDrawn = () => {
    const enters = state.current === "entering";
    state.current = "drawn";
    if (enters) move(true);
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: only a change of `visible` moves it
  useEffect(() => {
    if (visible === wasVisible.current) return;
    wasVisible.current = visible;
    if (animationType === "none") {
      progress.setValue(visible ? 1 : 0);
      if (visible) setModalVisible(true);
      else hide();
    } else if (visible && state.current === "hidden") {
      state.current = "entering";
      setModalVisible(true);
    } else {
      state.current = "drawn";
      move(visible);
    }
  }, [visible]);
  useEffect(() => () => progress.stopAnimation(), [progress]);

  const { height } = useWindowDimensions();
  const clearArea = useClearArea();
  if (!modalVisible) return null;
  const close = () => {
    if (latest.current.maskClosable !== false) latest.current.onClose?.();
  };
  return (
    <OverlayLayer onBack={props.onBack ?? close} onDrawn={onDrawn} isLeaving={!visible}>
      <Mask opacity={fade(progress)} onPress={close} style={[styles.mask, props.maskStyle]} />
      <Animated.View pointerEvents="box-none" style={[clearArea, styles.box, props.style]}>
        <Animated.View
          accessibilityViewIsModal
          style={[props.contentStyle, movement(animationType, progress, !visible, height)]}
        >
          {props.children}
          {animationType === "slide" && <SheetFoot />}
        </Animated.View>
      </Animated.View>
    </OverlayLayer>
  );
}

/** An elastic entrance overshoots; the opacity must not. */
const fade = (progress: Animated.Value) =>
  progress.interpolate({ inputRange: [0, 1], outputRange: [0, 1], extrapolate: "clamp" });

function movement(
  type: ModalAnimation,
  progress: Animated.Value,
  leaving: boolean,
  height: number,
) {
  const between = (hidden: number, shown: number) =>
    progress.interpolate({ inputRange: [0, 1], outputRange: [hidden, shown] });
  switch (type) {
    case "slide":
      return { transform: [{ translateY: between(height, 0) }] };
    case "slide-down":
      return { transform: [{ translateY: between(-height, 0) }] };
    case "scale":
      return { transform: [{ scale: between(0, 1) }] };
    case "fade-scale":
      return { opacity: fade(progress), transform: [{ scale: between(0, 1) }] };
    case "alert":
      return {
        opacity: fade(progress),
        transform: [{ scale: leaving ? 1 : between(1.2, 1) }],
      };
    default:
      return { opacity: fade(progress) };
  }
}

const styles = StyleSheet.create({
  mask: { backgroundColor: theme.color.mask },
  box: { alignItems: "center", justifyContent: "center" },
});
