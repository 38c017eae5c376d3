/*
 * Shows the core index card: a tab bar and, beneath it, the panel of the chosen tab. The tab key
 * is the card's only state; it picks the panel component, which gets the period from the parent
 * and loads its own data.
 */
import { useState } from "react";
import { StyleSheet } from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { TallPage } from "@/component/TallPage";
import { TabsView } from "@/component/tab/TabsView";
import { colors } from "@/core/look/colors";
import { ECoreIndexTabKeys } from "../enums";
import { coreIndexTabItems } from "../options";
import type { IDateTabItem } from "../period/dateOptions";
import { FollowView } from "./FollowView";
import { FormalView } from "./FormalView";
import { PerformanceView } from "./PerformanceView";
import { PotentialView } from "./PotentialView";

/**
 * Each panel takes just `dateItem`. A new tab needs an entry here under its key, or there would be
 * no component to render.
 */
const PANELS = {
  [ECoreIndexTabKeys.POTENTIAL]: PotentialView,
  [ECoreIndexTabKeys.FOLLOW]: FollowView,
  [ECoreIndexTabKeys.FINISH]: FormalView,
  [ECoreIndexTabKeys.PERFORMANCE]: PerformanceView,
};

/** The card 321指标. Only the chosen tab's panel is rendered, so the tab bar has no pages. */
export function CoreIndexView({ dateItem }: { dateItem: IDateTabItem }) {
  const [tabKey, setTabKey] = useState(ECoreIndexTabKeys.POTENTIAL);
  // Another tab means another component type, so React unmounts the old panel together with its
  // state, and coming back starts it afresh.
  const Panel = PANELS[tabKey];
  // The tab bar gets a copy of the items, so it can't reorder the shared list. The key on
  // `TallPage` gives each tab a new page instead of one that carries over the previous tab's
  // state.
  return (
    <CardBox style={styles.card}>
      <TabsView
        items={[...coreIndexTabItems]}
        onTabItemClick={(_index, { key }) => setTabKey(key)}
        tabItemStyle={styles.item}
        tabItemTextStyle={styles.title}
        activeTextStyle={styles.activeTitle}
        underlineStyle={styles.underline}
      />
      <TallPage key={tabKey} leastHeight={400}>
        <Panel dateItem={dateItem} />
      </TallPage>
    </CardBox>
  );
}

const styles = StyleSheet.create({
  card: { flex: 1, paddingTop: 0 },
  item: { flex: 1 },
  title: { fontSize: 14, color: colors.fontLabel },
  activeTitle: { fontSize: 16, fontWeight: "bold", color: colors.fontBase },
  underline: { width: 16, height: 3, borderRadius: 2, backgroundColor: colors.businessActive },
});
