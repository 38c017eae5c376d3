import { makeAutoObservable, observable, observableRef } from "mobx";
import { createContext, type ReactNode } from "react";
import {
  isRouteMounted,
  NavigationService,
  navigationRef,
  routesOnTop,
} from "@/core/navigation/NavigationService";
import { AUTH_STACK } from "@/core/navigation/routeNames";
import { onBackButton } from "@/core/platform/backButton";
import { hideKeyboard } from "@/core/platform/keyboard";

interface LayerOptions {
  /** Key of the route that the layer shows and closes with; without one it stays over all screens. */
  screen: string | undefined;
  /** A press on the hardware back button while this layer is the uppermost; it is used up by it. */
  onBack: () => void;
  /** Of several such layers only the newest is seen; the others wait under it. */
  unique?: boolean;
  /** The layer's screen has gone, and the layer with it. */
  onOrphaned?: () => void;
}

export interface Layer extends LayerOptions {
  id: number;
  content: ReactNode;
}

/** Something open that isn't a layer of its own: a part of a screen, or of a layer. */
interface BackStep {
  layer: Layer | undefined;
  screen: string | undefined;
  take: () => void;
}

/**
 * Everything that is open above the screens, the newest last, and whoever else takes a press on back.
 * The host draws the layers.
 */
class Overlays {
  layers: Layer[] = [];
  /** Keys of the screen on top and of the navigators round it; unknown without a navigator. */
  private onTop: string[] | undefined;
  private steps: BackStep[] = [];
  private count = 0;
  private stopListening: (() => void) | undefined;

  constructor() {
    makeAutoObservable<this, "onTop" | "steps" | "count" | "stopListening">(this, {
      layers: observableRef,
      onTop: observableRef,
      steps: false,
      count: false,
      stopListening: false,
    });
  }

  /** A layer is seen while its screen is on top, or round the one on top as the tabs are. */
  get shown(): Layer[] {
    const layers = this.layers.filter(({ screen }) => this.isOnTop(screen));
    const newestUnique = layers.findLast((layer) => layer.unique);
    return layers.filter((layer) => !layer.unique || layer === newestUnique);
  }

  open(options: LayerOptions, content: ReactNode): Layer {
    // It would cover the layer and take the first press. An input in the layer calls it up again.
    hideKeyboard();
    this.count += 1;
    const layer: Layer = observable({ ...options, id: this.count, content }, {}, { deep: false });
    this.onTop = routesOnTop();
    this.layers = [...this.layers, layer];
    this.listen();
    return layer;
  }

  draw(layer: Layer, content: ReactNode): void {
    layer.content = content;
  }

  remove(layer: Layer): void {
    this.layers = this.layers.filter((other) => other !== layer);
    this.rest();
  }

  addStep(step: BackStep): () => void {
    this.steps.push(step);
    this.listen();
    return () => {
      this.steps = this.steps.filter((other) => other !== step);
      this.rest();
    };
  }

  /**
   * The shell calls it whenever the navigation state changes. What a screen opened that has since
   * left the stack closes, without running any action.
   */
  screensChanged(): void {
    const { shown } = this;
    this.onTop = routesOnTop();
    // An input in a layer that is hidden now would keep the keyboard.
    if (shown.some((layer) => !this.shown.includes(layer))) hideKeyboard();
    for (const layer of this.layers) {
      if (layer.screen === undefined || isRouteMounted(layer.screen)) continue;
      this.remove(layer);
      layer.onOrphaned?.();
    }
  }

  private isOnTop(screen: string | undefined): boolean {
    return screen === undefined || (this.onTop?.includes(screen) ?? true);
  }

  /** The newest listener is asked first, so whatever opens has to come before the navigator. */
  private listen(): void {
    this.stopListening?.();
    this.stopListening = onBackButton(() => this.back());
  }

  private rest(): void {
    if (this.layers.length > 0 || this.steps.length > 0) return;
    this.stopListening?.();
    this.stopListening = undefined;
  }

  /** One press is one step: of what is uppermost the newest part, then the layer itself. */
  private back(): boolean {
    const uppermost = this.shown.at(-1);
    const step = this.steps.findLast(
      ({ layer, screen }) => layer === uppermost && this.isOnTop(screen),
    );
    if (step) step.take();
    else uppermost?.onBack();
    return step !== undefined || uppermost !== undefined;
  }
}

export const overlays = new Overlays();

/** The layer that a component is drawn in; none in a screen. */
export const LayerContext = createContext<Layer | undefined>(undefined);

/** Screens before the login leave their messages standing: they say why the login is needed. */
export function openingScreen(): string | undefined {
  const root = navigationRef.current?.getRootState();
  if (!root || root.routes[root.index]?.name === AUTH_STACK) return undefined;
  return NavigationService.getCurrentRouteKey();
}
