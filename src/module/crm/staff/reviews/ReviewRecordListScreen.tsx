/*
 * Lists reviews by scope and kind, and lets the user comment on them, fill in or urge pending ones
 * and start a new one. The screen owns two objects: the list store, with the rows and choices, and
 * ReviewActions, with the open sheet, its texts and the running writes. Tabs and filter change the
 * store first and then ask for a refresh. Card buttons go to ReviewActions, which writes through
 * the store and has the list reloaded. Each part is an observer of its own, which keeps re-renders
 * small.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useRef } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { SlideFilter } from "@/component/filter/SlideFilterComponent";
import type { SlideFilterHandle } from "@/component/filter/SlideFilterViewComponent";
import { NavigationHeader } from "@/component/Header";
import { Icon } from "@/component/Icon";
import { CommentInput } from "@/component/input/CommentInput";
import { RefreshListView } from "@/component/list/RefreshListView";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import { Text } from "@/component/Text";
import { TabsView } from "@/component/tab/TabsView";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { colors } from "@/core/look/colors";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { GivenParams, ScreenProps } from "@/core/navigation/routeTable";
import { asCallback } from "@/core/reading/answer";
import { EReviewStatusType } from "@/session/enums/staffReview";
import { isSelf } from "@/session/roles";
import { ScreenTabs } from "../../widgets/ScreenTabs";
import { readStaffPreset } from "../answers";
import { cardLook } from "../cardLook";
import type { Review } from "./api";
import { NotSubmitItem, ReviewCardItem } from "./cards";
import { type CardAction, ReviewActions } from "./ReviewActions";
import { ReviewRecordListStore } from "./ReviewRecordListStore";
import { readKind, readScope } from "./scopes";

/**
 * Passes the route's params through readers before the store gets them. A scope or kind that comes
 * out undefined is replaced by the store's default.
 */
const readOpening = (params: GivenParams<"ReviewRecordListScreen">) => ({
  statusType: readScope(params.statusType),
  tabState: readKind(params.tabState),
  filterData: readStaffPreset(params.filterData),
});

export const ReviewRecordListScreen = observer(
  ({ navigation, route: { params } }: ScreenProps<"ReviewRecordListScreen">) => {
    const store = useOwned(() => new ReviewRecordListStore(readOpening(params)));
    const [refreshState, refreshList, loadMore, reloadInPlace] = useFlatListRefresh(store);
    // Made after the store, which it uses for its writes. It gets both ways of loading:
    // refreshList for a new review, and reloadInPlace for a comment or a filled-in review.
    const actions = useOwned(
      () =>
        new ReviewActions(store, {
          ...{ refreshList, reloadInPlace },
          onFilledIn: asCallback(params.onCommentCallback),
        }),
    );
    const isPending = store.statusType === EReviewStatusType.NOT_SUBMIT;
    // Stays the same function until the scope moves to or from NOT_SUBMIT, so other re-renders of
    // the screen don't hand the list a new renderItem.
    const renderRow = useCallback(
      ({ item }: { item: Review }) => <Row item={item} isPending={isPending} actions={actions} />,
      [isPending, actions],
    );

    // The form for a new review gets actions.refreshList, not the hook's refreshList: the callback
    // may come after this screen was closed, and only the former checks for that.
    return (
      <View style={cardLook.page}>
        <NavigationHeader
          navigation={navigation}
          navigationTitleItem={<ScopeTabs store={store} onChange={refreshList} />}
          navigationRightItem="新增"
          rightTitleStyle={styles.add}
          onRightClickHandler={() =>
            NavigationService.navigate("AddReviewScreen", { submitCallback: actions.refreshList })
          }
        />
        <KindRow store={store} onChange={refreshList} />
        <RefreshListView
          retryButton
          liveList={`${store.statusType} ${store.tabState}`}
          data={store.dataSource}
          keyExtractor={keyOf}
          renderItem={renderRow}
          refreshState={refreshState}
          onHeaderRefresh={refreshList}
          onFooterRefresh={loadMore}
        />
        <CommentSheet actions={actions} />
      </View>
    );
  },
);

const keyOf = (review: Review) => String(review.id);

interface ChoiceProps {
  store: ReviewRecordListStore;
  /**
   * Called after the store has taken the new choice, so that the reload sends it.
   */
  onChange: () => void;
}

