import type { PlanIdentity } from "@/session/identity";
import { planReceipt, planWrite } from "../plan/protocol/planApi";
import { type PlanActionEntry, type PlanPayload, samePlanIntent } from "../plan/protocol/planEntry";
import { TaskPlanActionJournal } from "../plan/writes/TaskPlanActionJournal";

const ACTION = "progress/confirm";

export interface Confirmer {
  identity: PlanIdentity;
  actorScope: string;
  /** The login is still the one that pressed. */
  sameActor(): boolean;
  /** Brings the list up to date with what the server has decided. */
  reload(): Promise<unknown>;
}

/**
 * Confirms one completion item of a task, exactly once: the write is recorded before it is sent,
 * and an earlier one about the same opportunity is settled first. Returns a message for the
 * employee, if there is one to show, and rejects with one on failure.
 */
export async function confirmProgress(
  payload: PlanPayload,
  { identity, actorScope, sameActor, reload }: Confirmer,
): Promise<string | undefined> {
  const journal = new TaskPlanActionJournal(actorScope);
  const { operation, existing } = await journal.prepare(ACTION, payload);
  const { idempotencyKey } = operation;
  if (!sameActor()) return;

  let receipt = existing ? await planReceipt(identity, idempotencyKey) : undefined;
  if (!sameActor()) return;

  const isSame = samePlanIntent(operation, ACTION, payload);
  if (!receipt || receipt.receiptStatus === "NOT_FOUND") {
    if (!isSame && !isOutdated(operation, payload)) throw new Error("请先核实上一次操作");
    receipt = await planWrite(identity, ACTION, { ...operation.payload, idempotencyKey });
    if (!sameActor()) return;
  }

  const isCommitted = receipt.receiptStatus === "COMMITTED";
  const isOfOther = receipt.completionOpportunityId !== payload.completionOpportunityId;
  if (receipt.idempotencyKey !== idempotencyKey || (isCommitted && isOfOther)) {
    throw new Error("处理结果待核实，请重试");
  }
  await journal.settle(receipt);
  await reload();
  if (!isCommitted) throw new Error("事项已更新，请核对后再操作");
  return isSame ? undefined : "已核实上一次操作，请按最新待办继续处理";
}

/**
 * No button repeats the recorded write any more, so no press could ever settle it. It may still be
 * on its way, so it isn't dropped but sent again: the server's refusal settles it.
 */
const isOutdated = ({ payload }: PlanActionEntry, pressed: PlanPayload) =>
  payload.expectedCompletionVersion !== pressed.expectedCompletionVersion;
