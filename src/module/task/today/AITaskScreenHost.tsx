import { observer } from "mobx-react-lite";
import { useCallback, useMemo, useRef } from "react";
import { Pressable, StyleSheet } from "react-native";
import { EmptyView } from "@/component/list/EmptyView";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { theme } from "@/component/theme";
import { useFocusWork } from "@/component/useFocusWork";
import { IS_DEMO } from "@/core/settings/config";
import { type AiTaskContract, taskPresentationMode } from "@/session/api/taskContract";
import { CommonStore } from "@/session/commonStore";
import { AITaskScreen } from "./AITaskScreen";
import { ContractWatch } from "./ContractWatch";
import { currentActorScope } from "./TodayView";

interface AITaskScreenHostProps {
  businessDay: string;
  /**
   * From the plan's context. A UNIFIED_V1 contract is ignored: it changes fast, so this view loads
   * its own.
   */
  resolvedContract?: AiTaskContract | undefined;
  viewSwitchVisible?: boolean;
}

/** The AI task view: shown once the task contract is known, and remounted for each new contract. */
export const AITaskScreenHost = observer((props: AITaskScreenHostProps) => {
  const { businessDay, resolvedContract: resolved, viewSwitchVisible = false } = props;
  const sessionId = CommonStore.user?.sessionId ?? "";
  const actorScope = currentActorScope();
  const baseKey = JSON.stringify([
    sessionId,
    actorScope,
    CommonStore.user?.providerType,
    businessDay,
  ]);
  const given = resolved && taskPresentationMode(resolved) !== "UNIFIED_V1" ? resolved : undefined;

  // biome-ignore lint/correctness/useExhaustiveDependencies: one for each identity, by value
  const watch = useMemo(
    () => new ContractWatch(sessionId, given),
    [baseKey, JSON.stringify(given)],
  );
  useFocusWork(useCallback(() => (IS_DEMO ? undefined : watch.follow()), [watch]));
  // If a newly given contract equals the one on screen, the watch is replaced but the screen stays.
  const newestWatch = useRef(watch);
  newestWatch.current = watch;

  const { contract, hasFailed } = watch;
  const canKeepWork = contract && (actorScope || taskPresentationMode(contract) === "LEGACY_QNDA");
  if (IS_DEMO || (canKeepWork && !hasFailed)) {
    return (
      <GradientContainer>
        <AITaskScreen
          key={baseKey + JSON.stringify(contract)}
          sessionId={sessionId}
          actorScope={actorScope}
          businessDay={businessDay}
          viewSwitchVisible={viewSwitchVisible}
          taskContract={contract}
          onTaskContract={() => newestWatch.current.refresh()}
        />
      </GradientContainer>
    );
  }
  const isUnavailable = hasFailed || contract !== undefined;
  const text = isUnavailable ? "任务状态暂不可用，点击重试" : "正在加载今日任务";
  return (
    <GradientContainer>
      <Pressable role="button" aria-label={text} style={styles.whole} onPress={watch.refresh}>
        <EmptyView
          emptyViewType={isUnavailable ? "ERROR" : "LOADING"}
          desc={text}
          textStyle={styles.text}
        />
      </Pressable>
    </GradientContainer>
  );
});

const styles = StyleSheet.create({
  whole: { flex: 1 },
  text: { color: theme.color.textSecondary },
});
