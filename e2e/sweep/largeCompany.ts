/**
 * Makes figures large and then finds those that no longer fit. `enlarged` walks an answer and
 * picks fields by their names, with these two patterns; `misreadFigures` measures the drawn digits
 * in the page.
 */
const FIGURE =
  /(num|count|cnt|sum|total|money|amount|arrears|prepaid|perf|performance|target|friends|days|times|seconds|minutes|rate|ratio|progress|displayValue)(str)?$/i;
/**
 * Only these get a fraction: an `avgCount` of 2 becomes 2000.333…, a `count` of 2 becomes 2000.
 */
const MEAN = /^avg|(rate|ratio)(str)?$/i;

/** The answer with figures a thousand times as large, unrounded averages and long names. */
export function enlarged(value: unknown, name = ""): unknown {
  // Items take the name of their list, so plain numbers in a list called `counts` grow too.
  if (Array.isArray(value)) return value.map((one) => enlarged(one, name));
  if (typeof value === "object" && value !== null) {
    return Object.fromEntries(Object.entries(value).map(([key, one]) => [key, enlarged(one, key)]));
  }
  const text = String(value);
  if (/name$/i.test(name) && /\p{Script=Han}/u.test(text)) return text.repeat(3);
  // Text with anything besides digits, dots, slashes and percent signs stays as it is, so a date
  // with hyphens does too.
  if (!FIGURE.test(name) || !/^[\d./%]+$/.test(text)) return value;
  const larger = (number: string) =>
    String(Math.round(Number(number) * 1000) + (MEAN.test(name) ? 1 / 3 : 0));
  // Each number grows by itself: a `progress` of "3/10" becomes "3000/10000".
  const enlargedText = text.replace(/[\d.]+/g, larger);
  return typeof value === "number" ? Number(enlargedText) : enlargedText;
}

/** Runs in the page: figures that are too small, wrap onto another line or stick out. */
export function misreadFigures(): string[] {
  // The function is sent to the page as source, so it can't use this module's constants.
  const found = new Set<string>();
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const text = texts.currentNode as Text;
    const owner = text.parentElement as Element;
    // A sentence or a name may be cut.
    if (!owner.checkVisibility() || /\p{Script=Han}{4}/u.test(text.data)) continue;
    for (const { 0: number, index } of text.data.matchAll(/\d[\d.,]*/g)) {
      const range = document.createRange();
      range.setStart(text, index);
      range.setEnd(text, index + number.length);
      const { left, right } = range.getBoundingClientRect();
      // On the neighbouring tab's page.
      if (left >= innerWidth || right <= 0) continue;
      const complain = (what: string) => found.add(`"${text.data}" ${what}`);
      // A number on one line has one top; a second top means that it wrapped.
      const lines = new Set([...range.getClientRects()].map(({ top }) => top));
      if (lines.size > 1) complain("is broken");
      if (Number.parseFloat(getComputedStyle(owner).fontSize) < 10) complain("is too small");
      // Checks the boxes around the figure, with a pixel to spare for rounding. It stops at an
      // element that scrolls sideways, where sticking out is normal, and after a table cell.
      for (let place: Element | null = owner; place; place = place.parentElement) {
        if (/auto|scroll/.test(getComputedStyle(place).overflowX)) break;
        const box = place.getBoundingClientRect();
        if (left < box.left - 1 || right > box.right + 1) complain("leaves its place");
        if (place.matches("[role=cell], [role=columnheader]")) break;
      }
    }
  }
  return [...found];
}
