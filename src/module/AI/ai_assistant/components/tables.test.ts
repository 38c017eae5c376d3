/*
 * Pins down where an answer is cut into blocks and how wide tables become.
 */
import { expect, it } from "vitest";
import { calculateTableInfo, fullScreenSizes, separateTableContent } from "./tables";

// A blank line separates two table blocks and then vanishes, so they aren't joined. Rows with one
// or no filled cell continue a table, but "|完" lacks the closing bar and ends it.
it.each([
  ["前\n|甲|乙|\n|-|-|\n|1|2|\n\n后", ["text 前", "table |甲|乙|\n|-|-|\n|1|2|", "text 后"]],
  ["\n---\n\n笑 :-)", ["table ---", "table 笑 :-)"]],
  ["|甲|\n|---|", ["text |甲|", "table |---|"]],
  [
    "|甲|乙|\n|-|-|\n| 合计 | |\n| | |\n|3|4|\n|完",
    ["table |甲|乙|\n|-|-|\n| 合计 | |\n| | |\n|3|4|", "text |完"],
  ],
])("cuts %j", (text, blocks) => {
  expect(separateTableContent(text).map(({ type, content }) => `${type} ${content}`)).toEqual(
    blocks,
  );
});

// Up to six columns share 698, rounded down: 698 / 4 gives 174. Seven would get 99, so they take
// the fixed 120.
it.each([
  [0, "100%", 698],
  [3, "100%", 232],
  [4, "100%", 174],
  [5, 600, 139],
  [6, 720, 116],
  [7, 840, 120],
])("sizes a table of %i columns", (columns, widthInBubble, fullScreenColumn) => {
  const table = `${columns > 0 ? ` ${"|格".repeat(columns)}| ` : ""}\n---`;
  expect(calculateTableInfo(table)).toMatchObject({
    maxColumns: columns,
    tableWidth: widthInBubble,
  });
  expect(fullScreenSizes(table, 698).columnWidth).toBe(fullScreenColumn);
});
