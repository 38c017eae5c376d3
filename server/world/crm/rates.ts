const rounded = (value: number, digits: number) => Number(value.toFixed(digits));

/** A share as a fraction; 0 if `whole` is 0. */
export const fractionOf = (part: number, whole: number): number =>
  whole === 0 ? 0 : rounded(part / whole, 4);

/** A share as a string in whole per cent; "0%" if `whole` is 0. */
export const percentOf = (part: number, whole: number): string =>
  `${whole === 0 ? 0 : Math.round((part * 100) / whole)}%`;

export const averageOf = (sum: number, heads: number): number =>
  heads === 0 ? 0 : rounded(sum / heads, 1);

/** Exact to the yuan, so that rows still add up to their total. */
export const inTenThousands = (yuan: number): number => rounded(yuan / 10_000, 4);

/** How much of a target is reached; "/" where there is none. */
export const completionOf = (done: number, target: number): string =>
  target === 0 ? "/" : percentOf(done, target);
