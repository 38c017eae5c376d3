import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useCallback, useEffect } from "react";
import { Pressable, StatusBar, StyleSheet, View } from "react-native";
import { useInsets } from "@/component/insets";
import { Text } from "@/component/Text";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import type { TaskIdentity } from "@/session/identity";
import { LazyArrearsView } from "../arrears/LazyArrearsView";
import { look, WARNING } from "../card/look";
import { useActivitySaved } from "../card/visit/cardSheets";
import { FollowupSheet } from "./followup/FollowupSheet";
import { PlanHeader } from "./PlanHeader";
import { PlanList } from "./PlanList";
import { PlanScreenStore } from "./PlanScreenStore";
import { canConfirmContact, planControls } from "./planControls";
import type { TaskPlanContext } from "./protocol/planContext";
import type { TaskPlanStore } from "./TaskPlanStore";

export interface TaskPlanScreenProps {
  context: TaskPlanContext;
  identity: TaskIdentity;
  /** Whether the context still belongs to this login and this day. */
  isContextFresh?: () => boolean;
  /** False while the other view is shown: this one then loads nothing. */
  isActive?: boolean;
}

/** The row in which the tab's switch button sits. */
const SWITCH_ROW = 35;

const always = () => true;

/** The task plan. The tab makes a new one for another login, another actor and another day. */
export function TaskPlanScreen(props: TaskPlanScreenProps) {
  const { context, isContextFresh = always, isActive = true } = props;
  const screen = useOwned(() => new PlanScreenStore(props.identity, context));
  useEffect(() => screen.store.takeContext(context), [screen, context]);
  useEffect(() => {
    if (!isActive) screen.showSheet(undefined);
  }, [screen, isActive]);
  useEffect(() => screen.arrears.follow(isActive), [screen, isActive]);
  useActivitySaved(screen.afterVisitSaved, isActive);
  useFocusEffect(
    useCallback(
      () => (isActive && isContextFresh() ? screen.focus(isContextFresh) : undefined),
      [screen, isActive, isContextFresh],
    ),
  );

  return (
    <GradientContainer style={{ paddingTop: useInsets().top + SWITCH_ROW }}>
      <StatusBar translucent barStyle="dark-content" backgroundColor="transparent" />
      {/* Hidden rows have no height, so a hidden list would render them all. */}
      {isActive && <Body screen={screen} />}
      {isActive && <UpdateNote store={screen.store} />}
      {isActive && <OpenSheet screen={screen} />}
    </GradientContainer>
  );
}

/**
 * How a reload of the rows on show is going. It stands beside the switch button, where it pushes
 * nothing down and is also seen when the list is scrolled.
 */
const UpdateNote = observer(({ store }: { store: TaskPlanStore }) => {
  const top = useInsets().top + SWITCH_ROW - theme.touch;
  if (!store.data?.items.length) return null;
  if (store.loading) {
    return (
      <View style={[styles.note, { top }]}>
        <Text style={look.note}>正在更新任务…</Text>
      </View>
    );
  }
  if (!store.error) return null;
  return (
    <Pressable role="button" style={[styles.note, { top }]} onPress={() => store.refresh()}>
      <Text style={[look.note, styles.failure]}>更新失败，显示上次结果 · 点击重试</Text>
    </Pressable>
  );
});

/** The header scrolls with the plan's list, and stays in place above the arrears. */
const Body = observer(({ screen }: { screen: PlanScreenStore }) => {
  const { shown } = screen.arrears;
  if (!shown) return <PlanList screen={screen} />;
  return (
    <>
      <PlanHeader screen={screen} />
      <LazyArrearsView store={shown} />
    </>
  );
});

const OpenSheet = observer(({ screen }: { screen: PlanScreenStore }) => {
  const { store, sheet } = screen;
  if (!sheet) return null;
  const { mode } = sheet;
  const item = store.itemOf(sheet.item.planTaskRef) ?? sheet.item;
  const offersReminder = mode === "followup" && planControls(item).changeReminder;
  return (
    <FollowupSheet
      item={item}
      actorScope={store.actorScope}
      reminderOnly={mode === "reminder"}
      trackingAvailable={!store.isRenka}
      canConfirmContact={canConfirmContact(item)}
      busy={store.isBusy(item.planTaskRef)}
      feedback={store.feedback}
      serverTime={store.data?.asOf}
      pendingOperation={store.pendingFor(item.planTaskRef)}
      onEditReminder={
        offersReminder ? () => screen.showSheet({ item, mode: "reminder" }) : undefined
      }
      onRetryPending={() => screen.retryPending(item)}
      onSave={(values) => screen.save({ item, mode }, values)}
      onClose={() => screen.showSheet(undefined)}
    />
  );
});

const styles = StyleSheet.create({
  /** Its text is level with the switch button, and its touch area reaches into the status bar. */
  note: {
    position: "absolute",
    left: theme.space.m,
    height: theme.touch,
    paddingTop: 8,
    justifyContent: "center",
  },
  failure: {
    paddingHorizontal: theme.space.s,
    paddingVertical: 3,
    overflow: "hidden",
    borderRadius: theme.radius.m,
    backgroundColor: WARNING.fill,
    color: WARNING.text,
  },
});
