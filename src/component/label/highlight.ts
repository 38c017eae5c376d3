/**
 * Cuts a text into runs so that the found words can be drawn differently; joined again, the runs
 * give the same text.
 */
export interface TextRun {
  text: string;
  isHighlighted: boolean;
}

/** Splits a text at each occurrence of the words, ignoring case. */
export function splitHighlight(text: string, words: readonly string[]): TextRun[] {
  // Longer words go first, as a pattern takes the first alternative that matches. `filter` makes a
  // new array, so sorting leaves the caller's words in order.
  const patterns = words
    .filter(Boolean)
    .sort((a, b) => b.length - a.length)
    .map((word) => word.replace(/[.*+?^${}()|[\]\\]/g, "\\$&"));
  if (!text || patterns.length === 0) return text ? [{ text, isHighlighted: false }] : [];
  // Splitting by a captured group puts the matches at odd indexes, so empty parts may go only
  // after the marking.
  return text
    .split(new RegExp(`(${patterns.join("|")})`, "i"))
    .map((part, index) => ({ text: part, isHighlighted: index % 2 === 1 }))
    .filter((run) => run.text !== "");
}
