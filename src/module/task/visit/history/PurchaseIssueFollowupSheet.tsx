/*
 * Opens the plan's follow-up form for one task, once its store has read that task. Until then a
 * small sheet shows the progress or the error. Saving and retrying go straight to
 * ProblemFollowupStore, while each way out runs through one `close` that first reports a save.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { Button } from "@/component/button/Button";
import { Sheet } from "@/component/overlay/Sheet";
import { Text } from "@/component/Text";
import { useOwned } from "@/component/useOwned";
import { FollowupSheet } from "../../plan/followup/FollowupSheet";
import { ErrorLine } from "../purchaseControls";
import { purchaseStyles } from "../purchaseStyles";
import { ProblemFollowupStore } from "./ProblemFollowupStore";

interface PurchaseIssueFollowupSheetProps {
  planTaskRef: string;
  onClose: () => void;
  /** Just before `onClose`, after a save. */
  onSaved?: () => void;
}

/** The plan's form "稍后跟进" for the task on which a visit's problem is followed up. */
export const PurchaseIssueFollowupSheet = observer((props: PurchaseIssueFollowupSheetProps) => {
  // Made from the first `planTaskRef`. A later change of that prop is not read here, so another
  // task needs a newly mounted sheet.
  const store = useOwned(() => new ProblemFollowupStore(props.planTaskRef));
  useEffect(() => void store.open(), [store]);
  // The parent may unmount this sheet in `onClose`, so the save has to be reported before it.
  const close = () => {
    if (store.hasSaved) props.onSaved?.();
    props.onClose();
  };

  // `ready` brings the plan and the item together, so the form below needs no checks for a
  // half-loaded state. The button in the error case just closes: the retry is the next opening,
  // which makes a new store and reads again.
  if (!store.ready) {
    return (
      <Sheet title="问题后续跟踪" onClose={close}>
        {store.error ? (
          <>
            <ErrorLine>{store.error}</ErrorLine>
            <Button text="关闭后重试" onPress={close} />
          </>
        ) : (
          <Text style={purchaseStyles.caption}>正在核实跟踪事项…</Text>
        )}
      </Sheet>
    );
  }
  const { plan, item } = store.ready;
  return (
    <FollowupSheet
      item={item}
      actorScope={plan.actorScope}
      busy={plan.isBusy(item.planTaskRef)}
      feedback={plan.feedback}
      serverTime={plan.context?.asOf}
      pendingOperation={store.pendingOperation}
      onRetryPending={store.retryPending}
      onSave={store.save}
      onClose={close}
    />
  );
});
