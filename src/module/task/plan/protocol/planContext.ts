import { asDate, asRecord, asText, type Checked, flag, maybe } from "@/core/reading/answer";
import { type AiTaskContract, parseAiTaskContract } from "@/session/api/taskContract";

/** An invalid contract counts as missing: the AI task view then waits for the one it loads. */
function usableContract(sent: unknown): AiTaskContract | undefined {
  try {
    return parseAiTaskContract(sent);
  } catch {
    return undefined;
  }
}

export const readPlanContext = asRecord({
  /** Only `taskPlan: false` takes the plan view away. */
  capabilities: asRecord({ taskPlan: maybe(flag) }),
  tenantRef: asText,
  actorRef: asText,
  /** "NEW" opens the plan view for an employee who has never chosen. */
  defaultView: asText,
  taskContract: usableContract,
  taskCategoryProfile: asText,
  businessDate: asText,
  /** The server's time. */
  asOf: asDate,
});

export type TaskPlanContext = Checked<typeof readPlanContext>;
