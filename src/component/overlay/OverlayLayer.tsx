import { NavigationContext, NavigationRouteContext } from "@react-navigation/native";
import { type ReactNode, useContext, useEffect, useLayoutEffect, useRef } from "react";
import { StyleSheet, View } from "react-native";
import { type Layer, LayerContext, overlays } from "./overlays";

interface OverlayLayerProps {
  onBack: () => void;
  /** Called once the content is rendered: an entrance that starts now is seen in full. */
  onDrawn?: () => void;
  /** While it closes it takes no more presses, so that a double tap acts only once. */
  isLeaving?: boolean;
  children: ReactNode;
}

/**
 * Renders its children above all screens for as long as it is mounted. They still belong to the
 * screen that renders them, and get its navigation and route.
 */
export function OverlayLayer({ onBack, onDrawn, isLeaving, children }: OverlayLayerProps) {
  const navigation = useContext(NavigationContext);
  const route = useContext(NavigationRouteContext);
  const within = useContext(LayerContext);
  const layer = useRef<Layer>(undefined);
  const back = useRef(onBack);
  back.current = onBack;

  const content = (
    <NavigationContext.Provider value={navigation}>
      <NavigationRouteContext.Provider value={route}>{children}</NavigationRouteContext.Provider>
      {isLeaving && <View collapsable={false} style={StyleSheet.absoluteFill} />}
      <Drawn report={onDrawn} />
    </NavigationContext.Provider>
  );

  useLayoutEffect(() => {
    const screen = route?.key ?? within?.screen;
    if (layer.current) overlays.draw(layer.current, content);
    else layer.current = overlays.open({ screen, onBack: () => back.current() }, content);
  });
  useLayoutEffect(
    () => () => {
      if (layer.current) overlays.remove(layer.current);
      layer.current = undefined;
    },
    [],
  );
  return null;
}

function Drawn({ report }: { report: (() => void) | undefined }) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: it is drawn once
  useEffect(() => report?.(), []);
  return null;
}
