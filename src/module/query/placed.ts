/** Items with their places, as keys for lists whose items have no other name. */
export const placed = <T>(items: readonly T[]): [place: number, item: T][] => [...items.entries()];

/** The whole numbers from `first` up to, but without, `end`. */
export const placesBetween = (first: number, end: number): number[] =>
  Array.from({ length: Math.max(0, end - first) }, (_, index) => first + index);
