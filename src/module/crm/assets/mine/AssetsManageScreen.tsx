/*
 * Shows two pages under one header, the user's own assets and the hand-over requests, and switches
 * between them by tab. The page number lives here and drives both the pager and, through the taps,
 * the tabs. The button on the right opens the form for a new hand-over.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { TabPager } from "@/component/tab/TabPager";
import { TabsView } from "@/component/tab/TabsView";
import { EventBus, EventTypes } from "@/core/async/events";
import { colors } from "@/core/look/colors";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { ApprovalListView } from "../approval/ApprovalListView";
import { look } from "../look";
import { MyAssets } from "./MyAssets";

/**
 * The order must match the children of TabPager below, because a tab is tied to its page by index
 * alone: 0 shows MyAssets, 1 the approvals.
 */
const TABS = [
  { key: "my", item: { title: "我的资产" } },
  { key: "approve", item: { title: "审批" } },
];

const startHandOver = () =>
  NavigationService.navigate("AddAssetTransferScreen", {
    // The event bus carries the news, so the header's action needs no reference to the list beside
    // it.
    onSuccess: () => EventBus.emit(EventTypes.ASSET_AUDIT_LIST_REFRESH),
  });

/** The employee's assets, and beside them the requests to hand assets over. */
export function AssetsManageScreen({ navigation, route }: ScreenProps<"AssetsManageScreen">) {
  // Set by a tap on a tab and by the pager's onSelect, so either can change the page.
  const [page, setPage] = useState(0);
  return (
    <View style={look.page}>
      <NavigationHeader
        navigation={navigation}
        navigationTitleItem={
          <TabsView
            items={TABS}
            onTabItemClick={setPage}
            containerStyle={styles.tabs}
            tabContainerStyle={styles.tabBar}
            activeTextStyle={styles.activeTab}
            underlineStyle={styles.underline}
          />
        }
        navigationRightItem="新增交接"
        rightTitleStyle={styles.action}
        onRightClickHandler={startHandOver}
      />
      <TabPager active={page} animated swipeable={false} distanceToChangeTab={0} onSelect={setPage}>
        <MyAssets />
        <ApprovalListView routeParams={route.params} />
      </TabPager>
    </View>
  );
}

const styles = StyleSheet.create({
  tabs: { width: 160 },
  tabBar: { borderBottomWidth: 0 },
  activeTab: { fontWeight: "bold", color: colors.businessActive },
  underline: { width: 28, borderRadius: 2, backgroundColor: colors.businessActive },
  action: { color: colors.businessActive },
});
