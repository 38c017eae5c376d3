import { observer } from "mobx-react-lite";
import { useCallback, useMemo, useRef } from "react";
import { StyleSheet } from "react-native";
import { SlideFilter } from "@/component/filter/SlideFilterComponent";
import type { SlideFilterHandle } from "@/component/filter/SlideFilterViewComponent";
import { CommentInput } from "@/component/input/CommentInput";
import { RefreshListView } from "@/component/list/RefreshListView";
import { useAppEvent } from "@/component/useAppEvent";
import { useOwned } from "@/component/useOwned";
import { EventTypes } from "@/core/async/events";
import { colors } from "@/core/look/colors";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asId, asRecord } from "@/core/reading/answer";
import { waitServicePanelEnum } from "@/session/enums/formalCustomer";
import { useList } from "../list/useList";
import { HeaderButton, ListPage } from "../widgets/ListPage";
import { type PillLook, PillStrip } from "../widgets/PillStrip";
import type { WaitingRow } from "./api";
import { ReviewSheetStore } from "./ReviewSheetStore";
import { WaitingCard } from "./WaitingCard";
import { WaitServiceListStore } from "./WaitServiceListStore";

const readEvent = asRecord({ id: asId });

export const WaitServiceListScreen = observer(function WaitServiceListScreen({
  navigation,
  route,
}: ScreenProps<"WaitServiceListScreen">) {
  const store = useMemo(() => new WaitServiceListStore(route.params), [route.params]);
  const review = useOwned(() => new ReviewSheetStore());
  const panel = useRef<SlideFilterHandle>(null);
  const { list, reloadInPlace, onChangeTab, setFilter } = useList(store);
  const renderItem = useCallback(
    ({ item }: { item: WaitingRow }) => <WaitingCard item={item} store={store} review={review} />,
    [store, review],
  );

  useAppEvent(EventTypes.BUSINESS_EMPLOYEE_FOLLOW_DELETE, (payload) => {
    if (store.tabState === waitServicePanelEnum.served) void reloadInPlace();
    else if (store.tabState !== waitServicePanelEnum.valid)
      store.dropFollowed(readEvent(payload).id);
  });

  const filter = <HeaderButton label="筛选" icon="filter" onPress={() => panel.current?.show()} />;
  return (
    <ListPage title="待服务客户" navigation={navigation} buttons={[filter]}>
      <PillStrip
        tabItems={store.tabItems}
        currentTab={store.tabState}
        lookOf={tabLook}
        onChangeTab={onChangeTab}
      />
      <RefreshListView
        {...list}
        liveList={String(store.tabState)}
        data={store.dataSource}
        renderItem={renderItem}
      />
      <SlideFilter
        ref={panel}
        tabState={store.tabState}
        dataSource={store.filterItems}
        onValueChanged={setFilter}
      />
      <ReviewSheet review={review} store={store} />
    </ListPage>
  );
});

const ReviewSheet = observer(function ReviewSheet(props: {
  review: ReviewSheetStore;
  store: WaitServiceListStore;
}) {
  const { review, store } = props;
  if (!review.isOpen) return null;
  return (
    <CommentInput
      title="复查内容"
      placeholder={`请输入对${review.row?.name ?? ""}的复查结果`}
      comment={review.text}
      setComment={review.setText}
      setCommentVisible={review.setOpen}
      submitComment={() => review.submit(store)}
    />
  );
});

function tabLook(isActive: boolean): PillLook {
  const text = [styles.text, isActive && styles.activeText];
  return { pill: [styles.pill, isActive && styles.activePill], title: text, count: text };
}

const styles = StyleSheet.create({
  pill: { height: 32, borderRadius: 16, backgroundColor: "#FFFFFF73" },
  activePill: { backgroundColor: colors.bgWhite },
  text: { fontSize: 14, color: colors.fontLabel },
  activeText: { fontWeight: "bold", color: colors.clientActive },
});
