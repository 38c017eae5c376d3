// The vocabulary in which an application's form and list are described.

export enum InputType {
  text = "text",
  switch = "switch",
  input = "input",
  selectDict = "selectDict",
  img = "img",
  dateTime = "dateTime",
  date = "date",
}

export enum DictType {
  client = "client",
}

/**
 * Cancel is 0 and therefore falsy, so a plain truthiness test would take a withdrawn application
 * for one without a status.
 */
export enum AuditTabEnum {
  Wait = 1,
  Pass = 2,
  Reject = 3,
  Cancel = 0,
}

export enum AuditApplyEnum {
  competitor = 0,
  stall = 1,
}

/**
 * Being a Record over AuditTabEnum, the map fails to compile when a status is added without its
 * label.
 */
export const AuditStatus: Record<AuditTabEnum, string> = {
  [AuditTabEnum.Cancel]: "已撤回",
  [AuditTabEnum.Wait]: "待审批",
  [AuditTabEnum.Pass]: "审批通过",
  [AuditTabEnum.Reject]: "驳回",
};

export enum ListType {
  card = "card",
  table = "table",
}

export enum TableValuePlaceholder {
  emptyStr = " ",
  strikethrough = "-",
  zero = "0",
}
