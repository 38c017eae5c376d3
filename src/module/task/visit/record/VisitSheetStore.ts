/*
 * Holds the state of one visit sheet and leads it through phases. `open` must run first: it makes
 * the session, looks for an earlier save and enters editing, awaiting, saved or locked. A save
 * goes through `write`, which allows one step at a time, and its result through `handleFlowResult`
 * to `conclude`, which either leaves the sheet or takes a refusal back to editing. If the outcome
 * is unknown the sheet awaits, and `query` settles it. Awaited steps check the session or login
 * again, because either can end meanwhile.
 */
import { makeAutoObservable, observableRef } from "mobx";
import { failureText } from "@/core/reading/failureText";
import { isCurrentIdentity, presentIdentity } from "@/session/presentIdentity";
import type { PlanActionEntry, VisitEntry } from "../../plan/protocol/planEntry";
import type { PlanReceipt } from "../../plan/protocol/planReceipt";
import {
  isFollowupRefused,
  type PurchaseFollowupFlow,
} from "../../plan/writes/PurchaseFollowupWorkflow";
import { restoreActivityDraft } from "../../visitModel/activityDraft";
import {
  type ActivityPayload,
  STAGE_LIMIT,
  TOO_MANY_STAGES,
  type VisitCustomer,
} from "../../visitModel/activityPayload";
import { draftKey } from "../../visitModel/storedDrafts";
import type { PurchaseFlowResult } from "../purchaseFlowRun";
import { demandIdentity } from "../purchaseIdentity";
import {
  type CustomerStages,
  createPurchaseSession,
  type PurchaseSession,
  readCustomerStages,
} from "../purchaseSession";
import { communicated, type DraftEdit, notReached, toggleStage } from "./draftEdits";
import { findEarlierSave } from "./earlierSave";
import { presentCorrection } from "./presentCorrection";
import { VisitDraft } from "./VisitDraft";
import {
  belongsInForm,
  draftOfFlow,
  modeOf,
  refsOf,
  rootOf,
  stagesOfForm,
  type VisitForm,
} from "./visitForm";
import { progressOf, type VisitPhase } from "./visitPhase";
import { arrangementOf, type VisitRequest, visitRequest } from "./visitRequest";
import {
  CHECK_RESTORED,
  FLOW_PROGRESS,
  LOCKED_UNTIL_KNOWN,
  rejectedActivityMessage,
} from "./visitTexts";

export interface VisitOpener {
  /**
   * Called when the sheet leaves by itself or through `close`, but not by `dispose`.
   */
  onClose(): void;
  /** At most once, just before `onClose`. */
  onSaved?(receipt: PlanReceipt): void;
  /** An earlier action on one of the stages has been settled here. */
  onTaskChanged?(): void;
}

/**
 * The visit sheet without its UI. It never sends a visit while an earlier one of the customer is
 * open, and it re-sends a save only from the journal: a second press of save is another visit.
 */
export class VisitSheetStore {
  /**
   * While verifying, the form can be neither edited nor queried. Phases are replaced whole and
   * never changed in place.
   */
  phase: VisitPhase = { name: "verifying" };
  message = "";
  readonly draft: VisitDraft;
  readonly mode;

  /**
   * Both values keep other steps out, but only "write" shows as busy.
   */
  private running: "write" | "close" | undefined;
  /**
   * Never becomes true again, so a closed sheet can't be reused.
   */
  private isOpen = true;
  /**
   * Taken when the sheet is created. After another login the sheet stays tied to the old one and
   * stops reacting.
   */
  private readonly identity = presentIdentity();
  /**
   * Set by `open`. Until then `write` does nothing.
   */
  private session: PurchaseSession | undefined;
  /** The customer's ids, once the server has confirmed them. */
  private customer: VisitCustomer | undefined;
  /**
   * Starts as the form's correction and is replaced by the freshly presented one before editing
   * begins. Saves send this one, not the form's.
   */
  private correction;
  /** The saved visit's receipt, set even while its follow-up is still open. */
  private savedVisit: PlanReceipt | undefined;

