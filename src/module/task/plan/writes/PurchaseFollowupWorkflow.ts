import { plainTime } from "@/core/date/parse";
import { randomUUID } from "@/core/platform/random";
import type { DeviceStorage } from "@/core/platform/types";
import { isUuid } from "@/core/reading/ids";
import { asStored, JOURNAL_LIMIT, openJournal } from "@/core/storage/journal";
import { sha256Hex } from "@/core/text/sha256";
import { WAITING_TYPES, type WaitingType } from "../../visitModel/activityDraft";
import type { ActivityPayload } from "../../visitModel/activityPayload";
import type { PlanActionEntry, VisitEntry } from "../protocol/planEntry";
import type { PlanReceipt } from "../protocol/planReceipt";

const DAMAGED = "本地回访安排记录异常，请重试核实";

/** The next follow-up that the employee arranges together with a visit. */
export type Arrangement = { waitingType: WaitingType; nextCheckAt: string; note?: string };

/** A visit and its next follow-up: two writes, one after the other. The marks say how far it is. */
export interface PurchaseFollowupFlow {
  schemaVersion: 1;
  actorScope: string;
  /** Also the idempotency key of the visit. */
  id: string;
  activity: VisitEntry;
  followup: Arrangement;
  followupIdempotencyKey: string;
  activityReceipt?: PlanReceipt;
  followupOperation?: PlanActionEntry;
  followupReceipt?: PlanReceipt;
  /** The task no longer allowed the follow-up, or the server refused it. */
  followupRejected?: boolean;
}

type FlowMarks = Pick<
  PurchaseFollowupFlow,
  "activityReceipt" | "followupOperation" | "followupReceipt" | "followupRejected"
>;

export interface FlowMatch {
  customerId?: string;
  wxContactId?: string;
  planTaskRef?: string;
}

/** A visit matches the flows of its customer; a write that names only a task, those of its task. */
export function purchaseFlowMatches(flow: PurchaseFollowupFlow, match: FlowMatch): boolean {
  const visit = flow.activity.payload;
  const shared = (["customerId", "wxContactId", "planTaskRef"] as const).find(
    (name) => visit[name] && match[name],
  );
  return shared !== undefined && visit[shared] === match[shared];
}

function validPurchaseFollowup(followup: Partial<Arrangement> | undefined): boolean {
  const { waitingType, nextCheckAt, note } = followup ?? {};
  return (
    WAITING_TYPES.some((type) => type === waitingType) &&
    typeof nextCheckAt === "string" &&
    !Number.isNaN(plainTime(nextCheckAt)) &&
    (!note || (typeof note === "string" && note.length <= 2000))
  );
}

/**
 * Keeps each two-step save in the phone's storage from the press until both steps are confirmed or
 * the follow-up is given up. Both keys are fixed at the start, so no step can take effect twice.
 */
export class PurchaseFollowupWorkflow {
  private readonly journal;

  constructor(
    private readonly scope: string,
    storage?: Pick<DeviceStorage, "getItem" | "setItem">,
    private readonly newKey: () => string = randomUUID,
  ) {
    this.journal = openJournal<PurchaseFollowupFlow>(
      `@workphone/purchase-followup-flow/v1/${sha256Hex(scope)}`,
      {
        storage,
        damaged: (cause) => {
          throw cause ?? new Error(DAMAGED);
        },
        check: (flows) => this.validate(flows),
      },
    );
  }

  /** Oldest first. */
  pending(): Promise<PurchaseFollowupFlow[]> {
    return this.journal.step(this.journal.read);
  }

  /** A customer has one flow at most: an existing one is returned, whatever it contains. */
  prepare(
    payload: ActivityPayload,
    followup: Arrangement,
  ): Promise<{ flow: PurchaseFollowupFlow; existing: boolean }> {
    return this.journal.step(async () => {
      if (!this.scope || !payload.planTaskRef || !validPurchaseFollowup(followup)) {
        throw new Error("请选择后续状态和有效的跟进日期");
      }
      const flows = await this.journal.read();
      const earlier = flows.find((flow) => purchaseFlowMatches(flow, payload));
      if (earlier) return { flow: earlier, existing: true };

      const id = this.newKey();
      const followupIdempotencyKey = this.newKey();
      if (!isUuid(id) || !isUuid(followupIdempotencyKey) || flows.length >= JOURNAL_LIMIT) {
        throw new Error("回访安排暂不可保存，请重试");
      }
      const owner = { schemaVersion: 1, actorScope: this.scope } as const;
      const createdAt = new Date().toISOString();
      const flow = asStored<PurchaseFollowupFlow>({
        ...owner,
        id,
        activity: { ...owner, action: "activity/save", payload, idempotencyKey: id, createdAt },
        followup,
        followupIdempotencyKey,
      });
      await this.journal.write([...flows, flow]);
      return { flow, existing: false };
    });
  }

