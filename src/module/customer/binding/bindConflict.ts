import { asText, isRecord } from "@/core/reading/answer";

const CUSTOMER_TAKEN = -10;
/** Older servers say it only in words. */
const TAKEN_WORDS = /已被绑定|已绑定|重复绑定|duplicate/i;

/** Somebody has bound the customer since the list was read. */
export function isBindConflictError(error: unknown): boolean {
  if (!isRecord(error)) return false;
  const words = asText(error.message || error.msg) ?? "";
  return (error.errorCode ?? error.code) === CUSTOMER_TAKEN || TAKEN_WORDS.test(words);
}
