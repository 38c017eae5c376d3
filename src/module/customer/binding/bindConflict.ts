import { asText, isRecord } from "@/core/reading/answer";
import { isAnswerLost } from "./writeOutcome";

const CUSTOMER_TAKEN = -10;
/** Older servers report a conflict only in the message. */
const TAKEN_WORDS = /已被绑定|已绑定|重复绑定|duplicate/i;

/** Somebody has bound the customer since the list was read. */
export function isBindConflictError(error: unknown): boolean {
  if (!isRecord(error)) return false;
  const words = asText(error.message || error.msg) ?? "";
  return (error.errorCode ?? error.code) === CUSTOMER_TAKEN || TAKEN_WORDS.test(words);
}

/**
 * The failed bind may have had its effect. When a connection breaks, Android can send the request
 * again: the second one is then refused because of the first.
 */
export const mayBeBound = (error: unknown): boolean =>
  isAnswerLost(error) || isBindConflictError(error);
