/*
 * Shows the task tab: an empty screen for one provider type, and for other users either the older
 * task screen or the new plan. TaskViewSwitch holds the chosen view, the plan's context, the
 * business day and the error; TaskViews observes it and sends back the focus, the switch button
 * and the retry. The older screen is unmounted while the plan shows, whereas the plan, once shown,
 * is only hidden and put out of reach. Without a context that offers the plan, neither the plan
 * nor the button is drawn.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { useInsets, useTabBarRoom } from "@/component/insets";
import { lazyScreen } from "@/component/lazyScreen";
import { outOfReach } from "@/component/overlay/outOfReach";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useFocusWork } from "@/component/useFocusWork";
import { CommonStore } from "@/session/commonStore";
import { getBusinessIdentityKey } from "@/session/identity";
import { usePresentIdentity } from "@/session/presentIdentity";
import { look, WARNING } from "./card/look";
import { PelmarTaskEmptyScreen } from "./PelmarTaskEmptyScreen";
import type { TaskPlanScreenProps } from "./plan/TaskPlanScreen";
import { TaskViewSwitch } from "./TaskViewSwitch";
import { AITaskScreenHost } from "./today/AITaskScreenHost";
import { CardSheetHost } from "./visit/CardSheetHost";

/**
 * Only the type is imported above, so the plan's code stays out until this import runs.
 */
const TaskPlanScreen = lazyScreen<TaskPlanScreenProps>(() =>
  import("./plan/TaskPlanScreen").then((file) => file.TaskPlanScreen),
);

/** The tab 待办. */
export const TaskTabScreen = observer(() =>
  CommonStore.user?.providerType === "PELMAR" ? <PelmarTaskEmptyScreen /> : <TaskViews />,
);

/**
 * Apart from TaskTabScreen, so that these hooks, and the load they start, exist only for accounts
 * that have tasks.
 */
const TaskViews = observer(() => {
  // The initialiser runs once: one switch lives as long as the screen stays mounted.
  const [views] = useState(() => new TaskViewSwitch());
  const identity = usePresentIdentity();
  // A new login cancels the running load, even if the task identity stays the same.
  const login = JSON.stringify([identity, getBusinessIdentityKey(CommonStore.user)]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another login loads its own context
  useFocusWork(useCallback(() => views.focus(), [views, login]));
  // followDays returns the function that stops it, which React calls on unmount.
  useEffect(() => views.followDays(), [views]);

  const bottom = useTabBarRoom();
  const { context, businessDay, isPlanAvailable } = views;
  const showsPlan = views.view === "NEW";
  // The plan's code is loaded when the plan is first shown; from then on it stays mounted.
  const [wasPlanShown, setWasPlanShown] = useState(false);
  // Setting state while rendering makes React render again at once, before it goes on to the
  // children. The condition stops this after one turn, as the flag never goes back to false.
  if (showsPlan && !wasPlanShown) setWasPlanShown(true);

  // A changed key remounts a view and drops its state. A new login or business day does so for
  // both views; for the plan, so does a context with another tenant, actor, category profile or
  // date.
  return (
    <View style={styles.whole}>
      {!showsPlan && (
        <AITaskScreenHost
          key={login + businessDay}
          businessDay={businessDay}
          resolvedContract={context?.taskContract}
          viewSwitchVisible={isPlanAvailable}
        />
      )}
      {context && isPlanAvailable && wasPlanShown && (
        <View {...outOfReach(!showsPlan)} style={showsPlan ? styles.whole : styles.hidden}>
          <TaskPlanScreen
            key={JSON.stringify([
              login,
              businessDay,
              context.tenantRef,
              context.actorRef,
              context.taskCategoryProfile,
              context.businessDate,
            ])}
            context={context}
            identity={identity}
            isContextFresh={views.isContextFresh}
            isActive={showsPlan}
          />
        </View>
      )}
      {isPlanAvailable && <SwitchButton showsPlan={showsPlan} onPress={() => views.switchView()} />}
      {views.error !== "" && (
        <Pressable role="button" style={[styles.banner, { bottom }]} onPress={views.retry}>
          <Text style={styles.bannerText}>{views.error}</Text>
        </Pressable>
      )}
      <CardSheetHost />
    </View>
  );
});

const SIDE = 26;
/**
 * How far the touch area reaches beyond the square on each side.
 */
const MARGIN = (theme.touch - SIDE) / 2;

/** The square is 16 from the edge and 4 under the status bar; the touch area is larger. */
function SwitchButton({ showsPlan, onPress }: { showsPlan: boolean; onPress: () => void }) {
  const squareTop = useInsets().top + 4;
  // The touch area begins MARGIN above the square, but not above the top of the screen, and the
  // padding makes up the difference. With an inset of 0 and a margin of 9, say, squareTop is 4,
  // top is 0 and the padding is 4, so the square stays at 4.
  const top = Math.max(0, squareTop - MARGIN);
  return (
    <Pressable
      role="button"
      aria-label={showsPlan ? "切回旧版待办" : "体验新版待办"}
      style={({ pressed }) => [
        styles.target,
        { top, paddingTop: squareTop - top },
        pressed && look.pressed,
      ]}
      onPress={onPress}
    >
      <View style={styles.square}>
        <Text style={styles.sign}>切</Text>
      </View>
    </Pressable>
  );
}

/**
 * The target's right offset subtracts MARGIN because the centred square sits that far inside it,
 * which puts the square's own edge at space.l.
 */
const styles = StyleSheet.create({
  whole: { flex: 1 },
  hidden: { display: "none" },
  target: {
    position: "absolute",
    right: theme.space.l - MARGIN,
    width: theme.touch,
    height: theme.touch,
    alignItems: "center",
  },
  square: {
    width: SIDE,
    height: SIDE,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: theme.color.line,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.surface,
  },
  sign: { fontSize: theme.font.subhead, fontWeight: "700", color: theme.color.accent },
  banner: {
    position: "absolute",
    left: 0,
    right: 0,
    minHeight: theme.touch,
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: WARNING.fill,
  },
  bannerText: { fontSize: theme.font.subhead, color: WARNING.text },
});
