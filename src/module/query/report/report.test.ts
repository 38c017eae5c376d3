/*
 * Tests how a bundle becomes a report model, how table headers merge and where the shapes of a
 * chart land. Bundles come from the local server's `bundleOf` or, where ids and children matter,
 * are put together by hand. Whatever is wrong with a bundle, the model has to fail as a whole with
 * the same message. The chart tests skip the bundle and pass displays straight to the geometry.
 */
import { describe, expect, it } from "vitest";
import { type Block, bundleOf, column } from "../../../../server/world/query/bundle";
import { ordersInScope } from "../../../../server/world/query/figures";
import { SAMPLE_REPORTS } from "../../../../server/world/query/sampleReports";
import { createWorld } from "../../../../server/world/world";
import { chartNumber, REPORT_BLOCK_TYPES } from "./blocks";
import { chartGeometry, chartPiece } from "./chartGeometry";
import { type BlockNode, INVALID_REPORT, reportModel } from "./reportModel";
import { tableHeaders } from "./tableLayout";

const metric = { type: "metric", value: "1", trend: "none" };
const of = (...blocks: Block[]) => bundleOf("报告", blocks, "", ["来源"]);
/**
 * `nested(2)` is a metric in a section in a section, which puts the metric at depth 2.
 */
const nested = (depth: number): Block =>
  depth === 0 ? metric : { type: "section", blocks: [nested(depth - 1)] };

/** Sections by their ids, with their children. */
const sections = (...specs: [id: string, ...children: string[]][]) => ({
  ...of(),
  spec: {
    blocks: specs.map(([block_id, ...children]) => ({ block_id, type: "section", children })),
  },
  display: { blocks: Object.fromEntries(specs.map(([id]) => [id, {}])) },
});

/**
 * The first series sets the number of labels, so the others need the same length.
 */
const chartOf = (chart_type: "bar" | "line", ...all: (number | null)[][]) => ({
  chart_type,
  x_labels: (all[0] ?? []).map((_, index) => `第${index}周`),
  series: all.map((values) => ({ name: "销售额", values, labels: values.map(String) })),
});

describe("a report's model", () => {
  it("accepts the local server's reports, which have every type of block", () => {
    const world = createWorld();
    const typesIn = (nodes: BlockNode[]): string[] =>
      nodes.flatMap(({ type, children }) => [type, ...typesIn(children)]);
    const types = Object.values(SAMPLE_REPORTS).flatMap((make) =>
      typesIn(reportModel(make(world, ordersInScope(world, 0)).bundle).blocks),
    );
    // Compared as sets, because a type may occur in several reports. A new block type fails here
    // until a sample report has it.
    expect(new Set(types)).toEqual(new Set(REPORT_BLOCK_TYPES));
  });

  it("has its roots in order, with any ids, down to depth 20", () => {
    // "b" comes first in the list but is a child, so "constructor" is the only root. Its children
    // follow the order of its own list.
    const { blocks } = reportModel(
      sections(["b"], ["constructor", "__proto__", "b"], ["__proto__"]),
    );
    expect(blocks).toMatchObject([
      { id: "constructor", children: [{ id: "__proto__" }, { id: "b" }] },
    ]);
    expect(reportModel(of(nested(20))).footer).toEqual(["来源"]);
    expect(reportModel(of({ type: "source_footer", lines: [] })).footer).toEqual([]);
  });

  const table = { type: "table", columns: [column("甲"), column("乙")] };
  const series = (values: unknown[]) => [{ name: "", values, labels: ["1"] }];
  const chart = { type: "chart", chart_type: "bar", x_labels: ["一"] };
  // The case of the inherited display has a block "__proto__" without an entry of its own; a plain
  // lookup in `{}` would find Object.prototype there.
  it.each<[string, unknown]>([
    ["nothing", undefined],
    ["a version as a text", { ...of(), schema_version: "1" }],
    ["no footer", { ...of({ type: "source_footer", lines: [] }), footer: {} }],
    ["201 blocks", of(...Array(201).fill(metric))],
    ["depth 21", of(nested(21))],
    ["five columns in a grid", of({ type: "grid", across: 5, blocks: [] })],
    ["a section without children", of({ type: "section" })],
    ["a metric with children", of({ ...metric, blocks: [] })],
    ["twin ids", sections(["a"], ["a"])],
    ["two parents", sections(["a", "c"], ["b", "c"], ["c"])],
    ["a cycle", sections(["a", "b"], ["b", "a"])],
    ["an unknown child", sections(["a", "constructor"])],
    ["an inherited display", { ...sections(["__proto__"]), display: { blocks: {} } }],
    ["a short row", of({ ...table, rows: [["1"]] })],
    ["2001 rows", of({ ...table, rows: Array(2001).fill(["1", "2"]) })],
    ["a word for a value", of({ ...chart, series: series(["n/a"]) })],
    ["a value too many", of({ ...chart, series: series([1, 2]) })],
  ])("is refused whole for %s", (_, bundle) => {
    expect(() => reportModel(bundle)).toThrow(INVALID_REPORT);
  });

  it("reads only plain decimal numbers", () => {
    expect(["12.50", "-3", "1e3", 0].map(chartNumber)).toEqual([12.5, -3, 1000, 0]);
    for (const value of ["+1", "01", ".5", "1.", " 1", "1e400", "", null, Number.NaN]) {
      expect(chartNumber(value)).toBeUndefined();
    }
  });
});

