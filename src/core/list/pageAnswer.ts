import { isFilledText, isRecord } from "../reading/answer";

/**
 * The HTTP client lets positive codes and a proxy's HTML pass. Read as a page without rows, they
 * would end a list or call it empty: only an envelope with the code 0 is a page.
 */
export function requirePage<Answer>(answer: Answer): Answer {
  const { code, msg } = isRecord(answer) ? answer : { code: undefined, msg: undefined };
  if (code === 0) return answer;
  throw new Error(isFilledText(msg) ? msg : "数据加载失败，请重试");
}
