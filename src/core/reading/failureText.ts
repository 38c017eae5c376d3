import { JxError } from "../http/errors";
import { logFailure } from "../log/failure";
import { isFilledText, isRecord } from "./answer";

/** Thrown by the engine when our code is at fault. Messages for the user come in a plain Error. */
const SCRIPT_ERRORS = [TypeError, ReferenceError, SyntaxError, RangeError, URIError];
/** Not a message: an undefined, null or object turned into text, or a code like "bad_answer". */
const NO_WORDS = /\bundefined\b|\[object \w+\]|^null$|^\w+_\w+$/;

/**
 * The words to show for whatever was caught: an error, a string, a native module's rejection or an
 * envelope. A failure without words for the user gives the fallback. It is logged, except for that
 * of a server call, which the log has already.
 */
export function failureText(failure: unknown, fallback = "操作失败，请重试"): string {
  if (!(failure instanceof JxError)) logFailure("failure", failure);
  if (SCRIPT_ERRORS.some((kind) => failure instanceof kind)) return fallback;
  const candidates = isRecord(failure) ? [failure.message, failure.msg] : [failure];
  return candidates.filter(isFilledText).find((words) => !NO_WORDS.test(words)) ?? fallback;
}
