/*
 * Shows a period's performance as a ring with a legend, and below it the counts of new customers.
 * It loads nothing itself: a chosen date tab is reported to the caller, who passes new data in.
 * Ring and legend are built from the same entries, so their order and values agree.
 */
import { useMemo, useState } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { CardTitle } from "@/component/card/CardTitle";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { NO_FIGURE } from "@/core/numbers/figure";
import { EchartsView } from "../chart/EchartsView";
import { type LegendEntry, legendEntries, ringOption } from "../chart/ring";
import { DailyDateTabs } from "../period/DailyDateTabs";
import { getDateOptions, type IDateTabItem } from "../period/dateOptions";
import type { Composition } from "./cardData";

interface RingChartPanelProps {
  /**
   * May be absent or incomplete while it loads: the ring and legend then have no entries, and
   * missing counts show a placeholder.
   */
  data?: Partial<Composition>;
  /** "personal" adds first purchases and add-ons. */
  mode?: "personal";
  /** The caller loads `data` for that period. */
  onChangeDateTab: (item: IDateTabItem) => void;
  style?: StyleProp<ViewStyle>;
}

/** What a period's performance is made of. */
export function RingChartPanel({ data = {}, mode, onChangeDateTab, style }: RingChartPanelProps) {
  // Takes the second of the date options. It is worked out once, on the first render, so the
  // default tab remains the same object when the panel is drawn again.
  const [thisMonth] = useState(() => getDateOptions()[1]);
  const classes = data.performanceClassList;
  // The empty list is made inside the callback. As a dependency, a new [] on each render would
  // defeat the memo, whereas an undefined `classes` compares as equal.
  const entries = useMemo(() => legendEntries(classes ?? []), [classes]);
  return (
    <CardBox style={style}>
      <CardTitle title="业绩组成" />
      <DailyDateTabs
        theme="light"
        defaultTab={thisMonth}
        periodStyle={styles.calendar}
        onChange={onChangeDateTab}
      />
      <View style={styles.composition}>
        <EchartsView option={ringOption(entries)} label="业绩组成图" style={styles.ring} />
        <View role="list" style={styles.legend}>
          {entries.map((entry, at) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two classes can have one name
            <LegendLine key={at} entry={entry} />
          ))}
        </View>
      </View>
      <View style={styles.box}>
        <View style={styles.line}>
          <Text style={styles.label}>新客</Text>
          <View style={styles.counts}>
            <Count label="批发" value={data.wholesaleNewCustomerNum} />
            <Count label="零售" value={data.retailNewCustomerNum} />
          </View>
        </View>
        {mode === "personal" && (
          <>
            <Count label="首购" value={data.firstPurchase} />
            <Count label="加点" value={data.renew} />
          </>
        )}
      </View>
    </CardBox>
  );
}

/**
 * The name and the amount share the free width equally, and the coloured square ties the line to
 * its entry.
 */
const LegendLine = ({ entry }: { entry: LegendEntry }) => (
  <View role="listitem" accessible style={styles.line}>
    <View style={[styles.square, { backgroundColor: entry.color }]} />
    <Text style={styles.name}>{entry.name}</Text>
    <FigureText text={entry.value} style={styles.amount} />
    <Text style={styles.rate}>{entry.rate}</Text>
  </View>
);

/**
 * Only a missing value becomes the placeholder; a count of 0 is shown as 0. The label and count
 * are one accessible element, so a screen reader says them together.
 */
const Count = ({ label, value }: { label: string; value: number | undefined }) => (
  <View accessible style={styles.line}>
    <Text style={styles.label}>{label}</Text>
    <Text style={styles.count}>{value ?? NO_FIGURE}</Text>
  </View>
);

const { color, font, space } = theme;

/**
 * The ring has a fixed size and the legend takes the rest of the row. The rate's minimum width
 * keeps the amounts in line when rates differ in length, for example "5%" and "45%". A minimum
 * width of 0 lets a long class name shrink instead of pushing the figures out.
 */
const styles = StyleSheet.create({
  calendar: { height: 416 },
  composition: { marginVertical: space.s, flexDirection: "row", alignItems: "center" },
  ring: { width: 120, height: 120 },
  legend: { flex: 1, gap: space.s },
  line: { flexDirection: "row", alignItems: "center", justifyContent: "space-between", gap: 6 },
  square: { width: 8, height: 8, borderRadius: 2 },
  name: { flex: 1, minWidth: 0, fontSize: font.caption, color: color.textSecondary },
  amount: {
    flex: 1,
    alignSelf: "center",
    fontSize: font.caption,
    fontWeight: "700",
    color: color.text,
    textAlign: "right",
  },
  rate: { minWidth: 34, fontSize: font.caption, color: color.textHint, textAlign: "right" },
  box: {
    padding: space.m,
    gap: space.s,
    borderRadius: theme.radius.m,
    backgroundColor: color.page,
  },
  counts: { flexDirection: "row", gap: space.xl },
  label: { fontSize: font.subhead, color: color.textSecondary },
  count: { fontSize: font.body, fontWeight: "700", color: color.text },
});
