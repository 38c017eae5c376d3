/*
 * Shows the user's two amounts beside a ring with their growth. The card owns its store and asks
 * it to load on mounting and for each new range. Being an observer, it draws again when the
 * answers arrive.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import type { Period } from "@/component/calendar/period";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { ownStaffId } from "@/session/ownStaffId";
import { CircularProgress } from "./CircularProgress";
import { ContainerBox } from "./ContainerBox";
import { PerformanceCardStore } from "./PerformanceCardStore";
import { CounterView } from "./StatView";

export const PerformanceCard = observer(({ dateRange }: { dateRange: Period }) => {
  const store = useOwned(() => new PerformanceCardStore(ownStaffId()));
  // No cleanup is needed between ranges: the store itself drops the answers of an overtaken load.
  useEffect(() => void store.load(dateRange), [store, dateRange]);
  return (
    <ContainerBox title="业绩目标">
      <View style={styles.halves}>
        <View style={styles.amounts}>
          <CounterView title="发生业绩" value={store.proPerformance} />
          <CounterView title="回款业绩" value={store.performance} />
        </View>
        <View style={styles.ring}>
          <CircularProgress progress={store.growth} />
        </View>
      </View>
    </ContainerBox>
  );
});

/**
 * Both halves take equal room, so long amounts don't move the ring.
 */
const styles = StyleSheet.create({
  halves: { flexDirection: "row", alignItems: "center" },
  amounts: { flex: 1, gap: theme.space.m },
  ring: { flex: 1, alignItems: "center" },
});
