// Codes of a market's stalls and of their audits.

export enum StallStatusEnum {
  none = -1,
  blank = 0,
  tq = 1,
  noSoft = 2,
  competition = 3,
  warehouse = 4,
}

export const IStallStatusText: Partial<Record<StallStatusEnum, string>> = {
  [StallStatusEnum.blank]: "空档口",
  [StallStatusEnum.tq]: "Tarvo产品",
  [StallStatusEnum.noSoft]: "未用软件",
  [StallStatusEnum.competition]: "竞品",
  [StallStatusEnum.warehouse]: "仓库",
};

export enum StallAuditTabEnum {
  All = "",
  Wait = 1,
  Pass = 2,
  Reject = 3,
}

export enum AuditFlagEnum {
  Cancel = 0,
  Wait = 1,
  Pass = 2,
  Reject = 3,
}

export enum EPicStatus {
  NoUpload = 0,
  Reviewing = 1,
  Effective = 2,
}
