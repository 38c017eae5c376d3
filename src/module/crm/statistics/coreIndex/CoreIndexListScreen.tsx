/*
 * Shows one index table under a period bar and a department filter. The route's parameters are
 * read once for the starting values; afterwards the screen's own state decides. Period and filter
 * are merged into one search object, and that object is all the chosen table receives.
 */
import { useMemo, useState } from "react";
import { StyleSheet, View } from "react-native";
import { SelectDepAndStaffView } from "@/component/filter/SelectDepAndStaffView";
import { NavigationHeader } from "@/component/Header";
import { theme } from "@/component/theme";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asId, asRecord, asText, maybe, oneOf } from "@/core/reading/answer";
import { ECoreIndexType } from "../enums";
import { DailyDateTabs } from "../period/DailyDateTabs";
import { asDateItem, defaultDateOption } from "../period/dateOptions";
import { FollowTable, FormalTable, PotentialTable } from "./listTables";

/**
 * The tables take the same `searchData` prop, so the screen can render whichever one the type
 * selects.
 */
const TABLES = {
  [ECoreIndexType.POTENTIAL]: PotentialTable,
  [ECoreIndexType.FOLLOW]: FollowTable,
  [ECoreIndexType.FORMAL]: FormalTable,
};

const readParams = asRecord({
  dateItem: asDateItem,
  filterData: asRecord({ depId: asId, depName: asText }),
  type: maybe(oneOf(Object.values(ECoreIndexType))),
  pageTitle: asText,
});

/** One core index for the sub-departments and the staff of one department. */
export function CoreIndexListScreen({ navigation, route }: ScreenProps<"CoreIndexListScreen">) {
  // Read in a state initializer, so new parameters for a mounted screen change neither the table
  // nor the filter.
  const [given] = useState(() => readParams(route.params));
  const [dateItem, setDateItem] = useState(() => given.dateItem ?? defaultDateOption());
  const [filter, setFilter] = useState(given.filterData);
  // Memoized so that the table gets a new object only when the filter or the period changes, not
  // on every render.
  const searchData = useMemo(() => ({ ...filter, ...dateItem }), [filter, dateItem]);
  // Without a type there is no table, but the header and both filters still appear.
  const IndexTable = given.type && TABLES[given.type];

  return (
    <View style={styles.screen}>
      <NavigationHeader
        navigation={navigation}
        navigationTitleItem={given.pageTitle || "部门统计"}
      />
      <DailyDateTabs theme="light" dateTab={dateItem} onChange={setDateItem} style={styles.dates} />
      <SelectDepAndStaffView
        hideStaff
        defaultData={given.filterData}
        onChangeData={({ depId }) => setFilter({ depId: asId(depId) ?? "" })}
      />
      {IndexTable && <IndexTable searchData={searchData} />}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: theme.color.surface },
  dates: { paddingHorizontal: theme.space.l },
});
