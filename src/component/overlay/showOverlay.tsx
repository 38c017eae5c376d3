import { type ReactNode, useEffect, useRef } from "react";
import {
  Animated,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  type ViewStyle,
} from "react-native";
import { useNativeDriver } from "@/core/platform/animation";
import { useClearArea } from "../insets";
import { theme } from "../theme";
import { Mask } from "./Mask";
import { openingScreen, overlays } from "./overlays";
import { SheetFoot } from "./SheetFoot";

export interface OverlaySettings {
  /** Places the content on the screen; by default it is centred. */
  containerStyle?: StyleProp<ViewStyle>;
  /** False: it appears and disappears at once. */
  animation?: boolean;
  /** The entrance; the exit is its reverse. */
  animationIn?: "slideInUp" | "fadeIn";
  /** A tap beside the content closes the overlay. */
  maskClosable?: boolean;
  /** "alert": needs an answer, so the back button doesn't close it. */
  modalType?: "alert";
  /** Of several such overlays only the newest is seen; the others wait under it. */
  unique?: boolean;
  /** Belongs to the app, not to the screen on top: it stays when that screen closes. */
  owner?: "app";
  /** Called by a tap beside the content or the back button, instead of closing the overlay. */
  onDismiss?: () => void;
  /** Called when the overlay has closed, whatever closed it. */
  onClosed?: () => void;
}

export interface Overlay {
  /**
   * Closes the overlay and completes once it has gone: with true, or with false if its screen had
   * closed before, in which case the chosen action must not run.
   */
  hide(): Promise<boolean>;
}

const MOVE_MS = 220;

const shown: Overlay[] = [];

/** Shows the content in a layer above all screens. */
export function showOverlay(content: ReactNode, settings: OverlaySettings = {}): Overlay {
  const { animation = true, maskClosable = true, modalType, onDismiss } = settings;
  const movement = new Animated.Value(animation ? 0 : 1);
  let hiding: Promise<boolean> | undefined;
  let orphaned = false;
  let finish = () => {};

  const overlay: Overlay = {
    hide() {
      hiding ??= new Promise((resolve) => {
        finish = () => resolve(!orphaned);
        forget();
        if (orphaned) finish();
        else if (animation) move(movement, 0, remove);
        else remove();
      });
      return hiding;
    },
  };
  const dismiss = () => {
    if (hiding) return;
    if (onDismiss) onDismiss();
    else void overlay.hide();
  };
  const forget = () => {
    const index = shown.indexOf(overlay);
    if (index >= 0) shown.splice(index, 1);
  };
  const closed = () => {
    forget();
    settings.onClosed?.();
    finish();
  };
  const remove = () => {
    if (orphaned) return;
    overlays.remove(layer);
    closed();
  };

  const layer = overlays.open(
    {
      unique: settings.unique,
      screen: settings.owner === "app" ? undefined : openingScreen(),
      onBack: () => {
        if (modalType !== "alert") dismiss();
      },
      onOrphaned: () => {
        orphaned = true;
        closed();
      },
    },
    <OverlayContent
      movement={movement}
      settings={settings}
      onMaskPress={maskClosable ? dismiss : undefined}
    >
      {content}
    </OverlayContent>,
  );
  shown.push(overlay);
  return overlay;
}

/** Closes the overlay that was shown last; completes at once when none is open. */
export async function hideOverlay(): Promise<void> {
  await shown.at(-1)?.hide();
}

function move(value: Animated.Value, toValue: number, onEnd?: () => void): void {
  Animated.timing(value, { toValue, duration: MOVE_MS, useNativeDriver }).start(onEnd);
}

interface OverlayContentProps {
  movement: Animated.Value;
  settings: OverlaySettings;
  onMaskPress: (() => void) | undefined;
  children: ReactNode;
}

function OverlayContent({ movement, settings, onMaskPress, children }: OverlayContentProps) {
  const { height } = useWindowDimensions();
  const clearArea = useClearArea();
  const entered = useRef(settings.animation === false);
  useEffect(() => {
    if (!entered.current) move(movement, 1);
    entered.current = true;
  }, [movement]);

  const slides = settings.animationIn === "slideInUp";
  const offset = movement.interpolate({ inputRange: [0, 1], outputRange: [height, 0] });
  return (
    <>
      <Mask opacity={movement} onPress={onMaskPress} style={styles.mask} />
      <Animated.View
        pointerEvents="box-none"
        style={[
          clearArea,
          styles.container,
          settings.containerStyle,
          slides ? { transform: [{ translateY: offset }] } : { opacity: movement },
        ]}
      >
        {children}
        {slides && <SheetFoot />}
      </Animated.View>
    </>
  );
}

const styles = StyleSheet.create({
  mask: { backgroundColor: theme.color.mask },
  container: { alignItems: "center", justifyContent: "center" },
});
