import { JxError, NetErrorType } from "@/core/http/errors";
import { anything } from "@/core/reading/answer";
import { withData } from "@/session/api/request";

/** A failure after which it is certain that nothing was written. */
export class NotWritten extends Error {}

/** Fails for what is no answer of the server, such as the login page of a market's Wi-Fi. */
export const confirmed = withData(anything);

/** Without the server's own refusal, a write that failed may have had its effect all the same. */
export function isAnswerLost(error: unknown): boolean {
  if (error instanceof JxError) return error.type !== NetErrorType.BusinessError;
  return !(error instanceof NotWritten);
}
