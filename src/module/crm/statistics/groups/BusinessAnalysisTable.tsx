import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useRef, useState } from "react";
import { type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import type { Period } from "@/component/calendar/period";
import { Table } from "@/component/table/Table";
import { useOwned } from "@/component/useOwned";
import { LoadedValue } from "@/core/async/LoadedValue";
import { rowsOrState, useSteadyColumns } from "../load/tableOfLoad";
import { fetchGroups, type GroupRow, groupColumns } from "./groupRows";
import { asGroupTab, type GroupTab, tabItems } from "./groupTabs";
import { onCard, ScreenTabs } from "./ScreenTabs";

interface BusinessAnalysisTableProps {
  /** A new object reloads the table. */
  dateItem: Period;
  /** "home": five rows in a scrolling page. Else all rows, which fill the parent and can be sorted. */
  pageFrom?: string;
  /** The table starts on this tab, and returns to it for every new date. */
  defaultActiveTab?: Partial<GroupTab>;
  onChangeTab?: (tab: GroupTab) => void;
  style?: StyleProp<ViewStyle>;
}

const HOME_ROWS = 5;

/** The opportunities of a period, grouped by one attribute at a time. */
export const BusinessAnalysisTable = observer((props: BusinessAnalysisTableProps) => {
  const { dateItem } = props;
  const isHome = props.pageFrom === "home";
  const defaultTab = asGroupTab(props.defaultActiveTab);
  const groups = useOwned(() => new LoadedValue<GroupRow[]>());
  const [tab, setTab] = useState(defaultTab ?? tabItems[0]);
  const lastTab = useRef(tab);
  const show = useCallback(
    (chosen: GroupTab) => {
      lastTab.current = chosen;
      setTab(chosen);
      void groups.load(fetchGroups(chosen, dateItem), [chosen.key, dateItem]);
    },
    [groups, dateItem],
  );
  useEffect(() => show(defaultTab ?? lastTab.current), [show, defaultTab]);

  const rows = groups.value ?? [];
  const columns = useSteadyColumns(groupColumns(tab, rows, !isHome), dateItem);
  return (
    <View style={[!isHome && styles.filling, props.style]}>
      <ScreenTabs
        tabStyle={isHome && onCard.tabStyle}
        tabItemStyle={onCard.tabItemStyle}
        animated
        tabItems={tabItems}
        currentTab={tab.key}
        onChangeTab={(chosen) => {
          show(chosen);
          props.onChangeTab?.(chosen);
        }}
      />
      <Table
        resetSort
        inline={isHome}
        headerData={columns}
        {...rowsOrState(groups, isHome ? rows.slice(0, HOME_ROWS) : rows, () => show(tab))}
      />
    </View>
  );
});

const styles = StyleSheet.create({ filling: { flex: 1 } });
