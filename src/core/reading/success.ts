import { refusedByCode } from "../log/failure";
import { fieldsOf, isFilledText } from "./answer";

/**
 * The HTTP client lets positive codes and a proxy's HTML page through. Read as data, they would end
 * a list or show it as empty. A success has the code 0; older calls may leave the code out, but
 * then send data. Bare rows count as data.
 */
export function requireSuccess<Answer>(answer: Answer, otherwise = "数据加载失败，请重试"): Answer {
  const { code = null, msg, data = null, rows } = fieldsOf(answer);
  if (code === 0 || code === null) {
    if (data === null && Array.isArray(rows)) return { ...answer, data: answer };
    if (code === 0 || data !== null) return answer;
  }
  throw refusedByCode(code, new Error(isFilledText(msg) ? msg : otherwise));
}

/** The data of a successful answer. To check its fields, use `withData`. */
export const dataOf = <Answer extends { data?: unknown }>(answer: Answer): Answer["data"] =>
  requireSuccess(answer).data;
