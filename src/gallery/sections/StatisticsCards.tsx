/*
 * Puts the statistics cards and the two date bars on one page with fixed figures. The date bars
 * only report the range they produce in a toast. The ring chart is the one card whose data changes
 * here: its own tabs switch `data` between two prepared sets. The performance boards receive
 * loader functions instead of data, and both get the same answer.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { toast } from "@/core/look/toast";
import { BusinessStatCard } from "@/module/crm/statistics/cards/BusinessStatCard";
import { PerformanceBoard } from "@/module/crm/statistics/cards/PerformanceBoard";
import { RingChartPanel } from "@/module/crm/statistics/cards/RingChartPanel";
import { DailyDateTabs } from "@/module/crm/statistics/period/DailyDateTabs";
import { DateTabs } from "@/module/crm/statistics/period/DateTabs";
import { Example } from "../Example";
import { later } from "../pickingSources";

/**
 * Turns a record of amounts into the list form, in the order in which the names are written. The
 * customer and purchase counts are the same for any input, so switching periods changes only the
 * amounts.
 */
const composition = (amounts: Record<string, number>) => ({
  performanceClassList: Object.entries(amounts).map(([performanceClassName, performance]) => ({
    performanceClassName,
    performance,
  })),
  wholesaleNewCustomerNum: 6,
  retailNewCustomerNum: 2,
  firstPurchase: 8,
  renew: 3,
});

/**
 * Includes a negative amount, so the chart has to cope with a refund: the three add up to 39500.
 */
const THIS_MONTH = composition({ 软件: 30000, 硬件: 10000, 退款: -500 });
const OTHER_PERIODS = composition({ 软件: 4200 });

/**
 * The numbers agree with each other: the states get 6, 4, 2 and 0, together 12, and with the 9 not
 * contacted that makes 21. The last state covers a count of zero.
 */
const OVERVIEW = {
  potentialNum: 21,
  states: ["初步接触", "有意向", "已演示", "已报价"].map((stateName, n) => ({
    stateId: n + 1,
    stateName,
    potentialNum: 6 - 2 * n,
  })),
  noContactNum: 9,
};

/**
 * The two rates differ in form on purpose of coverage: 42800 of 50000 is given as the number
 * 0.856, 39500 of 50000 as the text "79%". Keep both when changing the amounts.
 */
const board = () =>
  later({
    code: 0,
    data: {
      staffName: "林晓",
      depRank: 2,
      depName: "东门女装组",
      enterDate: "2023-04-10",
      monthTarget: 50000,
      proPerf: 42800,
      proPerfCompleteRate: 0.856,
      payPerf: 39500,
      payPerfCompleteRate: "79%",
      competePerf: 12000,
    },
  });
/**
 * Created once at module level, so the boards get the same object on every render and an effect
 * that depends on it wouldn't run again.
 */
const BOARD = { ofStaff: board, ofHome: board };

const tell = (start: string, end: string) => toast.show(`${start} 至 ${end}`);

export function StatisticsCards() {
  // Starts with the current month. Any tab label other than "本月" selects the second set, so the
  // comparison depends on the exact text of that label.
  const [data, setData] = useState(THIS_MONTH);
  return (
    <>
      <Example title="时间范围">
        <DailyDateTabs
          style={styles.dark}
          onChange={(item) => tell(item.startDate, item.endDate)}
        />
        <DateTabs
          style={styles.light}
          onChange={(range) => tell(range.receivePaymentTimeBegin, range.receivePaymentTimeEnd)}
          onPressCustom={() => toast.show("由页面打开日历")}
        />
      </Example>
      <View style={styles.cards}>
        <RingChartPanel
          mode="personal"
          data={data}
          onChangeDateTab={({ label }) => setData(label === "本月" ? THIS_MONTH : OTHER_PERIODS)}
        />
        <BusinessStatCard data={OVERVIEW} />
        <PerformanceBoard needs={BOARD} />
        <PerformanceBoard needs={BOARD} mode="personal" staffId={1} />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  dark: { paddingHorizontal: 12, backgroundColor: colors.taskActive },
  light: { margin: 12 },
  cards: { padding: 12, paddingTop: 0, gap: 12 },
});
