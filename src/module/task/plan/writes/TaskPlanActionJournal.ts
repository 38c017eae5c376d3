import { randomUUID } from "@/core/platform/random";
import type { DeviceStorage } from "@/core/platform/types";
import { isUuid } from "@/core/reading/ids";
import { isSameJson } from "@/core/reading/json";
import { asStored, JOURNAL_LIMIT, openJournal } from "@/core/storage/journal";
import { sha256Hex } from "@/core/text/sha256";
import type { ActivityPayload } from "../../visitModel/activityPayload";
import {
  competes,
  isActivityAction,
  isJournalScope,
  PLAN_ACTIONS,
  type PlanAction,
  type PlanActionEntry,
  type PlanPayload,
} from "../protocol/planEntry";
import { isValidPayload } from "../protocol/planPayloadRules";
import { concludes, type PlanReceipt } from "../protocol/planReceipt";
import {
  type Arrangement,
  PurchaseFollowupWorkflow,
  purchaseFlowMatches,
} from "./PurchaseFollowupWorkflow";

const DAMAGED = "本地处理记录异常，请重试";

/**
 * The plan writes of one employee whose outcome the server hasn't confirmed. A write is recorded
 * here with its key before it is sent, and only a final receipt takes it out again. Entries never
 * expire and a damaged list is never repaired: to forget a key is to risk a second effect.
 */
export class TaskPlanActionJournal {
  /** The two-step saves of the same employee, with which no entry may compete. */
  readonly purchaseFlows: PurchaseFollowupWorkflow;
  private readonly journal;

  constructor(
    readonly scope: string,
    storage?: Pick<DeviceStorage, "getItem" | "setItem">,
    private readonly newKey: () => string = randomUUID,
  ) {
    if (!isJournalScope(scope)) throw new Error("任务身份暂不可用");
    this.purchaseFlows = new PurchaseFollowupWorkflow(scope, storage, newKey);
    this.journal = openJournal<PlanActionEntry>(
      `@workphone/task-plan-actions/v1/${sha256Hex(scope)}`,
      {
        storage,
        damaged: (cause) => {
          throw cause ?? new Error(DAMAGED);
        },
        check: (entries) => {
          if (!entries.every((entry) => isSound(entry, scope))) throw new Error(DAMAGED);
        },
      },
    );
  }

  /** Oldest first. */
  pending(): Promise<PlanActionEntry[]> {
    return this.journal.step(this.journal.read);
  }

  /**
   * Records a write under a new key. If an earlier one about the same subject is open, that one is
   * returned instead, whatever it contains: `samePlanIntent` says whether it is the same request.
   */
  prepare(
    action: PlanAction,
    payload: PlanPayload,
  ): Promise<{ operation: PlanActionEntry; existing: boolean }> {
    return this.journal.step(async () => {
      if (!isValidPayload(action, payload)) throw new Error("处理记录暂不可用");
      const entries = await this.journal.read();
      if (await this.matchingFlow(payload)) {
        throw new Error("该任务有待核实的回访安排，请先恢复原操作");
      }
      const earlier = entries.find((entry) => competes(entry, { action, payload }));
      if (earlier) return { operation: earlier, existing: true };

      const idempotencyKey = this.newKey();
      if (!isUuid(idempotencyKey) || entries.length >= JOURNAL_LIMIT) {
        throw new Error("处理记录暂不可用");
      }
      const operation = asStored<PlanActionEntry>({
        schemaVersion: 1,
        actorScope: this.scope,
        action,
        payload,
        idempotencyKey,
        createdAt: new Date().toISOString(),
      });
      await this.journal.write([...entries, operation]);
      return { operation, existing: false };
    });
  }

  /** Removes the entry that the receipt settles. */
  settle(receipt: PlanReceipt): Promise<void> {
    return this.journal.step(async () => {
      const entries = await this.journal.read();
      const entry = entries.find((one) => one.idempotencyKey === receipt.idempotencyKey);
      if (!entry || !concludes(receipt, entry)) throw new Error("处理回执不匹配，请重试查询");
      await this.journal.write(entries.filter((other) => other !== entry));
    });
  }

  /** Records a step of a two-step save, so that it is sent and settled like any other write. */
  restore(entry: PlanActionEntry): Promise<void> {
    return this.journal.step(async () => {
      const isStep = isActivityAction(entry.action) || entry.action === "followup/save";
      if (!isStep || !isSound(entry, this.scope)) throw new Error("回访恢复记录暂不可用");
      const entries = await this.journal.read();
      const stored = entries.find((one) => one.idempotencyKey === entry.idempotencyKey);
      if (stored) {
        if (!isSameJson(stored, entry)) throw new Error("回访恢复记录不匹配");
        return;
      }
      if (entries.length >= JOURNAL_LIMIT || entries.some((other) => competes(other, entry))) {
        throw new Error("该客户还有待核实的操作，请先处理原操作");
      }
      await this.journal.write([...entries, entry]);
    });
  }

  /** The customer's open two-step save, or a new one unless an entry competes with its visit. */
  preparePurchaseFlow(payload: ActivityPayload, followup: Arrangement) {
    return this.journal.step(async () => {
      const flow = await this.matchingFlow(payload);
      if (flow) return { flow, existing: true };
      const entries = await this.journal.read();
      if (entries.some((entry) => competes(entry, { action: "activity/save", payload }))) {
        throw new Error("该客户还有待核实的原操作，请先核实后再保存回访安排");
      }
      return this.purchaseFlows.prepare(payload, followup);
    });
  }

  /** The oldest open two-step save that a write about this customer or task has to wait for. */
  async matchingFlow(payload: PlanPayload) {
    const flows = await this.purchaseFlows.pending();
    return flows.find((flow) => purchaseFlowMatches(flow, payload));
  }
}

const isSound = (entry: Partial<PlanActionEntry> | null, scope: string) =>
  entry?.schemaVersion === 1 &&
  entry.actorScope === scope &&
  isUuid(entry.idempotencyKey) &&
  PLAN_ACTIONS.some((action) => action === entry.action) &&
  isValidPayload(entry.action, entry.payload);
