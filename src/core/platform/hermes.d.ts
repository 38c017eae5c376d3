/**
 * What the phone's engine has beyond ES2022, tried on the version that the app ships. What isn't
 * named here (`toSorted`, `Object.groupBy`, `Buffer`, `crypto` …) breaks a screen there, so it
 * doesn't compile.
 */
export {};

declare global {
  interface ReadonlyArray<T> {
    findLast(holds: (value: T, index: number) => unknown): T | undefined;
    findLastIndex(holds: (value: T, index: number) => unknown): number;
    toReversed(): T[];
  }
  interface Array<T> {
    findLast(holds: (value: T, index: number) => unknown): T | undefined;
    findLastIndex(holds: (value: T, index: number) => unknown): number;
    toReversed(): T[];
  }

  function structuredClone<T>(value: T): T;
  function atob(base64: string): string;

  class TextEncoder {
    encode(text: string): Uint8Array<ArrayBuffer>;
  }
  /** Reads UTF-8 only. */
  class TextDecoder {
    decode(bytes?: ArrayBuffer | ArrayBufferView, options?: { stream?: boolean }): string;
  }
}
