import { asDate, asRecord, asText, type Checked, flag, maybe } from "@/core/reading/answer";
import { aiTaskContract } from "@/session/api/taskContract";

export const readPlanContext = asRecord({
  /** Only `taskPlan: false` takes the plan view away. */
  capabilities: asRecord({ taskPlan: maybe(flag) }),
  tenantRef: asText,
  actorRef: asText,
  /** "NEW" opens the plan view for an employee who has never chosen. */
  defaultView: asText,
  /** An invalid one counts as missing: the AI task view then waits for the one it loads. */
  taskContract: maybe(aiTaskContract),
  taskCategoryProfile: asText,
  businessDate: asText,
  /** The server's time. */
  asOf: asDate,
});

export type TaskPlanContext = Checked<typeof readPlanContext>;
