import { JxError, NetErrorType } from "@/core/http/errors";

/** A failure after which it is certain that nothing was written. */
export class NotWritten extends Error {}

/** Without the server's own refusal, a write that failed may have had its effect all the same. */
export function isAnswerLost(error: unknown): boolean {
  if (error instanceof JxError) return error.type !== NetErrorType.BusinessError;
  return !(error instanceof NotWritten);
}