/**
 * Translates the store's scope into the index that TabsView works with. Which scopes are offered
 * depends on whether the user is a manager.
 */
const ScopeTabs = observer(({ store, onChange }: ChoiceProps) => (
  <TabsView
    items={store.pageTabItems}
    activeItemIndex={store.pageTabItems.findIndex(({ key }) => key === store.statusType)}
    containerStyle={styles.scopes}
    tabContainerStyle={styles.scopeBar}
    activeTextStyle={styles.activeScope}
    underlineStyle={styles.underline}
    onTabItemClick={(_, { key }) => {
      // A press on the active tab changes nothing, so it costs no reload.
      if (key === store.statusType) return;
      // May also reset the kind and drop filters; as the reload comes after it, one request covers
      // all of these changes.
      store.setScope(key);
      onChange();
    }}
  />
));

/**
 * Shows the kinds of the current scope and the button that opens the filter panel. The panel is
 * opened through its ref, so this component keeps no open or closed state. Its tabState joins
 * scope and kind, and so changes with either.
 */
const KindRow = observer(({ store, onChange }: ChoiceProps) => {
  const panel = useRef<SlideFilterHandle>(null);
  return (
    <View style={styles.kindRow}>
      <ScreenTabs
        tabItems={store.tabItems}
        currentTab={store.tabState}
        activeColor={colors.taskActive}
        tabStyle={styles.kinds}
        tabItemStyle={styles.kind}
        onChangeTab={({ key }) => {
          if (key === store.tabState) return;
          store.setKind(key);
          onChange();
        }}
      />
      <Pressable role="button" style={styles.filter} onPress={() => panel.current?.show()}>
        <Text style={styles.filterText}>筛选</Text>
        <Icon name="filter" size={14} />
      </Pressable>
      <SlideFilter
        ref={panel}
        tabState={`${store.statusType} ${store.tabState}`}
        dataSource={store.filterItems}
        onValueChanged={(values, raw) => {
          // The store takes the confirmed values before the reload, as with the tabs.
          store.confirmFilter(values, raw);
          onChange();
        }}
      />
    </View>
  );
});

interface RowProps {
  item: Review;
  isPending: boolean;
  actions: ReviewActions;
}

/**
 * Chooses the card by the list's scope, not by the review itself. isUrging is read here for one
 * id, so an urge re-renders the pending row it concerns and not the whole list.
 */
const Row = observer(({ item, isPending, actions }: RowProps) => {
  // Adds the review's id to what the card reports: "write" on review 5 becomes press(5, "write").
  const press = (action: CardAction) => actions.press(item.id, action);
  if (!isPending) return <ReviewCardItem item={item} onPressBottomBtn={press} />;
  return (
    <NotSubmitItem
      item={item}
      isSelfView={isSelf(item.staffId)}
      isUrging={actions.isUrging(item.id)}
      onPressBottomBtn={press}
    />
  );
});

/** The only component that reads the text, so that typing re-renders nothing else. */
const CommentSheet = observer(({ actions }: { actions: ReviewActions }) => {
  // Closing removes the input but not its text, which stays in ReviewActions. Reopening the same
  // action on the same review brings it back, while a comment on review 5 and the write-up of
  // review 5 stay apart.
  if (!actions.sheet) return null;
  return (
    <CommentInput
      title={actions.sheet.action === "write" ? "复盘" : "评论"}
      comment={actions.text}
      setComment={actions.setText}
      setCommentVisible={actions.closeSheet}
      submitComment={actions.send}
    />
  );
});

/**
 * The kinds take the width that the filter button leaves.
 */
const styles = StyleSheet.create({
  scopes: { alignSelf: "stretch" },
  scopeBar: { borderBottomWidth: 0 },
  activeScope: { color: colors.taskActive },
  underline: { width: 24, borderRadius: 2, backgroundColor: colors.taskActive },
  add: { fontSize: theme.font.body, color: theme.color.accent },
  kindRow: { flexDirection: "row", backgroundColor: theme.color.surface },
  kinds: { flex: 1 },
  kind: { paddingHorizontal: theme.space.s },
  filter: { flexDirection: "row", alignItems: "center", gap: 2, paddingLeft: 6, paddingRight: 12 },
  filterText: { fontSize: theme.font.subhead, color: theme.color.textSecondary },
});
