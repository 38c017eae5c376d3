/*
 * Reads a customer's current stages and pages of visit records from the server. Both requests go
 * through `planRequest`, and both answers are checked before use; one that doesn't fit fails with
 * the error from `incomplete` instead of being returned in part. Other fields of an answer are
 * passed on beside the checked ones.
 */
import { refused } from "@/core/log/failure";
import { fieldsOf, type Id, isRecord, list, parse, record, rule } from "@/core/reading/answer";
import { isVersion } from "@/core/reading/ids";
import type { PlanIdentity } from "@/session/identity";
import { PLAN_SERVICE } from "../plan/protocol/planApi";
import { TaskPlanError } from "../plan/protocol/planError";
import { planRequest } from "../plan/protocol/planRequest";
import { isNodeList, type PurchaseFollowupNode } from "../visitModel/purchaseFollowup";
import { isPositiveId, visitRecord } from "./visitRecord";

const incomplete = () => new TaskPlanError("SOURCE_UNAVAILABLE", "回访记录返回不完整，请刷新重试");

/** A customer's current stages. The ids keep the type in which they were sent. */
export interface PurchaseActivityContext {
  wxContactId: Id;
  customerId: Id;
  nodes: PurchaseFollowupNode[];
}

interface ContextQuery {
  wxContactId: Id;
  customerId?: Id | undefined;
  manualCompletion?: true | undefined;
}

export async function purchaseActivityContext(
  identity: PlanIdentity,
  body: ContextQuery,
): Promise<PurchaseActivityContext> {
  const data = await planRequest(identity, { path: `${PLAN_SERVICE}/activity/context`, body });
  const { wxContactId, customerId, nodes, ...rest } = fieldsOf(data);
  // The comparison is strict about type: asked for 7, an answer of "7" is refused, so callers pass
  // ids in the type in which the server sends them. Without a customer in the query, `customerId`
  // is compared with itself, and any valid one is accepted.
  const isAskedFor =
    isPositiveId(wxContactId) &&
    isPositiveId(customerId) &&
    wxContactId === body.wxContactId &&
    customerId === (body.customerId ?? customerId);
  if (!isAskedFor) throw refused("wxContactId, customerId", incomplete());
  if (!isNodeList(nodes)) throw refused("nodes", incomplete());
  return { ...rest, wxContactId, customerId, nodes };
}

export interface VisitRecordFilters {
  wxContactId: Id;
  customerId?: Id | undefined;
  pageNo: number;
  pageSize: number;
  recordRef?: string | undefined;
  taskRefs?: readonly string[] | undefined;
  contactChannel?: string | undefined;
  contactResult?: string | undefined;
  dateFrom?: string | undefined;
  dateTo?: string | undefined;
}

const total = rule((value): value is number => Number.isSafeInteger(value) && Number(value) >= 0);

const recordPage = record({
  rows: list(visitRecord),
  // A count sent as text is turned into a number first if `isVersion` accepts it. Then 0 passes,
  // while -1 and 1.5 are refused.
  count: (sent) => total(isVersion(sent) ? Number(sent) : sent),
});

/** One odd record fails the whole page: a visit that is missing from it would be saved again. */
export async function purchaseActivityList(identity: PlanIdentity, filters: VisitRecordFilters) {
  // These two are taken out because the request calls them `channel` and `result`, the names that
  // `visitRecord` maps back in the rows. An empty text becomes undefined, not a filter for "".
  const { contactChannel, contactResult, ...others } = filters;
  const data = await planRequest(identity, {
    path: "/api/workphone/customerServeLog/list",
    body: {
      ...others,
      channel: contactChannel || undefined,
      result: contactResult || undefined,
      scope: "ACTIVITY",
    },
  });
  // The checked rows and count come last and replace the raw ones. If the answer isn't a record,
  // the first spread adds nothing.
  return { ...(isRecord(data) && data), ...parse(recordPage, data, incomplete) };
}
