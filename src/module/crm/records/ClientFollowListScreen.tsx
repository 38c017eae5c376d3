/*
 * Draws follow records as a timeline with sticky day headers, with a picture preview and a comment
 * sheet beside it. The list store holds the records and the sheet store the text being typed; the
 * sheet writes its result back through the list store. Rows keep no state and report presses to
 * the stores or the screen. For opportunities a row also leads to the detail screen, which gets
 * callbacks that update this same list.
 */
import { observer } from "mobx-react-lite";
import { memo, useCallback, useMemo, useState } from "react";
import { StyleSheet, View } from "react-native";
import { CommentInput } from "@/component/input/CommentInput";
import { EmptyView } from "@/component/list/EmptyView";
import { RefreshListView } from "@/component/list/RefreshListView";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import { Text } from "@/component/Text";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { ImagePreview } from "@/component/viewer/ImagePreview";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { Id } from "@/core/reading/answer";
import type { EPageType } from "@/session/enums/contacts";
import { ClientFollowListStore } from "./ClientFollowListStore";
import { CommentSheetStore } from "./CommentSheetStore";
import { FollowRecordCell } from "./FollowRecordCell";
import type { FollowRecord } from "./followRecord";
import { flattenDataAndIndices, keyOfEntry, type TimelineEntry } from "./timeline";

interface ClientFollowListScreenProps {
  pageType: EPageType;
  /** Read once: for another customer, mount another list. */
  formalUserId?: Id;
}

/** Follow records by day. It is a page of another screen, not a route. */
export const ClientFollowListScreen = observer(function ClientFollowListScreen({
  pageType,
  formalUserId,
}: ClientFollowListScreenProps) {
  const store = useOwned(() => new ClientFollowListStore(pageType, formalUserId));
  // Needs `store` first: the sheet saves through its `setComment` and `setFollowContent`.
  const sheet = useOwned(() => new CommentSheetStore(store));
  const [refreshState, onHeaderRefresh, onFooterRefresh] = useFlatListRefresh(store);
  // The URL doubles as the open state of the preview: undefined means closed.
  const [picture, setPicture] = useState<string>();
  // Reading `days` inside the observer is what redraws the screen when records change. The value
  // is cached until then, so opening a picture doesn't flatten the list again.
  const { days } = store;
  const { entries, headerIndices } = useMemo(() => flattenDataAndIndices(days), [days]);

  // The stores and the state setter stay the same between renders, and so does this function. That
  // lets the memoized rows skip drawing when just the screen's own state changes.
  const renderItem = useCallback(
    ({ item }: { item: TimelineEntry }) =>
      item.type === "header" ? (
        <DayHeader title={item.dateTitle} />
      ) : (
        <RecordRow data={item.data} store={store} sheet={sheet} onPictureClick={setPicture} />
      ),
    [store, sheet],
  );

  return (
    <View style={styles.page}>
      <RefreshListView
        data={entries}
        renderItem={renderItem}
        keyExtractor={keyOfEntry}
        getItemType={typeOfEntry}
        stickyHeaderIndices={headerIndices}
        refreshState={refreshState}
        onHeaderRefresh={onHeaderRefresh}
        onFooterRefresh={onFooterRefresh}
        ListEmptyComponent={NoRecords}
      />
      <ImagePreview
        visible={picture !== undefined}
        imageUrl={picture ?? ""}
        onClose={() => setPicture(undefined)}
      />
      <CommentSheet sheet={sheet} carriesStatus={store.isPageTypeBusiness} />
    </View>
  );
});

/**
 * Tells the list which entries are alike, so that a header's cell needn't be reused for a record.
 */
const typeOfEntry = ({ type }: TimelineEntry) => type;

const NoRecords = () => <EmptyView desc="暂无跟进记录" />;

const DayHeader = ({ title }: { title: string }) => (
  <GradientContainer style={styles.day}>
    <Text role="heading" style={styles.dayTitle}>
      {title || "-"}
    </Text>
  </GradientContainer>
);

interface RecordRowProps {
  data: FollowRecord;
  store: ClientFollowListStore;
  sheet: CommentSheetStore;
  onPictureClick: (url: string) => void;
}

/**
 * `memo` compares props by identity, and `data` is the one that changes, so a record must be
 * replaced rather than altered in place or its row stays old. `sheet.open` is passed without its
 * object, which works because the sheet store binds its methods.
 */
const RecordRow = memo(({ data, store, sheet, onPictureClick }: RecordRowProps) => (
  <FollowRecordCell
    data={data}
    onPlayAudioClick={() => store.openPlayer(data.id)}
    onExpand={() => store.expand(data.id)}
    onPictureClick={onPictureClick}
    onCommentClick={sheet.open}
    onDetailClick={
      store.isPageTypeBusiness ? (record) => openOpportunity(store, record) : undefined
    }
  />
));

/** The detail screen saves comments and texts itself, then reports them to the list. */
function openOpportunity(store: ClientFollowListStore, { detailId, dimension }: FollowRecord) {
  NavigationService.navigate("BusinessDetailScreen", {
    clientId: detailId,
    dimension,
    tabIndex: 1,
    // The `true` says that the text is already saved. Without it the list would send the same
    // comment a second time.
    onComment: (id: Id, text: string, extra?: object) => store.setComment(id, text, true, extra),
    onSetFollowContent: (id: Id, text: string, extra?: object) =>
      store.setFollowContent(id, text, true, extra),
  });
}

/**
 * The input is mounted just while the sheet is open. Text and record live in the store, so closing
 * it doesn't lose what was typed.
 */
const CommentSheet = observer(
  ({ sheet, carriesStatus }: { sheet: CommentSheetStore; carriesStatus: boolean }) =>
    sheet.isOpen && (
      <CommentInput
        data={carriesStatus ? sheet.record : undefined}
        comment={sheet.text}
        setComment={sheet.setText}
        placeholder={`请输入对${sheet.record?.name ?? ""}的跟进评论`}
        setCommentVisible={sheet.setOpen}
        submitComment={sheet.submitComment}
      />
    ),
);

const styles = StyleSheet.create({
  page: { flex: 1 },
  day: { flex: 0, flexBasis: "auto", overflow: "hidden" },
  dayTitle: {
    paddingHorizontal: theme.space.l,
    fontSize: theme.font.body,
    lineHeight: 34,
    fontWeight: "700",
    color: theme.color.text,
  },
});
