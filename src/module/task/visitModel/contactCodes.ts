// The codes of a visit record, and what the employee reads for them.

export const CONTACT_CHANNELS = new Map([
  ["PHONE", "电话"],
  ["OFFLINE", "线下"],
  ["WECHAT", "微信"],
]);

export const CONTACT_RESULTS = new Map([
  ["COMMUNICATED", "已沟通"],
  ["NOT_REACHED", "未接通 / 未联系上"],
  ["REACHED_REPLIED", "已联系、已回复"],
  ["REACHED_NO_REPLY", "已联系、未回复"],
  ["ATTEMPTED", "联系尝试，未完成触达"],
  ["CUSTOMER_INITIATED", "客户主动联系"],
]);

/** The results that the app offers. The others come only on the server's own records. */
export const PLAIN_RESULTS = ["COMMUNICATED", "NOT_REACHED"];

const NODE_STATES = new Map([
  ["COMPLETED", "已完成"],
  ["completed", "已完成"],
  ["CANCELED", "已取消"],
  ["CANCELLED", "已取消"],
  ["canceled", "已取消"],
]);

const RECORD_ONLY_REASONS = new Map([
  ["ATTEMPTED", "尚未触达客户"],
  ["CANCELLED", "节点已取消"],
  ["COMPLETED", "节点此前已完成"],
  ["RULE_DISABLED", "计划已停用"],
  ["BEFORE_DUE", "尚未到回访时间"],
  ["SOURCE_VERSION_CHANGED", "销售单内容已变化"],
  ["MANUAL_PROTECTED", "保留已人工确认的记录"],
  ["CORRECTION", "更正保留原办理结果"],
]);

export const isReachedResult = (result: string): boolean =>
  ["COMMUNICATED", "REACHED_REPLIED", "REACHED_NO_REPLY"].includes(result);

export const canRecordRequirements = (result: string): boolean =>
  !["", "ATTEMPTED", "NOT_REACHED"].includes(result);

export const contactChannelLabel = (channel = ""): string =>
  CONTACT_CHANNELS.get(channel) ?? "渠道待核实";

export const contactResultLabel = (result = ""): string =>
  CONTACT_RESULTS.get(result) ?? "联系结果待核实";

export const nodeStatus = (status = ""): string => NODE_STATES.get(status) ?? "待回访";

/** Why a visit was only recorded for a stage, and didn't complete it. */
export const recordOnlyReason = (reason?: string | null): string =>
  reason ? (RECORD_ONLY_REASONS.get(reason) ?? "节点状态已变化") : "";