  constructor(
    readonly form: VisitForm,
    private readonly opener: VisitOpener,
  ) {
    this.mode = modeOf(form);
    this.draft = new VisitDraft(form);
    this.correction = form.correction;
    // `session` needn't be observable: `openAction` reads the phase first, and the phase becomes
    // editing only after `open` has set the session. With autoBind the methods can be handed over
    // as plain callbacks.
    makeAutoObservable<this, Unobserved>(
      this,
      {
        phase: observableRef,
        form: false,
        opener: false,
        identity: false,
        session: false,
        customer: false,
        correction: false,
        savedVisit: false,
      },
      { autoBind: true },
    );
  }

  get busy(): boolean {
    return this.running === "write";
  }

  get editable(): boolean {
    return this.phase.name === "editing" && !this.busy && this.isCurrent();
  }

  /**
   * An awaiting sheet holds either a flow, which can carry a follow-up, or a single operation.
   * This is undefined for the latter.
   */
  get pendingFlow(): PurchaseFollowupFlow | undefined {
    return this.phase.name === "awaiting" ? this.phase.flow : undefined;
  }

  get hasRefusedFollowup(): boolean {
    return !!this.pendingFlow && isFollowupRefused(this.pendingFlow);
  }

  /** Of a saved visit only the refused follow-up's day and waiting type can be changed. */
  get followupEditable(): boolean {
    // A refused follow-up belongs to an awaiting sheet, where `editable` is false, so it needs its
    // own check.
    return this.hasRefusedFollowup ? !this.busy && this.isCurrent() : this.editable;
  }

  /** An action on one of the visit's stages that has to be settled before the visit can be sent. */
  get openAction(): PlanActionEntry | undefined {
    // Outside editing the visit either can't be sent or already has been, so no action stands in
    // its way.
    if (this.phase.name !== "editing") return undefined;
    const { involved } = this.draft.values;
    return this.session?.store.pendingPlanOperations.find(
      ({ payload }) => !!payload.planTaskRef && involved.includes(payload.planTaskRef),
    );
  }

  /** The main stage of this visit. */
  get currentStage() {
    // The stage of a visit already sent comes first, then the card's own, then the first one
    // ticked. The result is undefined if the draft's stages don't include it.
    const ref =
      this.pendingFlow?.activity.payload.planTaskRef ??
      this.form.nodes[0]?.planTaskRef ??
      this.draft.values.involved[0];
    return this.draft.stages.find((stage) => stage.planTaskRef === ref);
  }

  /**
   * A change outside editing is dropped silently. An accepted one clears the message, which spoke
   * of the earlier input.
   */
  update(change: DraftEdit): void {
    if (!this.editable) return;
    this.draft.edit(change);
    this.message = "";
  }

  updateFollowup(change: Pick<DraftEdit, "waitingType" | "nextDate">): void {
    if (!this.followupEditable) return;
    // `update` would ignore the change here, as the sheet is awaiting. The new day or type is laid
    // over the shown values, where `query` picks it up.
    if (this.hasRefusedFollowup) this.draft.show({ ...this.draft.values, ...change });
    else this.draft.edit(change);
    this.message = "";
  }

  chooseResult(result: string): void {
    const { values } = this.draft;
    const alone = refsOf(this.currentStage ? [this.currentStage] : []);
    // A completion keeps each ticked stage when the customer wasn't reached. Other forms fall back
    // to the main stage: with a and b ticked and no card stage, only a remains.
    const involved = this.mode === "completion" ? values.involved : alone;
    this.update(result === "NOT_REACHED" ? notReached(involved) : communicated(values));
  }

