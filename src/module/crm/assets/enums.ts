export enum EAccountType {
  PHONE = 1,
  /** A WeChat account, identified by the phone number it is registered with. */
  WX = 2,
  /** An account on another platform that brings customers. */
  ACCOUNT_SOURCE = 3,
}

export const assetsNameMap: Record<EAccountType, string> = {
  [EAccountType.PHONE]: "手机卡",
  [EAccountType.WX]: "微信",
  [EAccountType.ACCOUNT_SOURCE]: "来源账号",
};

/** The server's mark on a row of a check. */
export enum EChangeType {
  NORMAL = 0,
  ADD = 1,
  EDIT = 2,
  DELETE = 3,
}

export enum ECheckStatus {
  NOT_SUBMIT = 0,
  WAIT_CHECK = 1,
  CHECKED = 2,
}

export enum EApprovalTabState {
  I_INITIAL = 0,
  WAIT_ME_HANDLE = 1,
  I_RECEIVE = 2,
}

/** Of a request, or of one of its steps. */
export enum EApprovalStatus {
  APPROVAL_ING = 0,
  APPROVAL_PASS = 1,
  APPROVAL_REJECT = 2,
}

export enum EAuditBizType {
  TRANSFER = 1,
  /** Has a picture and a remark instead of assets. */
  FLOOR_MAP = 2,
}

export enum EButton {
  AGREE = "agree",
  REJECT = "reject",
  WITHDRAW = "withdraw",
}