describe("table headers", () => {
  // Each letter of a path is one header level. In the expected text a cell is its label and span,
  // and a slash parts the levels: "X2 W1 / Y1 Z1 Y1" is X over two columns and W over one, with
  // three single cells below.
  it.each([
    ["XY XZ WY", "X2 W1 / Y1 Z1 Y1"],
    ["A A", "A1 A1"],
    ["A XY XY", "A1 X2 / A1 Y1 Y1"],
    ["XMa XMb WMc", "X2 W1 / M2 M1 / a1 b1 c1"],
    ["A XMa", "A1 X1 / 1 M1 / A1 a1"],
  ])("of the paths %s are %s", (paths, expected) => {
    // A path of one letter has no header rows, so its label stands at the top and, if other paths
    // are deeper, again on the last level.
    const columns = paths.split(" ").map((path) => ({
      label: path.slice(-1),
      field_id: path,
      header_rows: path.length > 1 ? [...path] : undefined,
    }));
    const levels = tableHeaders(columns).map((cells) => cells.map((one) => one.label + one.span));
    expect(levels.map((cells) => cells.join(" ")).join(" / ")).toBe(expected);
  });
});

describe("a chart", () => {
  it("breaks its line at a gap", () => {
    // The 1 stands alone before the gap, so it gets a dot but no line.
    const { width, lines, dots } = chartGeometry(chartOf("line", [1, null, 2, 4]));
    expect([width, dots.length]).toEqual([300, 3]);
    expect(lines.map(({ points }) => points)).toEqual([
      [
        { x: 194.25, y: 92.5 },
        { x: 256.75, y: 25 },
      ],
    ]);
  });

  it("hangs negative bars from a base line at the top", () => {
    // The scale runs from -4 to 0, so zero is at the top, y 25, and -4 is 135 lower, at 160.
    const { baseLine, bars } = chartGeometry(chartOf("bar", [-4], [0]));
    expect(baseLine).toEqual({ from: 30, to: 296, y: 25 });
    expect(bars).toEqual([
      { series: 0, x: 143, y: 25, width: 18, height: 135 },
      { series: 1, x: 163, y: 25, width: 18, height: 1 },
    ]);
  });

  it("shortens long labels and copes with huge values", () => {
    const x_labels = ["一二三四五六七八九十", "一二三四五六七八九十一"];
    // The difference between these two values overflows to Infinity, so positions computed from it
    // directly would be useless.
    const { labels, dots } = chartGeometry({ ...chartOf("line", [1e308, -1e308]), x_labels });
    expect(labels.map(({ text }) => text)).toEqual([x_labels[0], "一二三四五六七八九…"]);
    expect(dots.map(({ y }) => y)).toEqual([25, 160]);
  });

  it("of the largest size has small pieces, even where a line only passes through", () => {
    // 20 series need 20 × 22 = 440 for each of the 200 labels, which makes 88,000.
    const chart = chartGeometry(chartOf("line", ...Array(20).fill(Array(200).fill(1))));
    expect(chart.width).toBe(88_000);
    for (let from = 0; from < 87_000; from += 396) {
      const { lines, dots } = chartPiece(chart, from, from + 396);
      expect(lines).toHaveLength(20);
      // Points are 439.75 apart. A piece of 396 with a reach of 60 on either side spans 516, so it
      // holds at most two dots of each of the 20 series.
      expect(dots.length).toBeLessThanOrEqual(40);
      expect(lines[0]?.points.length).toBeLessThanOrEqual(3);
    }
  });
});
