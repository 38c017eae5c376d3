/*
 * Shows today's tasks, or the arrears in their place while `arrears.shown` is set. One `TodayView`
 * holds the state for the header and the list, and the refresh hook works on its store. The header
 * gets the same `refresh` as the list.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect } from "react";
import { StatusBar } from "react-native";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import { useFocusWork } from "@/component/useFocusWork";
import { useOwned } from "@/component/useOwned";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackUse } from "@/core/usage/usageTracker";
import { LazyArrearsView } from "../arrears/LazyArrearsView";
import { useActivitySaved } from "../card/visit/cardSheets";
import { TodayHeader } from "./TodayHeader";
import { TodayList } from "./TodayList";
import { TodayView, type TodayViewOptions } from "./TodayView";

interface AITaskScreenProps extends TodayViewOptions {
  /**
   * Kept out of the view's options, so it can change without a new view.
   */
  viewSwitchVisible: boolean;
}

/** Today's AI tasks by category. Its host makes a new one when any of the view's options changes. */
export const AITaskScreen = observer(({ viewSwitchVisible, ...options }: AITaskScreenProps) => {
  const view = useOwned(() => new TodayView(options));
  // With `autoLoad` off, loading is left to `view.focus`, which is handed `reloadInPlace`.
  const [refreshState, refresh, loadMore, reloadInPlace] = useFlatListRefresh(view.store, {
    autoLoad: false,
  });
  const { arrears } = view;
  // What `follow` returns becomes the effect's cleanup.
  useEffect(() => arrears.follow(), [arrears]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs again when arrears open or close
  useFocusWork(useCallback(() => view.focus(reloadInPlace), [view, reloadInPlace, arrears.isOpen]));
  useActivitySaved(view.afterVisitSaved);
  // Counts once for each mount, so a remount for a new contract counts again.
  useEffect(() => void trackUse(UsageFeature.TASK_LIST), []);

  return (
    <>
      <StatusBar translucent barStyle="dark-content" backgroundColor="transparent" />
      <TodayHeader view={view} refresh={refresh} viewSwitchVisible={viewSwitchVisible} />
      {arrears.shown ? (
        <LazyArrearsView store={arrears.shown} />
      ) : (
        <TodayList view={view} refreshState={refreshState} refresh={refresh} loadMore={loadMore} />
      )}
    </>
  );
});
