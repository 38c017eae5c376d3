import { planActorScope, type TaskIdentity } from "@/session/identity";
import { isCurrentIdentity } from "@/session/presentIdentity";
import { planContext } from "../plan/protocol/planApi";
import { TaskPlanStore } from "../plan/TaskPlanStore";
import { TaskPlanActionJournal } from "../plan/writes/TaskPlanActionJournal";
import type { VisitCustomer } from "../visitModel/activityPayload";
import type { PurchaseFollowupNode } from "../visitModel/purchaseFollowup";
import { demandIdentity } from "./purchaseIdentity";
import { VisitWrites } from "./VisitWrites";
import { purchaseActivityContext } from "./visitRecordApi";

/**
 * A sheet's own access to the task plan. It shares the stored journals with the plan view and with
 * other sheets, and in memory the flows that are running or being given up.
 */
export interface PurchaseSession {
  store: TaskPlanStore;
  visits: VisitWrites;
  journal: TaskPlanActionJournal;
  identity: TaskIdentity;
  /** The sheet is still open, under the login that opened it. */
  current(): boolean;
  actorScope: string;
}

/** Loads the plan's context, and the scope under which the phone keeps journals and drafts. */
export async function readPlanActor(identity: TaskIdentity, isCurrent: () => boolean) {
  demandIdentity(isCurrent());
  const context = await planContext(identity);
  demandIdentity(isCurrent());
  if (!context.tenantRef || !context.actorRef) throw new Error("任务身份暂不可用");
  return { context, actorScope: planActorScope(context.tenantRef, context.actorRef) };
}

/** The store acts only for as long as `isOpen` holds. */
export async function createPurchaseSession(
  identity: TaskIdentity,
  isOpen: () => boolean,
): Promise<PurchaseSession> {
  const current = () => isOpen() && isCurrentIdentity(identity);
  const { context, actorScope } = await readPlanActor(identity, current);
  const journal = new TaskPlanActionJournal(actorScope);
  const store = new TaskPlanStore(identity, journal, current);
  store.takeContext(context);
  return { store, visits: new VisitWrites(store), journal, identity, current, actorScope };
}

export interface CustomerQuery {
  wxContactId: string;
  customerId?: string | undefined;
  manualCompletion?: boolean;
}

export interface CustomerStages extends VisitCustomer {
  nodes: PurchaseFollowupNode[];
}

/**
 * The customer of a contact, and their current stages. The answer has been checked to match the
 * query. An id that the query left out may come as a number; payloads need strings.
 */
export async function readCustomerStages(
  identity: TaskIdentity,
  { wxContactId, customerId, manualCompletion }: CustomerQuery,
): Promise<CustomerStages> {
  const context = await purchaseActivityContext(identity, {
    wxContactId,
    customerId: customerId || undefined,
    manualCompletion: manualCompletion || undefined,
  });
  return { wxContactId, customerId: String(context.customerId), nodes: context.nodes };
}
