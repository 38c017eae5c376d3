import { logFailure } from "../log/failure";
import { isFilledText, isRecord } from "./answer";

/** What the engine throws at a fault of ours. The app's own words come in a plain Error. */
const SCRIPT_ERRORS = [TypeError, ReferenceError, SyntaxError, RangeError, URIError];
/** What is left of a missing value or a record that was written into a text. */
const DEBRIS = /\bundefined\b|\[object \w+\]|^null$/;

/**
 * The words to show for whatever was caught: an error, a text, a native module's rejection or an
 * envelope. A failure without words for the user gives the fallback; a script error is logged.
 */
export function failureText(failure: unknown, fallback = "操作失败，请重试"): string {
  if (SCRIPT_ERRORS.some((kind) => failure instanceof kind)) {
    logFailure("Script error", failure);
    return fallback;
  }
  const candidates = isRecord(failure) ? [failure.message, failure.msg] : [failure];
  return candidates.filter(isFilledText).find((words) => !DEBRIS.test(words)) ?? fallback;
}
