/*
 * Turns error codes and request states into the texts that the user reads, and checks a question
 * before it is used.
 */
import { JxError } from "@/core/http/errors";
import type { Order } from "./journal";
import { errorCodeIn, type QueryState, QuillonQueryError } from "./protocol";

const SCOPE_CHANGED = "会话或授权范围已变化，请重新进入查数";
const FORBIDDEN = "当前账号暂不能查询此范围";

/** Errors after which the screen must be cleared. */
const SCOPE_TEXTS = new Map([
  ["BUSINESS_SESSION_INVALID", "业务登录已失效，请到工作机管理端重新验证"],
  ["IDENTITY_CHANGED", SCOPE_CHANGED],
  ["SCOPE_MISMATCH", SCOPE_CHANGED],
  ["SESSION_INVALID", SCOPE_CHANGED],
  ["BUSINESS_FORBIDDEN", FORBIDDEN],
  ["NO_PERMISSION", FORBIDDEN],
]);

const ERROR_TEXTS = new Map([
  ...SCOPE_TEXTS,
  ["REQUEST_CONFLICT", "原请求内容不一致，未重新发送，请重新进入核实"],
  ["CAPABILITY_UNAVAILABLE", "当前暂不支持这项查询"],
]);

/**
 * A `JxError` doesn't count, even when `queryErrorText` finds one of these codes in it.
 */
export const isScopeFailure = (error: unknown): boolean =>
  error instanceof QuillonQueryError && SCOPE_TEXTS.has(error.code);

function codeOf(error: unknown): string | undefined {
  if (error instanceof QuillonQueryError) return error.code;
  return error instanceof JxError ? errorCodeIn(error.extErrorInfo?.data) : undefined;
}

/**
 * An error without a code and one with an unlisted code both get the general text.
 */
export const queryErrorText = (error: unknown): string =>
  ERROR_TEXTS.get(codeOf(error) ?? "") ?? "暂时无法核实，请稍后查询原请求";

const STATE_LABELS = {
  accepted: "请求已接收",
  running: "正在处理",
  unknown: "结果待核实",
  failed: "未能完成",
};

const SUCCESS_LABELS = {
  ask: "已回复",
  "report.export": "文件已生成",
  "report.query": "报告已更新",
};

/**
 * Success is worded by operation, the other states alike for all: `report.query` gives `报告已更新`
 * when succeeded and `正在处理` when running. A new state or operation without a label fails type
 * checking here.
 */
export const queryStateLabel = (operation: Order["operation"], state: QueryState): string =>
  state === "succeeded" ? SUCCESS_LABELS[operation] : STATE_LABELS[state];

/** Throws a message for the user. The limit counts code points: an emoji is one. */
export function normalizedQuestion(typed: string): string {
  const question = typed.trim();
  // 4000 emoji of two UTF-16 units each have a `length` of 8000 but spread into 4000 items, so
  // they pass.
  if (!question || [...question].length > 4000) throw new Error("请输入四千字以内的问题");
  try {
    // Half of a surrogate pair can't be encoded.
    encodeURIComponent(question);
  } catch {
    throw new Error("问题中有无法识别的文字，请检查后发送");
  }
  return question;
}
