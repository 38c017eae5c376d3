import type { Envelope } from "@/core/http/jxFetch";
import { refusedByCode } from "@/core/log/failure";
import { endpoint, readFrom, writeOnce, writeWithKey } from "../request";
import { type AiTaskContract, parseAiTaskContract } from "../taskContract";

// The AI task view and the arrears category. A call without a session id takes the stored one.

export async function getAiTaskContext(
  sessionId?: string,
): Promise<Envelope & { data: AiTaskContract }> {
  const answer = await readFrom("/api/workphone/tab/task/context", { sessionId });
  if (answer.code !== 0) {
    throw refusedByCode(answer.code, new Error("任务状态暂不可用，请稍后重试"));
  }
  return { ...answer, data: parseAiTaskContract(answer.data) };
}

export const getAiTaskList = (query: object) =>
  readFrom("/api/workphone/tab/task/list", { ...query, taskLoadReceiptVersion: 1 });

export const getAiTaskSnapshotVersions = (sessionId?: string) =>
  readFrom("/api/workphone/ai-task/snapshot/version", { sessionId });

export const triggerGenerateAiTasks = endpoint(writeOnce, "tab/task/trigger-generate");

/** Completions from the legacy list have no key, so they are never retried. */
export const completeAiTask = (fields: object, sessionId?: string) =>
  writeWithKey("idempotencyKey")("/api/workphone/ai-task/complete", { ...fields, sessionId });
export const completeManagedAiTask = completeAiTask;

export const getAiTaskCompletionReceipt = (idempotencyKey: string, sessionId?: string) =>
  readFrom("/api/workphone/ai-task/complete/receipt", { idempotencyKey, sessionId });
export const getSnapshotTaskCompletionReceipt = getAiTaskCompletionReceipt;

export const fetchArrearsClientListBff = endpoint(readFrom, "arrears/client-list");
export const fetchArrearsSellerList = endpoint(readFrom, "arrears/seller-list");
export const fetchArrearsShopList = endpoint(readFrom, "arrears/shop-list");
/** The customer's WeChat account, in `wxAccount`. */
export const resolveCustomerWxAccount = endpoint(readFrom, "customer-wx/resolve-wxaccount");
