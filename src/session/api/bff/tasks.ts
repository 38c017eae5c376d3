import type { Envelope } from "@/core/http/jxFetch";
import { endpoint, ONCE, post } from "../request";
import { type AiTaskContract, parseAiTaskContract } from "../taskContract";

/** The AI task view and the arrears category. A call without a session id takes the stored one. */

export async function getAiTaskContext(
  sessionId?: string,
): Promise<Envelope & { data: AiTaskContract }> {
  const answer = await post("/api/workphone/tab/task/context", { sessionId });
  if (answer.code !== 0) throw new Error("任务状态暂不可用，请稍后重试");
  return { ...answer, data: parseAiTaskContract(answer.data) };
}

export const getAiTaskList = (query: object) =>
  post("/api/workphone/tab/task/list", { ...query, taskLoadReceiptVersion: 1 });

export const getAiTaskSnapshotVersions = (sessionId?: string) =>
  post("/api/workphone/ai-task/snapshot/version", { sessionId });

export const triggerGenerateAiTasks = endpoint("tab/task/trigger-generate", ONCE);

/** A completion with an idempotency key may be repeated; the older form without one is sent once. */
export const completeAiTask = (fields: object, sessionId?: string) =>
  post(
    "/api/workphone/ai-task/complete",
    { ...fields, sessionId },
    "idempotencyKey" in fields && fields.idempotencyKey ? undefined : ONCE,
  );
export const completeManagedAiTask = completeAiTask;

export const getAiTaskCompletionReceipt = (idempotencyKey: string, sessionId?: string) =>
  post("/api/workphone/ai-task/complete/receipt", { idempotencyKey, sessionId });
export const getSnapshotTaskCompletionReceipt = getAiTaskCompletionReceipt;

export const fetchArrearsClientListBff = endpoint("arrears/client-list");
export const fetchArrearsSellerList = endpoint("arrears/seller-list");
export const fetchArrearsShopList = endpoint("arrears/shop-list");
/** The customer's WeChat account, in `wxAccount`. */
export const resolveCustomerWxAccount = endpoint("customer-wx/resolve-wxaccount");
