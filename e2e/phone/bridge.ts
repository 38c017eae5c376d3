// biome-ignore lint/suspicious/noExplicitAny: both sides of the bridge are untyped
export type Any = any;
export type Module = Record<string, Any>;

/** What the parts of the fake phone need to talk to the script. */
export interface Bridge {
  /** Copies lists and records into the script's realm, which doesn't recognise those of another. */
  own<T>(value: T): T;
  /** Runs a callback of the script in a later turn, and reports what it throws as a complaint. */
  later(run: () => unknown): void;
  emit(event: string, payload: unknown): void;
  complain(text: string): void;
}

/** One view as React Native hands it to the phone. */
export interface View {
  tag: number;
  name: string;
  props: Module;
  children: View[];
  handle: unknown;
}

/** A small phone with a status bar and three buttons. */
export const SIZE = { width: 360, height: 780, scale: 3, fontScale: 1 };
export const INSETS = { top: 24, right: 0, bottom: 48, left: 0 };
export const FRAME = { x: 0, y: 0, width: SIZE.width, height: SIZE.height };