  selectNode(planTaskRef: string): void {
    const change = toggleStage(this.draft.values, planTaskRef);
    // Counts the stages after the toggle. At exactly STAGE_LIMIT one can still be removed, while
    // one more only brings the message. Corrections are exempt.
    const isTooMany = this.mode !== "correction" && change.involved.length > STAGE_LIMIT;
    if (isTooMany) this.message = TOO_MANY_STAGES;
    else this.update(change);
  }

  /** Once, when the sheet appears. */
  async open(): Promise<void> {
    try {
      const session = await createPurchaseSession(this.identity, () => this.isOpen);
      // Kept before the next request, so that `dispose` can release it even if the rest of `open`
      // fails.
      this.session = session;
      const earlier = await findEarlierSave(session, this.form);
      await session.store.syncPendingPlans();
      // The sheet may have been closed, or the login changed, during the requests above. Nothing
      // found for the old login may be shown then.
      demandIdentity(session.current());
      // Has to come before the switch, because it sets the key under which `beginEditing` looks
      // for the stored draft.
      if (earlier.customer) this.confirmCustomer(session, earlier.customer);
      switch (earlier.kind) {
        case "flow":
          this.draft.show(draftOfFlow(earlier.flow), earlier.customer?.nodes);
          return this.awaitFlow(earlier.flow, LOCKED_UNTIL_KNOWN);
        case "committed":
          return this.showSaved(earlier.receipt);
        case "pending":
          return this.awaitOperation(earlier.operation, LOCKED_UNTIL_KNOWN);
        case "refused": {
          const { receipt, operation, customer } = earlier;
          const message = rejectedActivityMessage(receipt.reasonCode);
          // Without a confirmed customer there are no stages to edit against, so only the refusal
          // is shown.
          if (!customer) return this.enter({ name: "locked" }, message);
          // Shows the refused content first. `beginEditing` then decides whether it may stay in
          // this form.
          this.draft.show(restoreActivityDraft(operation.payload));
          // The await keeps a failure inside this try, so the sheet gets locked. Returning the
          // bare promise would let it escape to the caller.
          return await this.beginEditing(session, customer, message, operation.payload);
        }
        case "none":
          return await this.beginEditing(session, earlier.customer, "");
      }
    } catch (error) {
      this.enter({ name: "locked" }, failureText(error, "回访暂不可用，请重新打开"));
    }
  }

  /**
   * Settles the action in the way without sending the visit. If it is still open afterwards,
   * `catchUp` does nothing and the button can be pressed again.
   */
  async retryOpenAction(): Promise<void> {
    const { openAction } = this;
    if (!openAction) return;
    await this.write("上次操作结果仍待确认，请重试查询", async (session) => {
      await session.store.resumePlan(openAction);
      this.tell(session.store.feedback);
      await this.catchUp(session);
    });
  }

  async save(): Promise<void> {
    // `editable` covers a running write but not a running close, hence the second check.
    if (!this.editable || this.running) return;
    let request: VisitRequest;
    try {
      const form = { ...this.form, correction: this.correction };
      // Built before `write` starts. Input that can't be sent only sets the message, and the form
      // stays editable.
      request = visitRequest(form, this.draft.values, this.draft.stages, this.customer);
    } catch (error) {
      this.message = failureText(error);
      return;
    }
    const { payload, followup } = request;
    // Remembered before the attempt, which may settle this action and then fail. `openAction`
    // would be empty by then, and nothing would show that the stages need reading again.
    const { openAction } = this;
    await this.write("保存结果待确认，请查询结果", async (session) => {
      const action = this.correction ? "activity/correct" : "activity/save";
      try {
        // The stored draft must match this visit, or it couldn't be recognised as saved later.
        await this.draft.store();
        const result = await session.visits.writePurchaseActivity(action, payload, followup);
        await this.handleFlowResult(session, result, payload);
      } catch (error) {
        // Comes before `catchUp`, which works only in the editing phase that this may bring back.
        await this.recover(session, failureText(error, "保存结果待确认，请查询结果"));
        if (openAction) await this.catchUp(session);
      }
    });
  }

