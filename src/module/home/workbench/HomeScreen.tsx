/*
 * Puts the workbench's header and pages together and decides when their data load. The store is
 * owned by the screen and passed to the header and the first page, while the chosen tab is local
 * state that header and pager both set and both follow. Entries load on mount and on the refresh
 * event; the counts load when the first tab is shown in a focused screen, and on each return to
 * the app while the screen has the focus.
 */
import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useMemo, useState } from "react";
import { Image, StyleSheet, View } from "react-native";
import { TabPager } from "@/component/tab/TabPager";
import { theme } from "@/component/theme";
import { useAppEvent } from "@/component/useAppEvent";
import { useOwned } from "@/component/useOwned";
import { EventTypes } from "@/core/async/events";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { DailyView } from "@/module/crm/statistics/dashboard/DailyView";
import background from "@/resource/home/background.jpg";
import { CommonStore } from "@/session/commonStore";
import { onReturnToApp } from "@/session/returnToApp";
import { GeolocationSvc } from "./GeolocationSvc";
import { HomeHeader } from "./HomeHeader";
import { HomePageStore } from "./HomePageStore";
import { HomePageManageView } from "./manager/HomePageManageView";
import { HomePage } from "./page/HomePage";
import { HomePerformanceView } from "./personal/HomePerformanceView";
import { useExitOnSecondBack } from "./useExitOnSecondBack";

/** The workbench's first screen, the route "HomePageScreen". */
export const HomeScreen = observer(({ navigation }: ScreenProps<"HomePageScreen">) => {
  const store = useOwned(() => new HomePageStore());
  // Kept as chosen even if the role loses that tab: with 2 chosen and only one tab left, index 0
  // is shown, and the third tab returns once the role has it again.
  const [chosen, setChosen] = useState(0);
  // The user's role, and the tabs with it, can change while the home is open.
  const tabIndex = chosen < store.headerTabItems.length ? chosen : 0;
  const isFirstTab = tabIndex === 0;

  useEffect(() => {
    store.refresh();
    // This screen shows neither the results of these nor their failures.
    Promise.allSettled([
      GeolocationSvc.getPositions(),
      CommonStore.loadStaffData(),
      CommonStore.fetchAIPermission(),
    ]);
  }, [store]);
  // `refresh` is an arrow function held in a field, so it can be handed over without losing its
  // store.
  useAppEvent(EventTypes.REFRESH_HOME_DATA, store.refresh);
  useFocusEffect(
    useCallback(() => {
      // The callback changes with `isFirstTab`, so coming back to the first tab runs this again
      // without a change of focus. The function returned below ends the listening when the focus
      // is lost.
      if (isFirstTab) store.loadCounts();
      return onReturnToApp(() => store.loadCounts());
    }, [store, isFirstTab]),
  );
  useExitOnSecondBack();

  // Read here, during the render, so that the observer follows them and the memoized pages are
  // rebuilt when the role changes. The pages must stand in the order of the header's tabs, since
  // one index selects both.
  const { isLeader, visibleDailyEntry } = store;
  // Memoized, so that a change of tab doesn't re-render them.
  const pages = useMemo(
    () => [
      <HomePage key="home" store={store} />,
      isLeader ? <HomePageManageView key="manager" /> : <HomePerformanceView key="performance" />,
      visibleDailyEntry && <DailyView key="daily" />,
    ],
    [store, isLeader, visibleDailyEntry],
  );

  return (
    <View style={styles.screen}>
      <Image aria-hidden source={background} resizeMode="stretch" style={styles.background} />
      <HomeHeader
        navigation={navigation}
        store={store}
        tabIndex={tabIndex}
        onChangeTab={setChosen}
      />
      <TabPager active={tabIndex} animated swipeable={false} onSelect={setChosen}>
        {pages}
      </TabPager>
    </View>
  );
});

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: theme.color.page },
  background: { position: "absolute", top: 0, width: "100%", height: 380 },
});
