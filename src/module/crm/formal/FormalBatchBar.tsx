/*
 * Shows the bar under the formal customers in batch mode and passes the selected customers on to
 * the screens for sharing, handover and distribution. Each action records its event, checks the
 * selection and only then navigates with the store's batch parameters.
 */
import { observer } from "mobx-react-lite";
import { colors } from "@/core/look/colors";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { isAdmin } from "@/session/roles";
import { EventList, mdByEventType } from "@/session/trackingEvents";
import { BatchBar } from "../widgets/BatchBar";
import type { FormalListStore } from "./FormalListStore";

function onSelectShare({ selectedCount, batchParams }: FormalListStore): void {
  mdByEventType(EventList.formalBatchShare);
  if (selectedCount <= 0) toast.show("请选择客户");
  else NavigationService.navigate("ShareBusinessScreen", { batchParams, pageFrom: "formal" });
}

function onSelectHandover(store: FormalListStore, batchType: "handover" | "distribute"): void {
  // Recorded before the checks, so refused attempts count too, and distribution is recorded under
  // the same event as handover.
  mdByEventType(EventList.formalBatchHandover);
  if (store.selectedCount <= 0) toast.show("请选择客户");
  else if (!store.handoverOwner) toast.show("请先选择归属人", 2);
  else {
    // The owner comes last, so its fields win over equal ones in the batch parameters.
    const batchParams = { ...store.batchParams, ...store.handoverOwner };
    NavigationService.navigate("HandoverBusinessScreen", {
      batchParams,
      pageFrom: "formal",
      batchType,
    });
  }
}

export const FormalBatchBar = observer(function FormalBatchBar({
  store,
}: {
  store: FormalListStore;
}) {
  if (!store.isBatch) return null;
  const share = { title: "分享", onPress: () => onSelectShare(store) };
  const distribute = { title: "分配", onPress: () => onSelectHandover(store, "distribute") };
  const handover = { title: "交接", onPress: () => onSelectHandover(store, "handover") };
  // Only admins may distribute here. The resignation list ignores this choice and offers
  // distribution alone, whatever the role.
  const usual = isAdmin() ? [share, distribute, handover] : [share, handover];
  return (
    <BatchBar
      color={colors.clientActive}
      choices={[
        {
          label: "全选",
          ticked: store.isEverythingSelected,
          onPress: () => store.toggleSelectAll(),
        },
      ]}
      selectedCount={store.selectedCount}
      actions={store.isResignation ? [distribute] : usual}
    />
  );
});
