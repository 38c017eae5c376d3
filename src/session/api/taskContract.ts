import { type Checked, oneOf, parse, record, rule, where } from "@/core/reading/answer";
import { isVersion64 } from "@/core/reading/ids";

// The task contract: which kind of AI tasks the server hands out to this employee, and how the app
// reads them.

export class AiTaskContractError extends Error {
  override name = "AiTaskContractError";
  readonly code = "TASK_CONTRACT_INVALID";

  constructor() {
    super("任务状态暂不可用，请刷新重试");
  }
}

const version = rule(isVersion64);

/** Reads this one value; any other counts as absent. */
const only =
  <const T>(value: T) =>
  (sent: unknown): T | undefined =>
    sent === value ? value : undefined;

const protocol = oneOf(["LEGACY_QNDA", "SNAPSHOT_V1", "UNIFIED_V1"]);

/** Contracts are compared by their JSON, so the order of the fields matters. */
export const aiTaskContract = where(
  record({
    schemaVersion: oneOf([1]),
    mode: oneOf(["LEGACY_QNDA", "GOVERNED"]),
    modeEpoch: version,
    visibleVersion: version,
    transitionState: oneOf([
      "UNMANAGED",
      "PREPARED",
      "QUIESCING",
      "STAGING_GOVERNED",
      "ACTIVE",
      "ROLLBACK",
      "ROLLED_BACK",
      "PAUSED",
      "SUPERSEDED",
    ]),
    /** Absent means enabled. */
    unrepliedReminderEnabled: only(false),
    taskCategoryProfile: only("RENKA_V1"),
    employeeReadProtocol: (sent) => (sent === undefined ? undefined : protocol(sent)),
  }),
  // Once tasks are managed, a version of them is visible.
  ({ transitionState, visibleVersion }) =>
    transitionState === "UNMANAGED" || visibleVersion !== "0",
);

export type AiTaskContract = Checked<typeof aiTaskContract>;

export const parseAiTaskContract = (value: unknown): AiTaskContract =>
  parse(aiTaskContract, value, () => new AiTaskContractError());

export type TaskPresentationMode = "LEGACY_QNDA" | "GOVERNED_MVR" | "UNIFIED_V1";

export function taskPresentationMode(contract: AiTaskContract): TaskPresentationMode {
  const { employeeReadProtocol, transitionState, mode } = contract;
  if (employeeReadProtocol === "SNAPSHOT_V1") return "GOVERNED_MVR";
  if (employeeReadProtocol) return employeeReadProtocol;
  if (transitionState !== "UNMANAGED") return "UNIFIED_V1";
  return mode === "LEGACY_QNDA" ? "LEGACY_QNDA" : "GOVERNED_MVR";
}

/** What a contract asks of the app, whatever version of the tasks is visible. */
export function taskContractIdentity(contract: AiTaskContract): string {
  const { mode, modeEpoch, transitionState, employeeReadProtocol = "" } = contract;
  const parts: string[] = [mode, modeEpoch, transitionState, employeeReadProtocol];
  if (contract.taskCategoryProfile) parts.push(contract.taskCategoryProfile);
  if (contract.unrepliedReminderEnabled === false) parts.push("unreplied-off");
  return parts.join(":");
}

export const AI_TASK_CATEGORIES = ["ACTIVATION", "FULFILLMENT", "REPURCHASE"] as const;

/** Filters promised follow-ups, except invitations to the shop, which have their own filter. */
export const AI_TASK_EXCLUDE_INVITE_VISIT_SUBTYPE = "__exclude_invite_visit__";
