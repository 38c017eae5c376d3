import { NavigationRouteContext } from "@react-navigation/native";
import { useContext, useEffect, useEffectEvent } from "react";
import { LayerContext, overlays } from "./overlays";

/**
 * For something that is open inside a screen or sheet without being an overlay: while `isOpen`, the
 * back button calls `step` instead of leaving the screen or sheet.
 */
export function useBackStep(isOpen: boolean, step: () => void): void {
  const layer = useContext(LayerContext);
  const screen = useContext(NavigationRouteContext)?.key;
  const take = useEffectEvent(step);
  useEffect(() => {
    if (isOpen) return overlays.addStep({ layer, screen, take: () => take() });
  }, [isOpen, layer, screen]);
}
