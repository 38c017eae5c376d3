import type { MessageListRef } from "./viewport";

/** Restores the reading position after `added` rows were put above it. */
export type PutBack = (added: number) => void;

/** Nothing to do: on a phone the scroll view keeps its position itself. */
export const keepPlace = (_list: MessageListRef): PutBack | undefined => undefined;
