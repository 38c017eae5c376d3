import { isRefusal } from "@/core/http/errors";

/** A failure after which it is certain that nothing was written. */
export class NotWritten extends Error {}

/** Unless the server itself refused, a failed write may have taken effect all the same. */
export const isAnswerLost = (error: unknown): boolean =>
  !isRefusal(error) && !(error instanceof NotWritten);
