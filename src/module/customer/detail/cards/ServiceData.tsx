/*
 * Shows the service figures of a contact, either in a card of their own or in a panel with its
 * heading outside. Both leave the choice between figures and a message to Figures and differ in
 * the layout they pass to it.
 */
import type { ComponentType } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { gradient } from "@/core/platform/gradient";
import { LabelCard } from "@/module/tags/LabelCard";
import type { ServiceData } from "@/session/api/bff/friends";
import { type Metric, serviceMetrics } from "./figures";
import { MetricBand, MetricCells } from "./MetricViews";

/**
 * Both the visible heading and the panel's accessible name.
 */
const TITLE = "服务数据";

type Props = { data: ServiceData | undefined };

/** For a contact that isn't bound. */
export const ServiceDataCard = ({ data }: Props) => (
  <LabelCard title={TITLE} style={styles.card}>
    <Figures data={data} As={MetricCells} />
  </LabelCard>
);

/** For a contact that is bound. */
export const ServiceDataPanel = ({ data }: Props) => (
  <View role="group" aria-label={TITLE}>
    <Text role="heading" style={styles.label}>
      {TITLE}
    </Text>
    <View style={styles.panel}>
      <Figures data={data} As={MetricBand} />
    </View>
  </View>
);

/**
 * Missing data gives the message. Data that lacks single values still gets its layout, with a dash
 * in place of each.
 */
const Figures = ({ data, As }: Props & { As: ComponentType<{ metrics: Metric[] }> }) =>
  data ? <As metrics={serviceMetrics(data)} /> : <Text style={styles.none}>数据暂不可用</Text>;

const { color, font, space } = theme;

/**
 * The panel's white has an alpha of B8, about 72%, so what lies behind shines through.
 */
const styles = StyleSheet.create({
  card: gradient(["#F1F6FF", "#FFFFFF"], "to bottom"),
  label: {
    margin: space.xs,
    marginBottom: space.s,
    fontSize: font.subhead,
    color: color.textSecondary,
  },
  panel: { borderRadius: 16, backgroundColor: "#FFFFFFB8" },
  none: {
    paddingVertical: 24,
    textAlign: "center",
    fontSize: font.body,
    color: color.textSecondary,
  },
});
