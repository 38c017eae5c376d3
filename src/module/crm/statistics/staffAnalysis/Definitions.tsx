/*
 * Holds the explanatory texts of the staff statistics and shows them in a dialog behind a block's
 * title. The texts are plain strings with a small markup, which Definitions turns into rows and
 * emphasizeOdd into bold text. ExplainedTitle joins the two: its caller passes a list of lines,
 * and a press on the label shows them.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { TipsModal } from "@/component/alert/TipsModal";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

/**
 * One line of an explanation: text between two stars is bold, a leading "+" gives it a bullet, a
 * leading ">" indents it.
 */
type Line = string;

/**
 * The dashes here are ordinary text: a leading ">" or "+" is markup, a leading "-" is printed as
 * it stands.
 */
export const COMPLETION_RULES: Line[] = [
  "1. 统计方式：按员工业绩完成度统计",
  "2. 数据呈现",
  "- 业绩：发生业绩",
  "- 占比：本范围内业绩占总本部门总业绩的占比",
];

/**
 * Closes both the operators' and the sellers' explanation, so a change here shows in both dialogs.
 */
const DEAL_DEFINITIONS: Line[] = [
  "*成交(率)*",
  "+成交：时间范围内成交的商机数（不限建档时间）",
  ">*周期内成交：*当日新增且当日成交的商机",
  ">*跨期成交：*历史新增商机在当日成交",
  "实际付款的客户需查看明细列表中的”新客数“",
  "*已开业~没聊上*",
  "+*仅统计未成交商机中未添加微信的客户*",
];

export const OPERATION_DEFINITIONS: Line[] = [
  "*新增商机*",
  "+时间范围内新建的商机总数(排除作废商机)",
  "*建联数(率)*",
  "+建联数：*新增商机*中*添加微信*的个数",
  ">判定依据：销售跟进时标记‘已加微信’状态",
  "+建联率 = 建联数 ÷ 新增商机 × 100%",
  "+例：90/90% 表示90个已建联商机，建联率90%",
  ...DEAL_DEFINITIONS,
];

export const SALES_DEFINITIONS: Line[] = [
  "*新增商机*",
  "+时间范围内新获得的的商机总数(包含自建、分享获得、交接获得，排除作废商机)",
  "+*自建：*完全自己新增的商机数",
  "+*运营分享：*从运营处分享获得的商机数",
  ...DEAL_DEFINITIONS,
];

interface ExplainedTitleProps {
  label: string;
  /** Of the dialog. */
  title: string;
  lines: Line[];
  /** Stand at the right end. */
  children?: ReactNode;
}

/** A block's title; a press explains its figures. */
export function ExplainedTitle({ label, title, lines, children }: ExplainedTitleProps) {
  return (
    <View style={styles.titleRow}>
      <TipsModal
        labelText={label}
        titleStyle={styles.label}
        title={title}
        tipsNode={<Definitions lines={lines} />}
      />
      {children}
    </View>
  );
}

/**
 * The line itself serves as the React key, so no list may hold the same line twice.
 */
function Definitions({ lines }: { lines: Line[] }) {
  return (
    <View style={styles.lines}>
      {lines.map((line) => (
        <View key={line} style={[styles.row, line.startsWith(">") && styles.indented]}>
          {line.startsWith("+") && <View style={styles.bullet} />}
          <Text style={styles.line}>{line.replace(/^[>+]/, "").split("*").map(emphasizeOdd)}</Text>
        </View>
      ))}
    </View>
  );
}

/**
 * Splitting at the stars puts the text between a pair at the odd positions, also when the line
 * begins with a star. "建联数：*新增商机*中*添加微信*的个数" gives five parts, of which 1 and 3 turn bold. A star
 * without a partner would make the rest of its line bold.
 */
const emphasizeOdd = (part: string, index: number) =>
  index % 2 === 0 ? (
    part
  ) : (
    <Text key={part} style={styles.bold}>
      {part}
    </Text>
  );

const styles = StyleSheet.create({
  titleRow: {
    minHeight: 28,
    marginBottom: theme.space.s,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  label: { paddingLeft: 0, fontWeight: "700", color: theme.color.text },
  lines: { gap: 6 },
  row: { flexDirection: "row", gap: 6 },
  /** Drawn, because not every phone has a font with this small ring. */
  bullet: {
    width: 5,
    height: 5,
    marginTop: 8,
    borderWidth: 1,
    borderRadius: 2.5,
    borderColor: theme.color.textSecondary,
  },
  line: { flex: 1, fontSize: theme.font.body, lineHeight: 20, color: theme.color.textSecondary },
  indented: { paddingLeft: 22 },
  bold: { fontWeight: "bold", color: theme.color.text },
});
