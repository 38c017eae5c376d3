/*
 * Shows the progress of tasks as a grid of cards and, below it, a table of staff for the active
 * card. The store holds the data and the choices, is loaded whenever the screen gains focus, and
 * gets each change of card, day or filter from here. Its isClueAnalysis decides between the filter
 * panel and the day chooser. The screen itself keeps only the handle of the panel and whether the
 * table should drop its sort order.
 */
import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useCallback, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { DateChooseView } from "@/component/calendar/DateChooseView";
import { CardBox } from "@/component/card/CardBox";
import { SlideFilter } from "@/component/filter/SlideFilterComponent";
import type { SlideFilterHandle } from "@/component/filter/SlideFilterViewComponent";
import { NavigationHeader } from "@/component/Header";
import { ScrollView } from "@/component/ScrollView";
import { Table } from "@/component/table/Table";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asNumber } from "@/core/reading/answer";
import { FilterSign } from "../../widgets/FilterSign";
import { cardLook } from "../cardLook";
import { ProgressCards } from "./ProgressCards";
import type { ProgressRow } from "./progressTable";
import { TaskProgressStore } from "./TaskProgressStore";

/**
 * observer renders the screen again when store fields it has read change, so the handlers can
 * start a load and ignore its promise.
 */
export const TaskProgressScreen = observer(
  ({ navigation, route }: ScreenProps<"TaskProgressScreen">) => {
    const store = useOwned(() => new TaskProgressStore(asNumber(route.params.taskRuleId)));
    const panel = useRef<SlideFilterHandle>(null);
    // Returning to the screen keeps the sort order the user chose; another card resets it.
    const [resetSort, setResetSort] = useState(true);
    // useCallback keeps the effect's identity between renders; with a new function each time,
    // useFocusEffect would run it after every render and fetch again and again.
    useFocusEffect(
      useCallback(() => {
        // After a card press resetSort stays true until the screen next gains focus.
        setResetSort(false);
        void store.fetchTaskData();
      }, [store]),
    );

    // The edit cell urges the row's task and does nothing on a row without a taskId. Any other
    // pressable cell opens the list of tasks behind it, which the store works out from the row and
    // the column key.
    const pressCell = (row: ProgressRow, key: string) => {
      if (key !== "edit") {
        NavigationService.navigate("TaskProgressListScreen", store.taskListOf(row, key));
      } else if (row.taskId !== undefined) void store.taskUrge(row.taskId);
    };

    // The filter sign and the panel hang on the same isClueAnalysis, so a visible sign has a panel
    // to open. Without the panel the ref is null, and the optional call makes a press on that side
    // of the header do nothing.
    return (
      <View style={cardLook.page}>
        <NavigationHeader
          navigation={navigation}
          navigationTitleItem="任务进度"
          navigationRightItem={store.isClueAnalysis && <FilterSign />}
          onRightClickHandler={() => panel.current?.show()}
        />
        {store.isClueAnalysis ? (
          <SlideFilter
            ref={panel}
            tabState={store.activeRule}
            dataSource={store.filterItems}
            defaultCatchFilterData={store.defaultCatchFilterData}
            onValueChanged={store.confirmFilter}
          />
        ) : (
          <View style={styles.days}>
            <DateChooseView
              hideModeOptions
              dateParam={store.period}
              dateDidChanged={store.chooseDay}
            />
          </View>
        )}
        <ScrollView>
          <CardBox style={styles.box}>
            <ProgressCards
              cards={store.depTaskStatList}
              active={store.activeRule}
              onPress={(rule) => {
                setResetSort(true);
                void store.chooseCard(rule);
              }}
            />
            <Table
              inline
              resetSort={resetSort}
              headerData={store.tableHeaderData}
              dataSource={store.depStaffTaskList}
              emptyDesc="本日无任务"
              refreshState={store.tableState}
              onFooterRefresh={store.fetchTaskData}
              onPressBodyItem={pressCell}
            />
          </CardBox>
        </ScrollView>
      </View>
    );
  },
);

const styles = StyleSheet.create({
  days: { backgroundColor: theme.color.surface },
  box: { margin: theme.space.m, paddingHorizontal: theme.space.m },
});
