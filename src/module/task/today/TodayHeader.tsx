/*
 * Shows the filters above today's tasks and passes each choice to the view, together with the
 * `refresh` it was given. The store's mode picks between legacy tabs and a category bar. Both
 * parts read the selection from the store and pass it through `arrears.selectedKey`, so the
 * arrears entry can be marked like a category.
 */
import { observer } from "mobx-react-lite";
import { StyleSheet, View } from "react-native";
import { useInsets } from "@/component/insets";
import { Tabs } from "@/component/tab/Tabs";
import { IS_DEMO } from "@/core/settings/config";
import { CategoryBar } from "../categories/CategoryBar";
import { RenkaTaskCategories } from "../categories/RenkaTaskCategories";
import { renkaKey } from "../categories/renkaCategories";
import type { TodayView } from "./TodayView";
import { legacyTypeTabs, TRACKS, taskCategoryKey, todayOptions } from "./todayCategories";

interface TodayHeaderProps {
  view: TodayView;
  refresh: () => Promise<boolean>;
  /**
   * Has an effect only outside the legacy mode, where the category bars reserve room for the
   * switch.
   */
  viewSwitchVisible: boolean;
}

/** The filters of the list, which differ by mode and profile. */
export const TodayHeader = (props: TodayHeaderProps) => (
  <View style={{ paddingTop: useInsets().top + 12, paddingBottom: 4 }}>
    {props.view.store.mode === "LEGACY_QNDA" ? (
      <LegacyTabs {...props} />
    ) : (
      <Categories {...props} />
    )}
  </View>
);

/**
 * Must be an observer, since the track, type and counts it reads change in the store while
 * `TodayHeader` itself doesn't observe them. The demo has no track tabs, and its store sends no
 * track either.
 */
const LegacyTabs = observer(({ view, refresh }: TodayHeaderProps) => (
  <>
    {!IS_DEMO && (
      <Tabs
        spread
        showBottomLine
        tabItems={TRACKS}
        currentTab={view.store.currentTrack}
        onPressTab={({ key }) => view.selectTrack(key, refresh)}
      />
    )}
    <Tabs
      pill
      style={styles.types}
      tabItems={legacyTypeTabs(view.store, view.arrears.option)}
      currentTab={view.arrears.selectedKey(view.store.currentType)}
      onPressTab={({ key }) => view.selectLegacyType(key, refresh)}
    />
  </>
));

/**
 * The bar depends on the profile: with `view.renka` the arrears option is a prop of its own,
 * otherwise it is appended to the store's options. The empty array there matters, because
 * concatenating undefined would add an undefined option.
 */
const Categories = observer(({ view, refresh, viewSwitchVisible }: TodayHeaderProps) => {
  const { store, arrears } = view;
  return view.renka ? (
    <RenkaTaskCategories
      selected={arrears.selectedKey(renkaKey(store.currentType, store.currentSubType))}
      arrears={arrears.option}
      total={store.totalCount}
      counts={store.renkaCategoryCounts}
      reserveViewSwitch={viewSwitchVisible}
      onSelect={(key) => view.selectCategory(key, refresh)}
    />
  ) : (
    <CategoryBar
      options={todayOptions(store).concat(arrears.option ?? [])}
      selectedKey={arrears.selectedKey(taskCategoryKey(store))}
      reserveViewSwitch={viewSwitchVisible}
      onSelect={({ key }) => view.selectCategory(key, refresh)}
    />
  );
});

const styles = StyleSheet.create({
  types: { paddingVertical: 6 },
});
