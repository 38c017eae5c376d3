/*
 * Draws a report's tree of blocks. `Block` draws the frame and title, `Content` picks the
 * component for the node's type, and sections and grids lead back to `Block` for their children. A
 * grid may use fewer columns than the report asks for, so that the figures in its tiles stay
 * readable, and tells its blocks when they are narrow.
 */
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { leastSize, rounded, widthOf } from "@/component/label/fitFigure";
import { theme } from "@/component/theme";
import { box, GREEN, PALE_GREEN, type } from "../look";
import { Progress, Ranking } from "./BarRows";
import type { BlockType, Display } from "./blocks";
import { Chart } from "./Chart";
import { Captions, Paragraphs, ReportText } from "./ReportText";
import type { BlockNode } from "./reportModel";
import { Comparison, Table } from "./Table";

/** `isNarrow`: one of three or more blocks side by side. */
export function Block({ node, isNarrow }: { node: BlockNode; isNarrow?: boolean }) {
  // Groups get no card of their own, only a title and a gap, so nested blocks don't end up as
  // cards within cards.
  const isGroup = node.type === "section" || node.type === "grid";
  return (
    <View
      style={
        isGroup
          ? styles.group
          : [box.card, styles.card, isNarrow && styles.narrow, CARD_LOOKS[node.type]]
      }
    >
      <ReportText
        role="heading"
        style={isGroup ? type.heading : type.bold}
        text={node.display.title}
      />
      <Content node={node} />
    </View>
  );
}

/**
 * Each case narrows `node.display` to the type that its component takes. Sections and grids are
 * the only cases that read `children`.
 */
function Content({ node }: { node: BlockNode }) {
  switch (node.type) {
    case "section":
      return node.children.map((child) => <Block key={child.id} node={child} />);
    case "grid":
      return <Grid node={node} />;
    case "hero":
    case "metric":
      return <Metric display={node.display} isHero={node.type === "hero"} />;
    case "ranking":
      return <Ranking display={node.display} />;
    case "progress":
      return <Progress display={node.display} />;
    case "table":
      return <Table display={node.display} />;
    case "comparison":
      return <Comparison display={node.display} />;
    case "chart":
      return <Chart display={node.display} />;
    case "narrative":
      return <Paragraphs paragraphs={node.display.paragraphs} />;
    case "notice":
      return (
        <ReportText
          style={node.display.level === "warning" ? type.warning : type.body}
          text={node.display.text}
        />
      );
    case "source_footer":
      return <Captions lines={node.display.lines} />;
  }
}

/**
 * A grid that names no number of columns gets one. The window's width is read through a hook, so
 * the columns are worked out again when the phone is turned.
 */
const Grid = ({ node: { children, columns: wanted = 1 } }: { node: BlockNode }) => {
  const columns = columnsFor(children, wanted, useWindowDimensions().width - AROUND_GRID);
  return (
    <View style={styles.grid}>
      {children.map((child) => (
        <View
          key={child.id}
          // Rounded down: three thirds can come to a little more than the row.
          style={[styles.tile, { width: `${Math.floor(1e4 / columns) / 100}%` }]}
        >
          <Block node={child} isNarrow={columns > 2} />
        </View>
      ))}
    </View>
  );
};

/** How much wider a screen is than a grid, and a narrow tile than the figure in it. */
const AROUND_GRID = 40;
/**
 * The tile's padding on both sides and the narrow card's on both sides, each `theme.space.xs`.
 */
const AROUND_FIGURE = 4 * theme.space.xs;

/** Fewer columns than the report asks for, if a figure would become too small to read. */
function columnsFor(children: BlockNode[], wanted: number, width: number): number {
  // Blocks without a figure count as empty text, so they don't hold the number of columns down.
  const figures = children.map(({ display }) => ("value" in display ? display.value : ""));
  // In an empty grid `Math.max` gives -Infinity, which any width satisfies, so `wanted` stays as
  // it is.
  const widest = Math.max(...figures.map((text) => widthOf(rounded(text))));
  // `widthOf` is relative to the font size, so multiplying by the smallest size allowed gives the
  // least width in which the widest figure can be read.
  const needed = widest * leastSize(type.title.fontSize);
  // One column is accepted however wide the figure is. This also ends the recursion, since half of
  // 1 rounds up to 1 again.
  const isReadable = wanted === 1 || width / wanted - AROUND_FIGURE >= needed;
  // Halves and rounds up until the figures fit: 4 columns become 2, then 1; 3 become 2, then 1.
  return isReadable ? wanted : columnsFor(children, Math.ceil(wanted / 2), width);
}

/**
 * "flat" and "none" both show the comparison without an arrow.
 */
const ARROWS = { up: "↑ ", down: "↓ ", flat: "", none: "" };

function Metric({ display, isHero }: { display: Display<"metric">; isHero: boolean }) {
  const { value, trend, compare, caption } = display;
  return (
    <View>
      <FigureText selectable style={[type.title, isHero && styles.heroValue]} text={value} />
      {compare ? (
        <FigureText selectable style={type.caption} text={`${ARROWS[trend]}${compare}`} />
      ) : null}
      <ReportText style={type.caption} text={caption} />
    </View>
  );
}

/**
 * The grid's negative margin cancels the padding of its outer tiles, so their cards line up with
 * blocks outside the grid.
 */
const styles = StyleSheet.create({
  group: { gap: theme.space.s },
  card: { flexGrow: 1, borderRadius: theme.radius.m, backgroundColor: theme.color.page },
  narrow: { paddingHorizontal: theme.space.xs },
  grid: { flexDirection: "row", flexWrap: "wrap", margin: -theme.space.xs },
  tile: { padding: theme.space.xs },
  heroValue: { fontSize: 30, lineHeight: 40, color: GREEN },
});

/**
 * Comes last in the card's styles and so overrides the page colour. Types that aren't listed give
 * undefined, which React Native ignores in a list of styles.
 */
const CARD_LOOKS: Partial<Record<BlockType, { backgroundColor: string }>> = {
  hero: { backgroundColor: PALE_GREEN },
  notice: { backgroundColor: "#FFF6E5" },
};
