import { isRecord } from "@/core/answer";

/** Nothing when the text isn't JSON. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}

export function parseRecord(text: string): Record<string, unknown> | undefined {
  const value = parseJson(text);
  return isRecord(value) ? value : undefined;
}

/** Whether the beginning of an answer looks like JSON, and not like Markdown. */
export function isLikelyJson(text: string): boolean {
  const hasTable = text.includes("|") && text.includes("\n");
  return /^\s*[{[]/.test(text) && !hasTable && !/```.*```/s.test(text);
}
