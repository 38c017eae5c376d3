/*
 * Checks where `splitHighlight` cuts a text, with the runs joined by "|" and the highlighted ones
 * in brackets.
 */
import { expect, test } from "vitest";
import { splitHighlight } from "./highlight";

const marked = (text: string, ...words: string[]) =>
  splitHighlight(text, words)
    .map((run) => (run.isHighlighted ? `[${run.text}]` : run.text))
    .join("|");

// "夏季夏季新款" shows that the longer word wins where both could start.
test.each([
  ["王小明", ["小"], "王|[小]|明"],
  ["Abc abc", ["aB"], "[Ab]|c |[ab]|c"],
  ["13800138000", ["1380"], "[1380]|0|[1380]|00"],
  ["价格(元)", ["(元)"], "价格|[(元)]"],
  ["夏季夏季新款", ["夏季", "夏季新款"], "[夏季]|[夏季新款]"],
  ["无", ["", "有"], "无"],
  ["", ["有"], ""],
])("%s with %j", (text, words, runs) => {
  expect(marked(text, ...words)).toBe(runs);
});
