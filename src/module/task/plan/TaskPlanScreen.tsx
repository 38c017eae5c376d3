import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useCallback, useEffect } from "react";
import { StatusBar } from "react-native";
import { useInsets } from "@/component/insets";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { useOwned } from "@/component/useOwned";
import type { TaskIdentity } from "@/session/identity";
import { LazyArrearsView } from "../arrears/LazyArrearsView";
import { useActivitySaved } from "../card/visit/cardSheets";
import { FollowupSheet } from "./followup/FollowupSheet";
import { PlanHeader } from "./PlanHeader";
import { PlanList } from "./PlanList";
import { PlanScreenStore } from "./PlanScreenStore";
import { canConfirmContact, planControls } from "./planControls";
import type { TaskPlanContext } from "./protocol/planContext";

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
      {isActive && <OpenSheet screen={screen} />}
    </GradientContainer>
  );
}

/** The header scrolls with the plan's list, and stays in place above the arrears. */
const Body = observer(({ screen }: { screen: PlanScreenStore }) => {
  const { shown } = screen.arrears;
  if (!shown) return <PlanList screen={screen} />;
  return (
    <>
      <PlanHeader screen={screen} onSelect={(...choice) => screen.store.select(...choice)} />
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
