/** Items with their indexes, which serve as React keys where items have no ids. */
export const placed = <T>(items: readonly T[]): [place: number, item: T][] => [...items.entries()];

/** The whole numbers from `first` up to, but excluding, `end`. */
export const placesBetween = (first: number, end: number): number[] =>
  Array.from({ length: Math.max(0, end - first) }, (_, index) => first + index);
