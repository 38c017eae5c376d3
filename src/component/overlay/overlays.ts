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
  /** Key of the route that the layer belongs to; without one it stays above all screens. */
  screen: string | undefined;
  /** Called instead of going back, for a press on the back button while this layer is on top. */
  onBack: () => void;
  /** Of several such layers only the newest is seen; the others wait under it. */
  unique?: boolean;
  /** Called when the layer was removed because its screen has gone or it failed to render. */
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
 * Everything that is open above the screens, the newest last, and everything else that a press on
 * back closes. The host renders the layers.
 */
class Overlays {
  layers: Layer[] = [];
  /** Keys of the screen on top and of the navigators around it; unknown without a navigator. */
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

  /** The visible layers: those of the screen on top, the navigators around it, and the app. */
  get shown(): Layer[] {
    const layers = this.layers.filter(({ screen }) => this.isOnTop(screen));
    const newestUnique = layers.findLast((layer) => layer.unique);
    return layers.filter((layer) => !layer.unique || layer === newestUnique);
  }

  open(options: LayerOptions, content: ReactNode): Layer {
    // The keyboard would cover the layer and take the first press. An input in the layer opens it
    // again.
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
   * Called whenever the navigation state changes. Closes the layers of screens that have left the
   * stack, without running any action.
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

  /**
   * Registers again each time: the newest listener is asked first, and this one has to come before
   * the navigator's.
   */
  private listen(): void {
    this.stopListening?.();
    this.stopListening = onBackButton(() => this.back());
  }

  private rest(): void {
    if (this.layers.length > 0 || this.steps.length > 0) return;
    this.stopListening?.();
    this.stopListening = undefined;
  }

  /** Each press closes one thing: first the newest part of the top layer, then the layer itself. */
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

/** The layer that a component is rendered in; undefined in a screen. */
export const LayerContext = createContext<Layer | undefined>(undefined);

/**
 * The screen that a new overlay belongs to. Undefined before the login: messages shown there say
 * why a login is needed, so they stay when the screen changes.
 */
export function openingScreen(): string | undefined {
  const root = navigationRef.current?.getRootState();
  if (!root || root.routes[root.index]?.name === AUTH_STACK) return undefined;
  return NavigationService.getCurrentRouteKey();
}
