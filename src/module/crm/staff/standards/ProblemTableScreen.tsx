/*
 * Shows the full table of staff who miss one standard, with tabs for the day buckets and pickers
 * for department and staff. The route's parameters are checked first and then given to the store,
 * which loads on mounting. Tabs and pickers only call the store, and the observer draws its new
 * rows. The table gets a refresh handler only after a failure, so there it serves as a retry.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useMemo } from "react";
import { StyleSheet, View } from "react-native";
import { SelectDepAndStaffView } from "@/component/filter/SelectDepAndStaffView";
import { NavigationHeader } from "@/component/Header";
import { Table } from "@/component/table/Table";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { RefreshState } from "@/core/list/refreshState";
import type { GivenParams, ScreenProps } from "@/core/navigation/routeTable";
import { asNumber } from "@/core/reading/answer";
import { EStandardType } from "@/session/enums/staffReview";
import { readStaffPreset } from "../answers";
import { cardLook } from "../cardLook";
import { ProblemTabs } from "./buckets";
import { openCell } from "./cellTargets";
import { getProcessedHeaders } from "./ExtraTag";
import { ProblemTableStore } from "./UnreachedStore";
import { fullColumns, problemTypeTitle, statTypes } from "./unreached";

function readParams(params: GivenParams<"ProblemTableScreen">) {
  const standard = asNumber(params.standardType) ?? 0;
  // A type without an entry in `problemTypeTitle` becomes ORDER, so the header finds a title. An
  // unknown day type isn't replaced here but reaches the store as undefined.
  return {
    standardType: standard in problemTypeTitle ? (standard as EStandardType) : EStandardType.ORDER,
    dayType: statTypes.find(({ key }) => key === asNumber(params.dayType))?.key,
    preset: readStaffPreset(params.filterData),
  };
}

export const ProblemTableScreen = observer(
  ({ navigation, route }: ScreenProps<"ProblemTableScreen">) => {
    const { standardType, dayType, preset } = readParams(route.params);
    const store = useOwned(() => new ProblemTableStore(standardType, dayType, preset));
    // `void` drops the promise, because React would take a returned value for the effect's cleanup
    // function.
    useEffect(() => void store.load(), [store]);
    const { rows, tableState } = store;
    // The columns depend on the rows as well as on the type, so new rows rebuild them, while a
    // mere change of the loading state keeps the same array.
    const columns = useMemo(
      () => getProcessedHeaders(fullColumns(store.standardType, rows)),
      [store, rows],
    );

    return (
      <View style={cardLook.page}>
        <NavigationHeader
          navigation={navigation}
          navigationTitleItem={problemTypeTitle[store.standardType]}
        />
        <ProblemTabs
          data={store.buckets}
          activeType={store.dayType}
          onChangeType={(bucket) => store.chooseBucket(bucket)}
        />
        <SelectDepAndStaffView
          defaultData={preset}
          onChangeData={(selection) => store.select(selection)}
        />
        <Table
          resetSort
          headerData={columns}
          dataSource={rows}
          tabViewStyle={styles.table}
          refreshState={tableState}
          onHeaderRefresh={tableState === RefreshState.Failure ? () => store.load() : undefined}
          onPressBodyItem={openCell}
        />
      </View>
    );
  },
);

const styles = StyleSheet.create({
  table: { paddingHorizontal: theme.space.m, backgroundColor: theme.color.surface },
});