  /** Finds out what became of the open save, and sends again what never arrived. */
  async query(): Promise<void> {
    // Kept for the whole step, so the result is handled against the same save even if the phase
    // changes.
    const { phase } = this;
    if (phase.name !== "awaiting") return;
    await this.write("保存结果待确认，请继续查询", async (session) => {
      const { visits } = session;
      // A save without a flow has no follow-up, so its receipt is already the final answer.
      if (!phase.flow) {
        const receipt = await visits.resumeActivity(phase.operation);
        return this.conclude(session, receipt, phase.operation.payload);
      }
      // Only a refused follow-up is sent with the values now on the sheet. Otherwise the flow goes
      // on with the arrangement it has stored.
      const revised = this.hasRefusedFollowup ? arrangementOf(this.draft.values) : undefined;
      // Thrown inside `write`, so it becomes the message, and the sheet goes on awaiting.
      if (this.hasRefusedFollowup && !revised) throw new Error("请核对后续状态并选择下次跟进日期");
      const result = await visits.resumePurchaseFlow(phase.flow, revised);
      await this.handleFlowResult(session, result, phase.flow.activity.payload);
    });
  }

  /** Gives up a refused follow-up; the visit stays. */
  async keepActivityOnly(): Promise<void> {
    const flow = this.pendingFlow;
    // The visit's own receipt is needed to finish as saved once the flow is gone.
    const receipt = flow?.activityReceipt;
    if (!flow || !receipt || !this.hasRefusedFollowup) return;
    await this.write("暂未完成，请稍后重试", async (session) => {
      // If the flow couldn't be given up, the sheet keeps awaiting, and either button can be tried
      // again.
      if (!(await session.visits.abandonPurchaseFollowup(flow.id))) {
        throw new Error("暂未完成，请稍后重试保留本次回访");
      }
      await this.conclude(session, receipt, flow.activity.payload);
    });
  }

  async close(): Promise<void> {
    if (this.running || !this.isOpen) return;
    this.running = "close";
    try {
      // An awaiting sheet shows what was already sent, and storing it would offer the same visit
      // again as a draft. After another login nothing is stored either, but the sheet may still
      // close.
      if (this.phase.name !== "awaiting" && this.isCurrent()) await this.draft.store();
      this.leave();
    } catch {
      // `leave` wasn't reached, so the sheet is still open with its input.
      this.tell("草稿暂未保存，请稍后重试关闭，输入内容仍保留");
    } finally {
      this.endStep();
    }
  }

  /**
   * Ends the sheet without telling the opener. Steps still running find it no longer current and
   * leave its state alone.
   */
  dispose(): void {
    this.isOpen = false;
    this.session?.store.dispose();
  }

  private isCurrent(): boolean {
    return this.isOpen && isCurrentIdentity(this.identity);
  }

  /** One at a time, and the sheet can't be closed meanwhile. */
  private async write(fallback: string, step: (session: PurchaseSession) => Promise<void>) {
    // A second press during a step is dropped, not queued.
    if (this.running || !this.session || !this.isCurrent()) return;
    this.running = "write";
    this.message = "";
    try {
      await step(this.session);
    } catch (error) {
      // Shows nothing after another login, though the step is ended all the same.
      this.tell(failureText(error, fallback));
    } finally {
      this.endStep();
    }
  }

