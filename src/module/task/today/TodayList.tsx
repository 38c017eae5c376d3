/*
 * Shows the tasks of a `TodayView` as a list with notices above it, and explains an empty one.
 * `TodayList` observes the store, passes its records to `RefreshListView` and leaves loading to
 * the two functions it is given. A record reaches its card through `TaskRow`, which compares
 * contents, and `TaskCard`, which observes the store itself. Store state can therefore redraw a
 * card whose record hasn't changed, while an equal record from a reload redraws nothing.
 */
import { observer } from "mobx-react-lite";
import { memo, useCallback } from "react";
import { StyleSheet } from "react-native";
import { useTabBarRoom } from "@/component/insets";
import { EmptyView } from "@/component/list/EmptyView";
import { RefreshListView, type RefreshState } from "@/component/list/RefreshListView";
import { useDrawDistance } from "@/component/list/useDrawDistance";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { isSameJson } from "@/core/reading/json";
import { type AiTask, isRuleTask } from "../aiTask";
import { AiTaskCard } from "../card/AiTaskCard";
import { AiTaskPurchaseOrderReviewSummary } from "../card/AiTaskPurchaseOrderReviewSummary";
import { PURCHASE_ORDER_TYPE } from "../categories/categories";
import { renkaKey } from "../categories/renkaCategories";
import { AiTaskSnapshotStateView } from "./AiTaskSnapshotStateView";
import { taskKey } from "./listAnswers";
import type { TodayView } from "./TodayView";
import { taskCategoryKey } from "./todayCategories";

interface TodayListProps {
  view: TodayView;
  refreshState: RefreshState;
  refresh: () => Promise<boolean>;
  loadMore: () => Promise<boolean>;
}

export const TodayList = observer(({ view, refreshState, refresh, loadMore }: TodayListProps) => {
  const { store } = view;
  const { mode, dataSource: tasks, currentType, currentSubType, currentTrack } = store;
  const drawDistance = useDrawDistance(tasks.length > 0, DRAW_AHEAD);
  const paddingBottom = useTabBarRoom();

  // Rows get the view instead of values read from the store, so this function changes only with
  // the view and a reload leaves it alone.
  const renderItem = useCallback(
    ({ item }: { item: AiTask }) => <TaskRow view={view} task={item} />,
    [view],
  );
  // A task without a key falls back on its position: the fourth row becomes `_3`. Such a key
  // belongs to the place and passes to another task when rows shift.
  const keyOf = useCallback(
    (task: AiTask, index: number) => taskKey(task, mode) ?? `_${index}`,
    [mode],
  );
  // With nothing but a failure, the list shows its own error. Otherwise `NoTasks` says why it is
  // empty, or that it's loading.
  const hasNothingButFailure = !store.currentSnapshot && store.paging.failed === "first";
  // A category begins with its answer: until then the list shows the one before or none.
  const listName = [currentTrack, currentType, currentSubType, !store.currentSnapshot].join();
  // `join` turns an undefined part into nothing: a track `A`, type `all`, no subtype and no
  // snapshot give `A,all,,true`, and the same choice with its snapshot gives `A,all,,false`.
  return (
    <RefreshListView
      liveList={listName}
      data={tasks}
      renderItem={renderItem}
      keyExtractor={keyOf}
      drawDistance={drawDistance}
      getItemType={kindOf}
      refreshState={refreshState}
      onHeaderRefresh={refresh}
      onFooterRefresh={loadMore}
      contentContainerStyle={[{ paddingBottom }, tasks.length > 0 ? styles.content : styles.empty]}
      ListHeaderComponent={<Notices view={view} />}
      emptyInEveryState={mode !== "LEGACY_QNDA" && !hasNothingButFailure}
      ListEmptyComponent={<NoTasks view={view} />}
    />
  );
});

const DRAW_AHEAD = 500;

/** Cards are recycled only for tasks of the same kind. */
const kindOf = (task: AiTask) =>
  isRuleTask(task) ? "rule" : task.taskType === PURCHASE_ORDER_TYPE ? "order" : "plain";

interface TaskRowProps {
  view: TodayView;
  task: AiTask;
}

/**
 * `isTaskCompleting` is read here, inside the observer, because the memo around it compares only
 * the view and the record.
 */
const TaskCard = observer(({ view, task }: TaskRowProps) => (
  <AiTaskCard
    task={task}
    renka={view.renka}
    mode={view.store.mode}
    isCompleting={view.store.isTaskCompleting(task)}
    onComplete={view.completeTask}
    onCompletionItemAction={
      view.canConfirmProgress(task)
        ? (itemRef, action) => view.confirmProgress(task, itemRef, action)
        : undefined
    }
  />
));

/** Every reload brings new records, most of them just as they were. */
const TaskRow = memo(
  TaskCard,
  (one, other) => one.view === other.view && isSameJson(one.task, other.task),
);

/** Shown above the rule tasks, which are listed even while the ordinary ones are missing. */
const MODEL_NOTES: Record<string, string> = {
  SYSTEM_ERROR: "普通AI任务暂不可用，请稍后刷新",
  COMPUTING: "普通AI任务正在生成",
};

const Notices = observer(({ view: { store } }: { view: TodayView }) => {
  // A state with no entry in `MODEL_NOTES` gives undefined, so no note is drawn.
  const note = store.modelState && MODEL_NOTES[store.modelState];
  return (
    <>
      {note && <Text style={styles.note}>{note}</Text>}
      {store.currentType === PURCHASE_ORDER_TYPE && (
        <AiTaskPurchaseOrderReviewSummary tasks={store.dataSource} />
      )}
    </>
  );
});

const NoTasks = observer(({ view: { store, renka } }: { view: TodayView }) => {
  // Legacy is asked first: the checks below depend on a snapshot, and a list without one would
  // stay at the loading words.
  if (store.mode === "LEGACY_QNDA") return <EmptyView desc="暂无任务" />;
  if (!store.currentSnapshot) return <EmptyView emptyViewType="LOADING" desc="正在加载今日任务" />;
  const key = renka ? renkaKey(store.currentType, store.currentSubType) : taskCategoryKey(store);
  return <AiTaskSnapshotStateView snapshot={store.currentSnapshot} presentationKey={key} />;
});

/**
 * `flexGrow` stretches the empty content to the height of the list; without it there would be no
 * spare room to centre the words in.
 */
const styles = StyleSheet.create({
  content: { paddingTop: theme.space.xs },
  empty: { flexGrow: 1, justifyContent: "center" },
  note: {
    marginHorizontal: theme.space.l,
    marginBottom: theme.space.s,
    fontSize: theme.font.subhead,
    color: theme.color.textSecondary,
  },
});
