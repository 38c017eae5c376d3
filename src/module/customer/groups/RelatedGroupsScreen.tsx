/*
 * Shows the group chats related to one contact in a list that can be refreshed and extended. The
 * screen makes one store per contact id; an effect starts the first read and reports its outcome
 * as usage, and the list draws the store's rows and state through the observer.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useMemo } from "react";
import { StyleSheet } from "react-native";
import { PageSheet } from "@/component/card/PageSheet";
import { NavigationHeader } from "@/component/Header";
import { EmptyView } from "@/component/list/EmptyView";
import { RefreshListView } from "@/component/list/RefreshListView";
import { RetryBlock } from "@/component/list/RetryBlock";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { theme } from "@/component/theme";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asId } from "@/core/reading/answer";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import type { RelatedGroup } from "@/session/api/bff/friends";
import { GroupRow } from "./GroupRow";
import { RelatedGroupsStore } from "./RelatedGroupsStore";

/** All the group chats that one friend shares with the employee. */
export const RelatedGroupsScreen = observer((props: ScreenProps<"RelatedGroupsScreen">) => {
  const wxContactId = asId(props.route.params.wxContactId) ?? 0;
  const store = useMemo(() => new RelatedGroupsStore(wxContactId), [wxContactId]);
  // Pulling down and the retry block share this. Neither is tracked, as only the first read in the
  // effect below reports usage.
  const refresh = () => store.refresh();

  useEffect(() => {
    const operation = trackResultUse(UsageFeature.RELATED_GROUPS);
    store.refresh().then((result) => {
      // A result that is neither accepted nor an error says nothing about success, so it isn't
      // reported. An accepted one reports true, and one with an error reports false.
      const isDropped = !result.accepted && !result.error;
      if (!isDropped) trackResult(UsageFeature.RELATED_GROUPS, operation, result.accepted);
    });
    // Runs on leaving the screen and also when the id changes, before the effect starts the new
    // store's first read.
    return () => store.invalidate();
  }, [store]);

  return (
    <GradientContainer>
      <NavigationHeader
        navigation={props.navigation}
        navigationTitleItem="关联群聊"
        backgroundColor="transparent"
      />
      <PageSheet style={styles.card}>
        <RefreshListView
          data={store.rows}
          keyExtractor={keyOf}
          renderItem={renderRow}
          showsVerticalScrollIndicator={false}
          refreshState={store.refreshState}
          onHeaderRefresh={refresh}
          onFooterRefresh={() => store.loadMore()}
          emptyInEveryState
          ListEmptyComponent={
            store.error ? <RetryBlock onPress={refresh} /> : <EmptyView desc="暂无关联群聊" />
          }
        />
      </PageSheet>
    </GradientContainer>
  );
});

/**
 * This and renderRow stand outside the component, so the list gets the same functions on each
 * render.
 */
const keyOf = (group: RelatedGroup) => group.wxUserId;
const renderRow = ({ item }: { item: RelatedGroup }) => <GroupRow group={item} />;

const styles = StyleSheet.create({
  card: { paddingTop: theme.space.xs },
});
