// biome-ignore lint/suspicious/noExplicitAny: both sides of the bridge are untyped
export type Any = any;
export type Module = Record<string, Any>;

/** What the parts of the pretend phone need to talk to the script. */
export interface Bridge {
  /** Data as the script knows them: lists and records of its own realm. */
  own<T>(value: T): T;
  /** Runs a piece of the script in a later turn; what it throws is a complaint. */
  later(run: () => unknown): void;
  emit(event: string, payload: unknown): void;
  complain(text: string): void;
}

export const SIZE = { width: 390, height: 844, scale: 3, fontScale: 1 };
export const INSETS = { top: 24, right: 0, bottom: 0, left: 0 };
export const FRAME = { x: 0, y: 0, width: SIZE.width, height: SIZE.height };
