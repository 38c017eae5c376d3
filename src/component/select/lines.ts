import type { OptionSection } from "./option";

/** One line of a sectioned list or grid: a title, or the options that are side by side. */
export type Line<T> =
  | { key: string; title: string }
  | { key: string; options: T[] /** Place of the first option in its section. */; first: number };

export interface Lines<T> {
  lines: Line<T>[];
  /** The offset of each line, followed by that of the list's end. */
  offsets: number[];
  /** The line at which each section begins. */
  starts: number[];
}

/**
 * Lays sections out as lines of known height. The list then draws only what is visible, and a
 * letter jumps to its section without anything being measured. A section without a title has no
 * title line.
 */
export function layLines<T>(
  sections: OptionSection<T>[],
  columns: number,
  height: { title: number; line: number },
): Lines<T> {
  const lines: Line<T>[] = [];
  const offsets = [0];
  const starts: number[] = [];
  const add = (line: Line<T>, size: number) => {
    lines.push(line);
    offsets.push((offsets.at(-1) ?? 0) + size);
  };
  sections.forEach(({ title, data }, section) => {
    starts.push(lines.length);
    if (title) add({ key: `${section}`, title }, height.title);
    for (let first = 0; first < data.length; first += columns) {
      add(
        { key: `${section}-${first}`, options: data.slice(first, first + columns), first },
        height.line,
      );
    }
  });
  return { lines, offsets, starts };
}

const CELL_WIDTH = 80;
export const CELL_GAP = 10;
/** Room for the letters at the right edge, so that they don't lie over the options. */
export const LETTERS_WIDTH = 30;

/** As many cells to a line as fit, widened so that they fill it. */
export function layCells(width: number, withLetters: boolean) {
  const right = withLetters ? LETTERS_WIDTH : CELL_GAP;
  const columns = Math.max(1, Math.floor((width - right) / (CELL_WIDTH + CELL_GAP)));
  return { columns, cellWidth: (width - right) / columns - CELL_GAP };
}