  private async handleFlowResult(
    session: PurchaseSession,
    { status, flowId, activityReceipt, message }: PurchaseFlowResult,
    payload: ActivityPayload,
  ): Promise<void> {
    demandIdentity(session.current());
    const { visits } = session;
    // The visit can be committed while its follow-up is refused or unknown. Keeping the receipt
    // here lets a later close still report the visit as saved.
    if (flowId && activityReceipt?.receiptStatus === "COMMITTED") {
      this.savedVisit = activityReceipt;
      // Only when the follow-up is done as well. Until then the flow must stay open so it can be
      // resumed.
      if (status === "COMMITTED") await visits.acknowledgePurchaseFlow(flowId);
    }
    if (status === "COMMITTED" || status === "REJECTED") {
      return this.conclude(session, activityReceipt, payload);
    }

    const unknown = "保存结果待确认，请查询上次保存结果";
    // The status leaves something open, so the journal decides what the sheet waits for: first a
    // flow, then a single operation.
    const flow = await visits.pendingPurchaseFlow(payload);
    const operation = flow ? undefined : await visits.pendingActivity(payload);
    demandIdentity(session.current());
    if (flow) this.enter({ name: "awaiting", flow }, message ?? FLOW_PROGRESS[status] ?? unknown);
    else if (operation && status === "PENDING") this.awaitOperation(operation, unknown);
    else throw new Error("保存结果待确认，请关闭并重新进入核实");
  }

  /** After a failed save, the journals show whether anything may have been sent. */
  private async recover(session: PurchaseSession, failure: string): Promise<void> {
    // A save is looked up by customer, so without a confirmed one the phase stays as it is.
    const { customer } = this;
    if (!customer || !session.current()) return;
    const { visits } = session;
    try {
      // Corrections are sent without a flow, so only the single operations are searched for them.
      const flow = this.correction ? undefined : await visits.pendingPurchaseFlow(customer);
      const operation = flow ? undefined : await visits.pendingActivity(customer);
      if (!session.current()) return;
      if (flow) this.awaitFlow(flow, failure);
      else if (operation) this.awaitOperation(operation, failure);
      else this.enter({ name: this.savedVisit ? "locked" : "editing" }, failure);
    } catch {
      // With the journals unreadable it is unknown whether the visit was sent. Verifying allows
      // neither editing nor querying, so it can't go out twice.
      if (session.current()) this.enter({ name: "verifying" }, failure);
    }
  }

  /** Handles the server's final answer to a visit. */
  private async conclude(
    session: PurchaseSession,
    receipt: PlanReceipt | undefined,
    payload: ActivityPayload,
  ): Promise<void> {
    demandIdentity(session.current());
    // Without a receipt neither success nor refusal is certain, so the sheet keeps its phase and
    // asks for another query.
    if (!receipt) throw new Error("保存结果待确认，请重试查询");
    if (receipt.receiptStatus !== "COMMITTED") return this.takeRefusal(session, receipt, payload);

    this.showSaved(receipt);
    const isCompleted = (ref: string) =>
      receipt.taskResults?.some(
        (result) => result.planTaskRef === ref && result.completionDisposition === "COMPLETED",
      );
    const { involved } = this.draft.values;
    // With a and b ticked and only a completed, the sheet stays open to show the result. The
    // length check is needed because `every` is true for an empty list.
    if (this.mode === "completion" && !(involved.length > 0 && involved.every(isCompleted))) {
      this.tell("确认记录已保存，部分回访阶段尚未完成，请核对下方结果。");
    } else this.leave();
  }

  /** The stages may have changed, and caused the refusal, so they are read again. */
  private async takeRefusal(
    session: PurchaseSession,
    { reasonCode }: PlanReceipt,
    payload: ActivityPayload,
  ): Promise<void> {
    const message = rejectedActivityMessage(reasonCode);
    // Locked before the stages are read, so the refusal is shown, and nothing can be edited, even
    // if that reading fails.
    this.enter({ name: "locked" }, message);
    try {
      const customer = await this.readStages(session);
      this.confirmCustomer(session, customer);
      await this.beginEditing(session, customer, message, payload);
    } catch {
      // The form stays locked under the refusal's text, and its draft stays stored.
    }
  }

  /** Reads the stages again once an action on one is settled, or the next save would be refused. */
  private async catchUp(session: PurchaseSession): Promise<void> {
    // Does nothing while the action is still open, or once the sheet has moved on to another
    // phase.
    if (this.phase.name !== "editing" || this.openAction) return;
    // The action is settled whatever becomes of the next request, so the opener is told first.
    this.opener.onTaskChanged?.();
    // If the reading fails, the draft keeps its old stages and the sheet remains usable.
    const customer = await this.readStages(session).catch(() => undefined);
    if (customer) this.draft.fitTo(stagesOfForm(this.form, customer.nodes));
  }

