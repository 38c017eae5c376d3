/*
 * A card with the monthly line chart of amount and target; while the trend is still missing, the
 * chart is drawn with empty series.
 */
import { StyleSheet } from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { CardTitle } from "@/component/card/CardTitle";
import { EchartsView } from "../../statistics/chart/EchartsView";
import { type Trend, trendChart } from "./trend";

export const LineChartPanel = (trend: Partial<Trend>) => (
  <CardBox>
    <CardTitle title="业绩趋势" />
    <EchartsView option={trendChart(trend)} label="每月业绩与目标" style={styles.chart} />
  </CardBox>
);

const styles = StyleSheet.create({ chart: { height: 180 } });
