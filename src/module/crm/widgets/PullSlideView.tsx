/*
 * A sheet that its parent opens and closes through the ref handle. Two things describe it:
 * isVisible decides whether it is rendered at all, and slide runs between 0 and 1 for its
 * position. Opening renders first and then animates; closing animates first, and only then removes
 * the sheet and calls dismissCallBack.
 */
import { type ReactNode, type Ref, useImperativeHandle, useState } from "react";
import { Animated, Pressable, StyleSheet, useWindowDimensions, View } from "react-native";
import { useInsets } from "@/component/insets";
import { useBackStep } from "@/component/overlay/useBackStep";
import { theme } from "@/component/theme";
import { useNativeDriver } from "@/core/platform/animation";
import { deviceInfo } from "@/core/platform/device";

export interface PullSlideHandle {
  show(): void;
  close(): void;
}

interface PullSlideViewProps {
  renderContentView: () => ReactNode;
  contentViewHeight?: number;
  duration?: number;
  dismissCallBack?: () => void;
  ref?: Ref<PullSlideHandle>;
}

/** Drops from its parent's lower edge and dims what is below. The parent needs a `zIndex`. */
export function PullSlideView(props: PullSlideViewProps) {
  const { contentViewHeight: height = 200, duration = 250 } = props;
  // The cover gets this height counted from the parent's lower edge, so it reaches the bottom
  // inset without the parent's position being measured.
  const lowerEdge = useWindowDimensions().height - useInsets().bottom;
  const [isVisible, setVisible] = useState(false);
  // The initializer runs once, so one animated value lasts for the life of the component.
  const [slide] = useState(() => new Animated.Value(0));
  const slideTo = (toValue: number) =>
    Animated.timing(slide, { toValue, duration, useNativeDriver });

  const show = () => {
    setVisible(true);
    slideTo(1).start();
  };
  const close = () =>
    slideTo(0).start(({ finished }) => {
      // A show() during the closing starts a new animation on the same value and ends this one
      // unfinished. The sheet must then stay, and the callback isn't called.
      if (!finished) return;
      setVisible(false);
      props.dismissCallBack?.();
    });
  useImperativeHandle(props.ref, () => ({ show, close }));
  useBackStep(isVisible, close);

  // At 0 the panel sits a full height above the cover, which clips it. With a height of 200, a
  // slide of 0.25 gives -150.
  const translateY = slide.interpolate({ inputRange: [0, 1], outputRange: [-height, 0] });
  // On other systems the panel appears in place at once, though closing still waits for the
  // duration.
  const movement = deviceInfo().os === "ios" && { transform: [{ translateY }] };
  // This return has to stay below the hooks, which must run on every render.
  if (!isVisible) return null;
  return (
    <View style={[styles.cover, { height: lowerEdge }]}>
      <Pressable role="button" aria-label="收起" style={styles.dimmed} onPress={close} />
      <Animated.View style={[styles.panel, { height }, movement]}>
        {props.renderContentView()}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  cover: { position: "absolute", top: "100%", left: 0, right: 0, overflow: "hidden" },
  dimmed: { flex: 1, backgroundColor: theme.color.popupMask },
  panel: { position: "absolute", top: 0, left: 0, right: 0, backgroundColor: theme.color.surface },
});