  private async readStages(session: PurchaseSession): Promise<CustomerStages> {
    // Prefers the confirmed ids. The form's own may lack the customer, as when the history opens
    // the sheet.
    const customer = await readCustomerStages(this.identity, {
      ...(this.customer ?? this.form),
      manualCompletion: this.mode === "completion",
    });
    demandIdentity(session.current());
    return customer;
  }

  /** Starts with a refused save's content if that fits this form, else with the stored draft. */
  private async beginEditing(
    session: PurchaseSession,
    customer: CustomerStages,
    message: string,
    refused?: ActivityPayload,
  ): Promise<void> {
    let notice = message;
    // Refused content that belongs here is newer than the stored draft and stays. Otherwise the
    // stored draft takes over, and the employee may be asked to check it.
    if (refused && belongsInForm(refused, this.form, customer)) this.draft.holdRefused();
    else if ((await this.draft.takeOverStored()) && !this.correction) notice += CHECK_RESTORED;
    // Skipped when there is no correction, since `&&=` then neither evaluates nor awaits the right
    // side.
    this.correction &&= await presentCorrection(this.identity, customer, this.correction);
    demandIdentity(session.current());
    // Comes after the content has been settled, because the ticks are fitted to the stages just
    // read. Only then does the form become editable.
    this.draft.fitTo(stagesOfForm(this.form, customer.nodes));
    this.enter({ name: "editing" }, notice);
  }

  private confirmCustomer({ actorScope }: PurchaseSession, read: VisitCustomer): void {
    const { nodes, correction, quickCompletion } = this.form;
    this.customer = { wxContactId: read.wxContactId, customerId: read.customerId };
    // Separates drafts by login, customer, card stage and kind of form. A correction uses its root
    // record, a quick completion "complete" and any other form "new", so a half-written correction
    // never turns up in a new visit.
    this.draft.key = draftKey({
      ...this.customer,
      actorScope,
      planTaskRef: nodes[0]?.planTaskRef,
      form: (correction && rootOf(correction)) || (quickCompletion ? "complete" : "new"),
    });
  }

  private awaitFlow(flow: PurchaseFollowupFlow, whileUnknown: string): void {
    // Doesn't replace a receipt the sheet already has.
    this.savedVisit ??= flow.activityReceipt;
    this.enter({ name: "awaiting", flow }, FLOW_PROGRESS[progressOf(flow)] ?? whileUnknown);
  }

  private awaitOperation(operation: VisitEntry, message: string): void {
    this.draft.show(restoreActivityDraft(operation.payload));
    this.enter({ name: "awaiting", operation }, message);
  }

  private showSaved(receipt: PlanReceipt): void {
    this.savedVisit = receipt;
    this.enter({ name: "saved", receipt }, "");
  }

  /**
   * Sets the phase and its text together, so that no message outlives the phase it explains.
   * Unlike `tell` it doesn't check the login, which is left to the callers.
   */
  private enter(phase: VisitPhase, message: string): void {
    this.phase = phase;
    this.message = message;
  }

  private tell(message: string): void {
    if (this.isCurrent()) this.message = message;
  }

  /**
   * A method of its own because code after an await runs outside the MobX action that started it.
   */
  private endStep(): void {
    this.running = undefined;
  }

  private leave(): void {
    // Comes first, so that a further `close` returns at once and the opener isn't told twice.
    this.dispose();
    if (this.savedVisit) this.opener.onSaved?.(this.savedVisit);
    this.opener.onClose();
  }
}

/**
 * MobX's types don't see private members, so their names must be passed along for the overrides to
 * be accepted.
 */
type Unobserved = "opener" | "identity" | "session" | "customer" | "correction" | "savedVisit";
