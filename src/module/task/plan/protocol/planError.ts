/**
 * A refusal by the task plan service or by the app's own checks, a time-out, or an answer without
 * data. After the last two a write may have taken effect.
 */
export class TaskPlanError extends Error {
  override name = "TaskPlanError";

  constructor(
    readonly reasonCode: string,
    message?: string,
  ) {
    super(message || "任务暂不可用，请重试");
  }
}

/** Nothing for a failure that isn't the plan's own, such as a lost connection. */
export const reasonCodeOf = (failure: unknown): string | undefined =>
  failure instanceof TaskPlanError ? failure.reasonCode : undefined;
