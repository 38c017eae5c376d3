import { fieldsOf, isFilledText } from "./answer";

/**
 * The HTTP client lets positive codes and a proxy's page pass. Read as data, they would end a list
 * or call it empty. An answer has the code 0; from older calls it has none, but data. Bare rows
 * count as data.
 */
export function requireSuccess<Answer>(answer: Answer, otherwise = "数据加载失败，请重试"): Answer {
  const { code = null, msg, data = null, rows } = fieldsOf(answer);
  if (code === 0 || code === null) {
    if (data === null && Array.isArray(rows)) return { ...answer, data: answer };
    if (code === 0 || data !== null) return answer;
  }
  throw new Error(isFilledText(msg) ? msg : otherwise);
}

/** What a successful answer brings. Whoever reads records there goes through `withData`. */
export const dataOf = <Answer extends { data?: unknown }>(answer: Answer): Answer["data"] =>
  requireSuccess(answer).data;