  update(id: string, marks: FlowMarks): Promise<PurchaseFollowupFlow> {
    return this.change(id, (flow) => {
      if (!flow) throw new Error("回访安排记录已变化，请重新进入");
      return { ...flow, ...marks };
    });
  }

  /** Restarts a refused follow-up under a new key, unchanged unless `followup` is given. */
  reviseFollowup(id: string, followup?: Arrangement): Promise<PurchaseFollowupFlow> {
    return this.change(id, (flow) => {
      if (!flow || !isFollowupRefused(flow)) throw new Error("原后续安排仍待核实，暂不能修改");
      if (followup && !validPurchaseFollowup(followup)) throw new Error("请选择有效的后续安排");
      const followupIdempotencyKey = this.newKey();
      if (!isUuid(followupIdempotencyKey)) throw new Error("后续安排暂不可保存");
      return {
        ...flow,
        followup: followup ?? flow.followup,
        followupIdempotencyKey,
        followupOperation: undefined,
        followupRejected: undefined,
      };
    });
  }

  /** Gives up a refused follow-up. The visit stays on the server. */
  abandonFollowup(id: string): Promise<void> {
    return this.drop(id, isFollowupRefused, "后续安排结果仍待核实，不能放弃");
  }

  /** `force` is for a flow whose visit was refused. */
  remove(id: string, force = false): Promise<void> {
    const isOver = (flow: PurchaseFollowupFlow) => force || !!flow.followupReceipt;
    return this.drop(id, isOver, "回访安排结果仍待核实，请先重试");
  }

  private change(
    id: string,
    edit: (flow: PurchaseFollowupFlow | undefined) => PurchaseFollowupFlow,
  ): Promise<PurchaseFollowupFlow> {
    return this.journal.step(async () => {
      const flows = await this.journal.read();
      const changed = asStored(edit(flows.find((flow) => flow.id === id)));
      this.validate([changed]);
      await this.journal.write(flows.map((flow) => (flow.id === id ? changed : flow)));
      return changed;
    });
  }

  private drop(id: string, mayGo: (flow: PurchaseFollowupFlow) => boolean, refusal: string) {
    return this.journal.step(async () => {
      const flows = await this.journal.read();
      const flow = flows.find((other) => other.id === id);
      if (!flow) return;
      if (!mayGo(flow)) throw new Error(refusal);
      await this.journal.write(flows.filter((other) => other !== flow));
    });
  }

  private validate(flows: PurchaseFollowupFlow[]): void {
    if (!flows.every((flow) => isSound(flow, this.scope))) throw new Error(DAMAGED);
  }
}

/** The visit is saved and its follow-up isn't: it can be changed and sent again, or given up. */
export const isFollowupRefused = (flow: PurchaseFollowupFlow) =>
  !!flow.activityReceipt && !!flow.followupRejected && !flow.followupReceipt;

function isSound(flow: Partial<PurchaseFollowupFlow> | null, scope: string): boolean {
  if (flow?.schemaVersion !== 1 || flow.actorScope !== scope) return false;
  const { id, activity, activityReceipt, followupOperation, followupReceipt } = flow;
  const followupKey = flow.followupIdempotencyKey;
  const task = activity?.payload?.planTaskRef;
  if (!isUuid(id) || !isUuid(followupKey) || !task) return false;

  const isWrite = (write: PlanActionEntry, action: string, key: string) =>
    write.actorScope === scope && write.action === action && write.idempotencyKey === key;
  const confirms = (receipt: PlanReceipt, key: string) =>
    receipt.receiptStatus === "COMMITTED" && receipt.idempotencyKey === key;
  return (
    isWrite(activity, "activity/save", id) &&
    validPurchaseFollowup(flow.followup) &&
    (!activityReceipt ||
      (confirms(activityReceipt, id) &&
        activityReceipt.recordRef === activity.payload.recordRef)) &&
    (!followupOperation ||
      (!!activityReceipt &&
        isWrite(followupOperation, "followup/save", followupKey) &&
        followupOperation.payload?.planTaskRef === task)) &&
    (!followupReceipt || (!!followupOperation && confirms(followupReceipt, followupKey)))
  );
}
