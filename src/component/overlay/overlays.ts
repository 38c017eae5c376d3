import { makeAutoObservable, observable, observableRef } from "mobx";
import type { ReactNode } from "react";
import {
  isRouteMounted,
  NavigationService,
  navigationRef,
} from "@/core/navigation/NavigationService";
import { AUTH_STACK } from "@/core/navigation/routeNames";
import { onBackButton } from "@/core/platform/backButton";
import { hideKeyboard } from "@/core/platform/keyboard";

interface LayerOptions {
  /** A press on the hardware back button while this layer is the uppermost; it is used up by it. */
  onBack: () => void;
  /** Of several such layers only the newest is seen; the others wait under it. */
  unique?: boolean;
  /** The app itself asks, not the screen that happens to be on top: the layer outlives screens. */
  owner?: "app";
  /** The screen that opened the layer has gone, and the layer with it. */
  onOrphaned?: () => void;
}

export interface Layer extends LayerOptions {
  id: number;
  content: ReactNode;
  /** Key of the screen that was on top when the layer opened. */
  screen: string | undefined;
}

/** Everything that is open above the screens, the newest last. The host draws it. */
class Overlays {
  layers: Layer[] = [];
  private count = 0;
  private stopListening: (() => void) | undefined;

  constructor() {
    makeAutoObservable<this, "count" | "stopListening">(this, {
      layers: observableRef,
      count: false,
      stopListening: false,
    });
  }

  open(options: LayerOptions, content: ReactNode): Layer {
    // It would cover the layer and take the first press. An input in the layer calls it up again.
    hideKeyboard();
    this.count += 1;
    const layer: Layer = observable(
      {
        ...options,
        id: this.count,
        content,
        screen: options.owner === "app" ? undefined : openingScreen(),
      },
      {},
      { deep: false },
    );
    this.layers = [...this.layers, layer];
    this.listen();
    return layer;
  }

  draw(layer: Layer, content: ReactNode): void {
    layer.content = content;
  }

  remove(layer: Layer): void {
    this.layers = this.layers.filter((other) => other !== layer);
    if (this.layers.length > 0) return;
    this.stopListening?.();
    this.stopListening = undefined;
  }

  /** The newest listener is asked first, so each new layer has to come before its screen's. */
  private listen(): void {
    this.stopListening?.();
    this.stopListening = onBackButton(() => {
      this.layers.at(-1)?.onBack();
      return true;
    });
  }
}

export const overlays = new Overlays();

/**
 * Closes, without running any action, what a screen opened that has since left the stack. The
 * shell calls it whenever the navigation state changes.
 */
export function closeOrphanedOverlays(): void {
  for (const layer of overlays.layers) {
    if (layer.screen === undefined || isRouteMounted(layer.screen)) continue;
    overlays.remove(layer);
    layer.onOrphaned?.();
  }
}

/** Screens before the login leave their messages standing: they say why the login is needed. */
function openingScreen(): string | undefined {
  const root = navigationRef.current?.getRootState();
  if (!root || root.routes[root.index]?.name === AUTH_STACK) return undefined;
  return NavigationService.getCurrentRouteKey();
}
