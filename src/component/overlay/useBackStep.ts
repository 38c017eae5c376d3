import { NavigationRouteContext } from "@react-navigation/native";
import { useContext, useEffect, useEffectEvent } from "react";
import { LayerContext, overlays } from "./overlays";

/**
 * For what is open in a screen or a sheet and isn't an overlay: while `isOpen`, a press on back takes
 * this step, and leaves the screen or the sheet only after it.
 */
export function useBackStep(isOpen: boolean, step: () => void): void {
  const layer = useContext(LayerContext);
  const screen = useContext(NavigationRouteContext)?.key;
  const take = useEffectEvent(step);
  useEffect(() => {
    if (isOpen) return overlays.addStep({ layer, screen, take: () => take() });
  }, [isOpen, layer, screen]);
}
