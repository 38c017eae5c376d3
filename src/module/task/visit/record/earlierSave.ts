import { failureText } from "@/core/reading/failureText";
import type { VisitEntry } from "../../plan/protocol/planEntry";
import type { PlanReceipt } from "../../plan/protocol/planReceipt";
import type { PurchaseFollowupFlow } from "../../plan/writes/PurchaseFollowupWorkflow";
import { pendingPurchaseActivities } from "../pendingPurchaseActivities";
import { type CustomerStages, type PurchaseSession, readCustomerStages } from "../purchaseSession";
import { modeOf, refsOf, type VisitForm } from "./visitForm";

/** What an earlier save of the customer has left, with their stages where those could be read. */
type EarlierSave = { customer: CustomerStages | undefined } & (
  | { kind: "flow"; flow: PurchaseFollowupFlow }
  | { kind: "committed"; receipt: PlanReceipt }
  | { kind: "refused"; receipt: PlanReceipt; operation: VisitEntry }
  | { kind: "pending"; operation: VisitEntry }
  | { kind: "none"; customer: CustomerStages }
);

/**
 * Nothing may be typed or sent before this is known. Flows are checked first: a flow's visit is in
 * the journal too, and treated as a visit alone it would lose its follow-up.
 */
export async function findEarlierSave(
  session: PurchaseSession,
  form: VisitForm,
): Promise<EarlierSave> {
  const { wxContactId, customerId, pendingOperation } = form;
  const query = { wxContactId, customerId, manualCompletion: modeOf(form) === "completion" };

  const match = { wxContactId, customerId, planTaskRef: form.nodes[0]?.planTaskRef };
  const flow = form.correction ? undefined : await session.visits.pendingPurchaseFlow(match);
  if (flow) {
    const visit = flow.activity.payload;
    if (visit.wxContactId !== wxContactId || (customerId && visit.customerId !== customerId)) {
      throw new Error("此前保存属于其他客户，请关闭并刷新记录");
    }
    // A flow can be finished without the stages.
    const read = await readCustomerStages(session.identity, query).catch(() => undefined);
    return {
      kind: "flow",
      flow,
      customer: read?.customerId === visit.customerId ? read : undefined,
    };
  }

  const found = await pendingPurchaseActivities(session, {
    ...query,
    taskRefs: refsOf(form.nodes),
  });
  const customer = found.context;
  const isWanted = ({ operation }: { operation: VisitEntry }) =>
    !pendingOperation || operation.idempotencyKey === pendingOperation.idempotencyKey;
  const decided = found.receipts.find(isWanted);
  if (decided?.receipt.receiptStatus === "COMMITTED") {
    return { kind: "committed", receipt: decided.receipt, customer: undefined };
  }
  if (!customer) {
    if (decided) return { kind: "refused", ...decided, customer };
    throw new Error(failureText(found.contextError, "客户信息暂不可用，请重新进入"));
  }

  const pending = found.entries.find(isWanted);
  if (pending) return { kind: "pending", operation: pending.operation, customer };
  if (pendingOperation && !decided) throw new Error("该待确认操作已变化，请关闭并刷新记录");
  if (found.unverifiedCount > 0) throw new Error("此前保存结果待核实，请关闭并刷新记录");
  return decided ? { kind: "refused", ...decided, customer } : { kind: "none", customer };
}
