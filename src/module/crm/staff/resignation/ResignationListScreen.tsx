/*
 * Shows the staff who have left and leads to the lists from which their opportunities and
 * customers are handed over. The picker writes its selection into the store, and a refresh then
 * loads the rows for it; the same refresh runs on pull-down and on REFRESH_RESIGNATION_LIST. A
 * pressed card button goes through handOver, which opens the target list filtered on that leaver.
 */
import { observer } from "mobx-react-lite";
import { View } from "react-native";
import { SelectDepAndStaffView } from "@/component/filter/SelectDepAndStaffView";
import { NavigationHeader } from "@/component/Header";
import { RefreshListView } from "@/component/list/RefreshListView";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import { useAppEvent } from "@/component/useAppEvent";
import { useOwned } from "@/component/useOwned";
import { EventTypes } from "@/core/async/events";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { panelEnum } from "@/session/enums/formalCustomer";
import { cardLook } from "../cardLook";
import { type HandOverRoute, ResignationCardItem } from "./ResignationCardItem";
import { type Leaver, loadLeavers, ResignationListStore } from "./ResignationListStore";

export const ResignationListScreen = observer(
  ({ navigation }: ScreenProps<"ResignationListScreen">) => {
    const store = useOwned(() => new ResignationListStore());
    const [refreshState, refresh, loadMore] = useFlatListRefresh(store);
    useAppEvent(EventTypes.REFRESH_RESIGNATION_LIST, refresh);

    return (
      <View style={cardLook.page}>
        <NavigationHeader navigation={navigation} navigationTitleItem="离职分配" />
        <SelectDepAndStaffView
          defaultData={{}}
          loadStaff={loadLeavers}
          onChangeData={(selection) => {
            // The selection has to be in the store before the refresh, because formData builds the
            // request fields from it.
            store.select(selection);
            refresh();
          }}
        />
        <RefreshListView
          retryButton
          data={store.dataSource}
          keyExtractor={keyOf}
          renderItem={renderRow}
          refreshState={refreshState}
          onHeaderRefresh={refresh}
          onFooterRefresh={loadMore}
        />
      </View>
    );
  },
);

const keyOf = (leaver: Leaver) => String(leaver.staffId);

/**
 * Defined outside the component, so the list gets the same function on every render.
 */
const renderRow = ({ item }: { item: Leaver }) => (
  <ResignationCardItem item={item} onPressBottomEdit={(route) => handOver(route, item)} />
);

/**
 * The two target screens know the same person by different fields: staffId 7 becomes belongStaffId
 * 7 for customers, but followUserId 7 for opportunities, whose filter also carries the tab.
 */
function handOver(route: HandOverRoute, { staffId, staffName }: Leaver): void {
  const tabState = panelEnum.all;
  const filterData =
    route === "FormalListScreen"
      ? { belongStaffId: staffId, name: staffName }
      : { tabState, followUserId: staffId, followUserName: staffName };
  NavigationService.navigate(route, { pageFrom: "ResignationListScreen", tabState, filterData });
}
