import type { MessageListRef } from "./viewport";

/** Puts what was being read back in its place, after so many rows were added above it. */
export type PutBack = (added: number) => void;

/** The phone's scrolling view keeps its place by itself. */
export const keepPlace = (_list: MessageListRef): PutBack | undefined => undefined;
