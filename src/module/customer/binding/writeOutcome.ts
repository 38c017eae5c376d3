import { JxError, NetErrorType } from "@/core/http/errors";

/** A failure after which it is certain that nothing was written. */
export class NotWritten extends Error {}

/** Unless the server itself refused, a failed write may have taken effect all the same. */
export function isAnswerLost(error: unknown): boolean {
  if (error instanceof JxError) return error.type !== NetErrorType.BusinessError;
  return !(error instanceof NotWritten);
}
