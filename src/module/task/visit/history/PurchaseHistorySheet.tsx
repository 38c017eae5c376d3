/*
 * Shows a contact's visit records, with filters, paging and a card for each earlier save whose
 * outcome is still open. The state lives in one VisitHistoryStore: presses call its methods, and
 * the observers redraw from what those methods change. While the store's `inner` is set, that
 * sheet is returned in place of the list, so the two are not on screen together. Closing it clears
 * `inner`, and the list comes back from the same store with its filters and rows kept.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { Sheet } from "@/component/overlay/Sheet";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { Control, ErrorLine } from "../purchaseControls";
import { purchaseStyles } from "../purchaseStyles";
import { PurchaseActivitySheet } from "../record/PurchaseActivitySheet";
import { HistoryFilterRows } from "./HistoryFilterRows";
import { PurchaseIssueFollowupSheet } from "./PurchaseIssueFollowupSheet";
import { RecordCard } from "./RecordCard";
import { type HistoryOpener, type HistorySubject, VisitHistoryStore } from "./VisitHistoryStore";

/** One contact's visits after a purchase. It reads its props once: mount one for each contact. */
export const PurchaseHistorySheet = observer((props: HistorySubject & HistoryOpener) => {
  const { wxContactId, customerId, taskRefs } = props;
  // The whole `props` object serves as the opener, so the store calls `onSaved`, `onNavigate` and
  // `onClose` on the props of the first render.
  const store = useOwned(() => new VisitHistoryStore({ wxContactId, customerId, taskRefs }, props));
  // The first page and the pending saves load after mounting. `void` drops the promise, because
  // React would take a returned value for the effect's cleanup function.
  useEffect(() => void store.refresh(), [store]);

  const { inner } = store;
  // The test is against undefined, not for truthiness, because `problemTask` is what tells the two
  // kinds of inner sheet apart. Past this branch TypeScript knows that `inner` has a `form`.
  if (inner?.problemTask !== undefined) {
    return (
      <PurchaseIssueFollowupSheet
        planTaskRef={inner.problemTask}
        onSaved={store.noteSaved}
        onClose={store.closeInner}
      />
    );
  }
  // A form comes from a new visit, a pending save or a correction. `onFollowup` replaces this
  // sheet by the problem's follow-up directly, without going back to the list.
  if (inner) {
    return (
      <PurchaseActivitySheet
        {...inner.form}
        onSaved={store.locateSaved}
        onTaskChanged={store.noteSaved}
        onFollowup={store.followProblemOfSaved}
        onClose={store.closeInner}
      />
    );
  }
  return (
    <Sheet
      title="回访记录"
      onClose={store.close}
      style={styles.sheet}
      footer={<Footer store={store} />}
    >
      <Control
        testID="purchase-history-manual"
        style={[purchaseStyles.choice, styles.manual]}
        onPress={store.recordVisit}
      >
        <Text style={purchaseStyles.link}>补录回访</Text>
      </Control>
      {store.pending.map((visit) => (
        <Control
          key={visit.operation.idempotencyKey}
          style={[purchaseStyles.section, purchaseStyles.card, purchaseStyles.notice]}
          onPress={() => store.settle(visit)}
        >
          <Text style={purchaseStyles.label}>上次保存结果待确认</Text>
          <Text style={purchaseStyles.caption}>原内容已锁定 · 查询结果 ›</Text>
        </Control>
      ))}
      {!!store.filters.recordRef && (
        <Button text="已定位刚保存的记录 · 查看全部记录" onPress={() => store.filter({})} />
      )}
      <HistoryFilterRows store={store} />
      {store.records.length === 0 && (
        <Text style={[purchaseStyles.caption, styles.empty]}>{emptyText(store)}</Text>
      )}
      {store.records.map((record) => (
        <RecordCard key={record.recordRef} store={store} record={record} />
      ))}
    </Sheet>
  );
});

/**
 * Used when there are no rows. Loading is asked first, though starting a load also clears the
 * error. After a failed load that leaves older rows in place, this text stays away and the error
 * shows in the footer alone.
 */
function emptyText({ loading, error }: VisitHistoryStore): string {
  if (loading) return "正在读取回访记录…";
  return error ? "记录暂不可用" : "暂无回访记录";
}

/**
 * An observer of its own, since the parent merely creates the element: the store's fields are read
 * while the footer renders, and that is where MobX tracks them.
 */
const Footer = observer(({ store }: { store: VisitHistoryStore }) => (
  <View style={purchaseStyles.stack}>
    <ErrorLine>{store.error}</ErrorLine>
    <ErrorLine>{store.pendingNote}</ErrorLine>
    {store.pendingResult !== "" && (
      <Text style={purchaseStyles.caption}>{store.pendingResult}</Text>
    )}
    <View style={[purchaseStyles.links, styles.spread]}>
      <Button
        text={store.loading ? "加载中…" : "刷新记录"}
        disabled={store.loading}
        onPress={store.refresh}
      />
      {store.hasMore && (
        <Button text="加载更多" disabled={store.loading} onPress={store.loadMore} />
      )}
    </View>
  </View>
));

const styles = StyleSheet.create({
  /** Fixed, so that the controls don't move when the list grows or shrinks. */
  sheet: { height: "90%" },
  manual: { borderColor: theme.color.accent },
  empty: { paddingVertical: 48, textAlign: "center" },
  spread: { justifyContent: "space-between" },
});
