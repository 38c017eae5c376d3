import { isRecord } from "@/core/reading/answer";
import { parseJson } from "@/core/reading/json";

export function parseRecord(text: string): Record<string, unknown> | undefined {
  const value = parseJson(text);
  return isRecord(value) ? value : undefined;
}

/** Whether the beginning of an answer looks like JSON, and not like Markdown. */
export function isLikelyJson(text: string): boolean {
  const hasTable = text.includes("|") && text.includes("\n");
  return /^\s*[{[]/.test(text) && !hasTable && !/```.*```/s.test(text);
}
