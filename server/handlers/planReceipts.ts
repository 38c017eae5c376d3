import { type Call, type Fields, Refusal, text } from "../call";
import { planRevisionOf, summaryOf } from "../world/plan";
import { isOwnPhone } from "./contactFields";

/** A refusal of the plan service, which names its reason in `data`. */
export class PlanRefusal extends Refusal {
  constructor(
    readonly reasonCode: string,
    msg: string,
    more: Fields = {},
  ) {
    super(msg, { data: { reasonCode, ...more } });
  }
}

/** The caller's staff id. Every call to the plan service must also name the session's phone. */
export function plannerOf(call: Call): number {
  if (isOwnPhone(call)) return call.session.staff.staffId;
  throw new PlanRefusal("DEVICE_BINDING_CHANGED", "工作机绑定已变化，请重新进入");
}

/**
 * Runs a plan write once for its key and returns its receipt, including the fields that `effect`
 * returns. If `effect` throws a `PlanRefusal`, that leaves a receipt too: "REJECTED", for good.
 */
export function withReceipt(call: Call, effect: () => Fields) {
  const { world, body, once } = call;
  const staffId = plannerOf(call);
  const idempotencyKey = text(body, "idempotencyKey");
  const named = { idempotencyKey, planTaskRef: body.planTaskRef };
  return once(idempotencyKey, () => {
    try {
      const own = effect();
      const after = { summary: summaryOf(world, staffId), eventId: planRevisionOf(world, staffId) };
      return { ...named, receiptStatus: "COMMITTED", ...after, ...own };
    } catch (error) {
      if (!(error instanceof PlanRefusal)) throw error;
      throw new PlanRefusal(error.reasonCode, error.message, {
        ...named,
        receiptStatus: "REJECTED",
      });
    }
  });
}

export function planReceipt(call: Call) {
  plannerOf(call);
  const idempotencyKey = text(call.body, "idempotencyKey");
  const outcome = call.outcomeOf(idempotencyKey);
  if (outcome?.refusal) throw outcome.refusal;
  return outcome?.answer ?? { idempotencyKey, receiptStatus: "NOT_FOUND" };
}
