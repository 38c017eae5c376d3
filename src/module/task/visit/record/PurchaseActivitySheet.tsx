/*
 * Ties a visit form to one VisitSheetStore and shows it in a sheet whose footer follows the
 * store's phase. The store is built from the props and opened in an effect after mounting; from
 * then on title, form and footer read it and call its methods. The footer offers a save, a query
 * while the outcome is open, or the outcomes once saved. If the follow-up was refused, it adds a
 * way to keep the visit alone.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useRef } from "react";
import { StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { Sheet } from "@/component/overlay/Sheet";
import { ScrollView } from "@/component/ScrollView";
import { Text, type TextInputHandle } from "@/component/Text";
import { useOwned } from "@/component/useOwned";
import type { PlanReceipt } from "../../plan/protocol/planReceipt";
import { ErrorLine, PrimaryButton } from "../purchaseControls";
import { purchaseStyles } from "../purchaseStyles";
import { PurchaseActivityForm } from "./PurchaseActivityForm";
import { type VisitOpener, VisitSheetStore } from "./VisitSheetStore";
import type { VisitForm } from "./visitForm";
import { progressOf } from "./visitPhase";
import { stageOutcomes } from "./visitTexts";

/**
 * The opener may leave `nodes` out although VisitForm requires it; the component then puts in an
 * empty list.
 */
interface PurchaseActivitySheetProps extends Omit<VisitForm, "nodes">, VisitOpener {
  nodes?: VisitForm["nodes"];
  /** Asks the opener to arrange the follow-up of a stage's problem. */
  onFollowup?: (planTaskRef: string) => void;
}

const TITLES = { correction: "更正回访记录", completion: "标记完成", record: "记录回访" };

/**
 * Keyed by the result of progressOf. Only the label differs: in each case the button calls
 * store.query.
 */
const QUERY_LABELS = {
  COMMITTED: "返回清单",
  PARTIAL: "继续保存后续安排",
  PENDING: "查询上次保存结果",
};

/** Records a visit, confirms a card's stages by hand, or corrects a record. It reads its props once. */
export const PurchaseActivitySheet = observer((props: PurchaseActivitySheetProps) => {
  // What is left in `form` goes to the store as form data, so a new callback prop has to be taken
  // out here by name.
  const { nodes = [], onClose, onSaved, onTaskChanged, onFollowup, ...form } = props;
  // onFollowup is not among these. It goes straight to the footer on each render, while these
  // three reach only the store's constructor.
  const opener = { onClose, onSaved, onTaskChanged };
  const store = useOwned(() => new VisitSheetStore({ ...form, nodes }, opener));
  // `void` drops what open returns, because React takes an effect's return value for a cleanup
  // function.
  useEffect(() => void store.open(), [store]);

  const content = useRef<TextInputHandle>(null);
  const save = () => {
    // Content that is empty or only blanks gets the focus, but store.save is called all the same:
    // this handler does not hold a save back.
    if (!store.draft.values.content.trim()) content.current?.focus();
    store.save();
  };
  return (
    <Sheet
      title={TITLES[store.mode]}
      busy={store.busy}
      onClose={store.close}
      footer={<Footer store={store} onSave={save} onFollowup={onFollowup} />}
    >
      <PurchaseActivityForm store={store} contentRef={content} />
    </Sheet>
  );
});

interface FooterProps extends Pick<PurchaseActivitySheetProps, "onFollowup"> {
  store: VisitSheetStore;
}

const Footer = observer(({ store, onSave, onFollowup }: FooterProps & { onSave(): void }) => {
  // Phases other than awaiting and saved fall through to the save button, so a new phase would
  // show it too, with store.editable deciding whether it can be pressed. While awaiting without a
  // pendingFlow, the label falls back to PENDING.
  const { phase, busy, pendingFlow } = store;
  return (
    <View style={purchaseStyles.stack}>
      <ErrorLine testID="purchase-record-error">{store.message}</ErrorLine>
      {phase.name === "awaiting" ? (
        <PrimaryButton
          text={busy ? "查询中…" : QUERY_LABELS[pendingFlow ? progressOf(pendingFlow) : "PENDING"]}
          testID="purchase-record-query"
          disabled={busy}
          onPress={store.query}
        />
      ) : phase.name === "saved" ? (
        <SavedView store={store} receipt={phase.receipt} onFollowup={onFollowup} />
      ) : (
        <PrimaryButton
          text={saveLabel(store)}
          testID="purchase-record-save"
          disabled={!store.editable}
          onPress={onSave}
        />
      )}
      {store.hasRefusedFollowup && (
        <View>
          <Text style={purchaseStyles.caption}>
            本次回访已保存。仅保留回访后，未保存的后续安排将不再重试。
          </Text>
          <Button
            text="仅保留本次回访"
            testID="purchase-record-keep-only"
            disabled={busy}
            onPress={store.keepActivityOnly}
          />
        </View>
      )}
    </View>
  );
});

/**
 * The order matters. Verifying comes before busy, so its own text shows even if both hold, and a
 * completion returns before the follow-up wording, even if its draft has followupEnabled set.
 */
function saveLabel({ phase, busy, mode, draft }: VisitSheetStore): string {
  if (phase.name === "verifying") return "核实回访状态…";
  if (busy) return "保存中…";
  if (mode === "completion") return "确认完成";
  return draft.values.followupEnabled ? "保存记录与后续" : "保存回访";
}

const SavedView = observer(
  ({ store, receipt, onFollowup }: FooterProps & { receipt: PlanReceipt }) => {
    // The subject's own planTaskRef is preferred, and `||` also passes over an empty string to
    // followupSubjectRef. If neither holds a value, the follow-up button stays away, as it does
    // outside a correction or without an onFollowup handler.
    const problemTask = receipt.followupSubject?.planTaskRef || receipt.followupSubjectRef;
    return (
      <>
        <Text style={purchaseStyles.label}>回访记录已保存</Text>
        <ScrollView style={styles.outcomes}>
          {stageOutcomes(receipt, store.draft.stages, store.mode === "completion").map(
            (outcome) => (
              <Text key={outcome.planTaskRef} style={purchaseStyles.caption}>
                {outcome.text}
              </Text>
            ),
          )}
        </ScrollView>
        {store.mode === "correction" && onFollowup && !!problemTask && (
          <Button text="安排问题后续跟踪" onPress={() => onFollowup(problemTask)} />
        )}
        <PrimaryButton text="完成" onPress={store.close} />
      </>
    );
  },
);

/** However many stages there are, the button stays on the screen. */
const styles = StyleSheet.create({ outcomes: { maxHeight: 126 } });
