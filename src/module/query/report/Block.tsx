import { StyleSheet, View } from "react-native";
import { theme } from "@/component/theme";
import { box, GREEN, PALE_GREEN, type } from "../look";
import { Progress, Ranking } from "./BarRows";
import type { BlockType, Display } from "./blocks";
import { Chart } from "./Chart";
import { Captions, Paragraphs, ReportText } from "./ReportText";
import type { BlockNode } from "./reportModel";
import { Comparison, Table } from "./Table";

export function Block({ node }: { node: BlockNode }) {
  const isGroup = node.type === "section" || node.type === "grid";
  return (
    <View style={isGroup ? styles.group : [box.card, styles.card, CARD_LOOKS[node.type]]}>
      <ReportText
        role="heading"
        style={isGroup ? type.heading : type.bold}
        text={node.display.title}
      />
      <Content node={node} />
    </View>
  );
}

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

const Grid = ({ node: { children, columns = 1 } }: { node: BlockNode }) => (
  <View style={styles.grid}>
    {children.map((child) => (
      // Rounded down: three thirds can come to a little more than the row.
      <View key={child.id} style={[styles.tile, { width: `${Math.floor(1e4 / columns) / 100}%` }]}>
        <Block node={child} />
      </View>
    ))}
  </View>
);

const ARROWS = { up: "↑ ", down: "↓ ", flat: "", none: "" };

function Metric({ display, isHero }: { display: Display<"metric">; isHero: boolean }) {
  const { value, trend, compare, caption } = display;
  return (
    <View>
      <ReportText style={[type.title, isHero && styles.heroValue]} text={value} />
      <ReportText style={type.caption} text={compare && `${ARROWS[trend]}${compare}`} />
      <ReportText style={type.caption} text={caption} />
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: theme.space.s },
  card: { flexGrow: 1, borderRadius: theme.radius.m, backgroundColor: theme.color.page },
  grid: { flexDirection: "row", flexWrap: "wrap", margin: -theme.space.xs },
  tile: { padding: theme.space.xs },
  heroValue: { fontSize: 30, lineHeight: 40, color: GREEN },
});

const CARD_LOOKS: Partial<Record<BlockType, { backgroundColor: string }>> = {
  hero: { backgroundColor: PALE_GREEN },
  notice: { backgroundColor: "#FFF6E5" },
};
