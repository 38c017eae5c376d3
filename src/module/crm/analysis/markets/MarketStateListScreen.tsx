/*
 * Shows the market table for a period and a city, both held in the store. On opening, the city
 * options and the table's data are requested side by side. After that each choice follows the same
 * path: the handler writes it to the store and then starts a new fetch, and the observer renders
 * what the store holds. The city is chosen in a drawer that opens through a ref.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useRef } from "react";
import { StyleSheet, View } from "react-native";
import { type DrawerHandle, DrawerView } from "@/component/filter/DrawerView";
import { SelectOptionComponent } from "@/component/filter/SelectOptionComponent";
import type { FilterOption } from "@/component/select/option";
import { Table } from "@/component/table/Table";
import { useOwned } from "@/component/useOwned";
import { LoadedValue } from "@/core/async/LoadedValue";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { CommonStore } from "@/session/commonStore";
import { DICT_SOURCE } from "@/session/dictionaries";
import { fullMarketStateTableHeader } from "../../statistics/columns";
import { MarketStateListStore } from "../../statistics/markets/MarketStateListStore";
import { useMarketTable } from "../../statistics/markets/useMarketTable";
import { asDateItem, type IDateTabItem } from "../../statistics/period/dateOptions";
import { ReportFrame, TableCard } from "../../widgets/ReportFrame";
import { DatesStrip } from "../DatesStrip";

export const MarketStateListScreen = observer(
  ({ navigation, route }: ScreenProps<"MarketStateListScreen">) => {
    // The route's period counts only when the store is created; without a readable one the
    // constructor gets undefined.
    const store = useOwned(() => new MarketStateListStore(asDateItem(route.params.dateItem)));
    const cities = useOwned(() => new LoadedValue<FilterOption[] | undefined>());
    // The table doesn't wait for the city options. If those come back undefined, the store's city
    // item is left as it was.
    useEffect(() => {
      void cities
        .load(CommonStore.loadPopData(DICT_SOURCE.allCity))
        .then((datas) => datas && store.setCityItem({ datas }));
      void store.fetchAllData();
    }, [store, cities]);

    const drawer = useRef<DrawerHandle>(null);
    const chooseDates = ({ key, label, startDate, endDate }: IDateTabItem) => {
      // Stored before the fetch, which takes no arguments and so can learn of the new period only
      // from the store. Just these four fields of the tab are passed on.
      store.setTabItem({ key, label, startDate, endDate });
      void store.fetchAllData();
    };
    const chooseCity = (_: unknown, { codeValue, codeName }: FilterOption) => {
      store.setCityItem({ result: { codeValue, codeName } });
      void store.fetchAllData();
    };

    // `useMarketTable` is a hook although it is called inside the JSX, so it must run on every
    // render: an early return above, or a condition around the table, would break the order of
    // hooks.
    return (
      <ReportFrame navigation={navigation} title="市场动态">
        <DatesStrip dateTab={store.tabItem} onChange={chooseDates} />
        <TableCard>
          <View style={styles.choice}>
            <SelectOptionComponent
              title="城市"
              name={store.cityItem.result?.codeName}
              onPress={() => drawer.current?.show()}
            />
          </View>
          <Table
            resetSort
            hiddenEmpty
            fixedLeftCount={1}
            {...useMarketTable(store, fullMarketStateTableHeader)}
          />
        </TableCard>
        <DrawerView ref={drawer} width={330} item={store.cityItem} onChanged={chooseCity} />
      </ReportFrame>
    );
  },
);

const styles = StyleSheet.create({ choice: { flexDirection: "row", paddingHorizontal: 15 } });
