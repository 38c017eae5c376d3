/*
 * Draws the manager's page from one ManagerStore. Gaining focus, returning to the app, pulling and
 * retrying all run the same store.load, which can be passed around bare because the store binds
 * its methods.
 */
import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useCallback } from "react";
import { CardBox } from "@/component/card/CardBox";
import { RetryBlock } from "@/component/list/RetryBlock";
import { useOwned } from "@/component/useOwned";
import { onReturnToApp } from "@/session/returnToApp";
import { PulledPage } from "../PulledPage";
import { ReviewRecordCard } from "../ReviewRecordCard";
import { ManagerStore } from "./ManagerStore";
import { ResignationCard } from "./ResignationCard";
import { TaskCard } from "./TaskCard";

/** The page 管理. */
export const HomePageManageView = observer(() => {
  const store = useOwned(() => new ManagerStore());
  // Without useCallback each render would bring a new effect and start another load, whose state
  // changes render again.
  useFocusEffect(
    useCallback(() => {
      store.load();
      // The returned function serves as the effect's cleanup, run when the page loses focus.
      return onReturnToApp(store.load);
    }, [store]),
  );
  return (
    <PulledPage refreshing={store.refreshing} onRefresh={store.load}>
      <CardBox visible={store.areTasksUnknown}>
        <RetryBlock onPress={store.load} />
      </CardBox>
      {store.taskGroups?.map((group) => (
        <TaskCard key={group.title} group={group} />
      ))}
      <ReviewRecordCard refreshing={store.refreshing} />
      <ResignationCard staffNum={store.staffNum} />
    </PulledPage>
  );
});
