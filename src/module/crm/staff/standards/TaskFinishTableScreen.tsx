/*
 * Shows the table of completed standards for a period, with date tabs above it and a filter panel
 * that slides in. The route's parameters are read into the store's opening values. From then on
 * each change takes the same path: the store is updated, then `reload` requests the list with what
 * the store now holds. The table gets a refresh handler only after a failure, as a way to retry.
 */
import { observer } from "mobx-react-lite";
import { useRef } from "react";
import { StyleSheet, View } from "react-native";
import { SlideFilter } from "@/component/filter/SlideFilterComponent";
import type { SlideFilterHandle } from "@/component/filter/SlideFilterViewComponent";
import { NavigationHeader } from "@/component/Header";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import { Table } from "@/component/table/Table";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { RefreshState } from "@/core/list/refreshState";
import type { GivenParams, ScreenProps } from "@/core/navigation/routeTable";
import { asNumber, asRecord } from "@/core/reading/answer";
import { DailyDateTabs } from "../../statistics/period/DailyDateTabs";
import { asDateItem } from "../../statistics/period/dateOptions";
import { FilterSign } from "../../widgets/FilterSign";
import { readStaffPreset } from "../answers";
import { openCell } from "./cellTargets";
import { StandardStatListStore } from "./StandardStatListStore";

/**
 * The type has to be a number, because the store looks it up among its options with `===`, where
 * "2" wouldn't equal 2.
 */
const readType = asRecord({ unReachType: asNumber });

/**
 * The parameters are read before the store sees them: the preset's reader takes the department and
 * staff, and `readType` then handles the type.
 */
const readOpening = (params: GivenParams<"TaskFinishTableScreen">) => ({
  dateItem: asDateItem(params.dateItem),
  filterData: readType(readStaffPreset(params.filterData)),
});

export const TaskFinishTableScreen = observer(
  ({ navigation, route }: ScreenProps<"TaskFinishTableScreen">) => {
    const store = useOwned(() => new StandardStatListStore(readOpening(route.params)));
    const [refreshState, reload] = useFlatListRefresh(store);
    // The panel is opened through this handle from the header's button, so the screen keeps no
    // open state of its own. It is null until the panel is mounted, hence the `?.` there.
    const panel = useRef<SlideFilterHandle>(null);
    // The table can't be pulled, so it shows the plain loading state, not that of a pull.
    const isLoading = refreshState === RefreshState.HeaderRefreshing;

    return (
      <View style={styles.page}>
        <NavigationHeader
          navigation={navigation}
          navigationTitleItem="321完成"
          navigationRightItem={<FilterSign />}
          onRightClickHandler={() => panel.current?.show()}
        />
        <View style={styles.content}>
          <DailyDateTabs
            theme="light"
            dateTab={store.dateTabItem}
            onChange={(item) => {
              // Must come before `reload`, since the request takes its dates from the store; the
              // other way round the old period could be loaded under the new tab.
              store.setDateTabItem(item);
              reload();
            }}
          />
          <Table
            resetSort
            headerData={store.columns}
            dataSource={store.rows}
            refreshState={isLoading ? RefreshState.Waiting : refreshState}
            onHeaderRefresh={refreshState === RefreshState.Failure ? reload : undefined}
            onPressBodyItem={openCell}
          />
        </View>
        <SlideFilter
          ref={panel}
          dataSource={store.filterItems}
          onValueChanged={(values, raw) => {
            // The same order as for the dates: the confirmed values have to be in the store before
            // the list is requested.
            store.confirmFilter(values, raw);
            reload();
          }}
        />
      </View>
    );
  },
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.color.surface },
  content: { flex: 1, paddingHorizontal: theme.space.m },
});
