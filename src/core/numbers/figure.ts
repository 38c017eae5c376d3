import { asId, asNumber } from "../reading/answer";
import { toPercentage } from "./percent";

/** A figure as the server wrote it: a number, or a string such as "85%" or "/" (doesn't apply). */
export type Figure = string | number;

export const asFigure: (value: unknown) => Figure | undefined = asId;

/** Stands for a figure that hasn't come: a 0 would read as a day without work. */
export const NO_FIGURE = "—";

/** The sum of a field over some rows. A missing value counts as 0. */
export const totalOf = (rows: readonly object[], field: string): number =>
  rows.reduce((total, row) => total + (asNumber((row as Record<string, unknown>)[field]) ?? 0), 0);

/** The share that became deals; the plain number 0 if there was nothing to close. */
export const closeRate = (closed: number, all: number): Figure =>
  all === 0 ? 0 : toPercentage(closed / all);
