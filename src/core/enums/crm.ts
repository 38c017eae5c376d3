// Codes that the screens of the CRM workbench exchange with the server.

/** How likely a customer is to buy. */
export enum EIntention {
  A_PLUS = 3,
  A = 2,
  A_MINUS = 1,
  B = -1,
}

const intentionOption = (codeValue: EIntention, codeName: string, meaning: string) => ({
  codeValue,
  value: codeValue,
  codeName,
  label: `${codeName}：${meaning}`,
});

export const intentionOptions = [
  intentionOption(EIntention.A_PLUS, "A+", "高意向，预计1月内成交"),
  intentionOption(EIntention.A, "A", "中意向，预计1-3月内成交"),
  intentionOption(EIntention.A_MINUS, "A-", "低意向，需激发需求"),
  intentionOption(EIntention.B, "B", "暂无意向，需长期跟进"),
];

/** An opportunity's flag in list filters. */
export enum BusinessFlagEnum {
  all = "",
  sameMobileFormal = -1,
  delete = 0,
  normal = 1,
  formal = 2,
  success = 3,
}

/** Panels of the opportunity list. */
export enum panelEnum {
  all = "",
  wait = "1",
  expire = "2",
  create = "3",
  share = "4",
  waitFormal = "6",
  fromHandover = "7",
  createdBySelf = "8",
  validClue = "9",
  invalidClue = "10",
  newAddUnShare = "11",
  saleFollow = "12",
  noOneFollow = "13",
}

/** Sets of panels that an opportunity list can show. */
export enum EBusinessTabsMapKey {
  ONL_ALL = "all",
  DEFAULT = "default",
  VALID_CLUE = "validClue",
  NO_CONTACT = "noContact",
}

export enum ENoContact {
  NEW_ADD_UN_SHARE = 1,
  SALE_FOLLOW = 2,
  NO_ONE_FOLLOW = 3,
}

/** Sort orders of the opportunity lists. */
export enum sortEnum {
  default = "",
  createDate = "1",
  minCreateDate = "11",
  lastFollow = "2",
  earlyFollow = "3",
  maxFollowCount = "4",
  minFollowCount = "5",
}

/** Panels of the list of follow-up records. */
export enum FollowPanelEnum {
  all = "",
  firstFollow = "1",
  deepFollow = "2",
  cc = "3",
}

/** What can be done with a customer. */
export enum OperateEnum {
  follow = "1",
  call = "2",
  share = "3",
  handover = "4",
  delete = "5",
  revert = "6",
  bindNormal = "7",
  AI_follow = "8",
  receive = "9",
  return = "10",
  valid = "11",
  weChatRecord = "12",
  unbindWx = "13",
  viewMore = "14",
  bindWx = "15",
}

export enum CardStateEnum {
  detail = "1",
  record = "2",
}

/** What was talked about in a follow-up. */
export enum ECommunicateTypeEnum {
  DEMO = 1,
  DISPLAY_CLOUD_COMMUNITY = 2,
  COMPARE = 3,
  ENQUIRY = 4,
  DISPLAY_SUPPLY_CHAIN = 5,
  DISPLAY_CLOUD_ENTRY = 6,
  GET_GOODS = 7,
}

/** How a lead was judged. */
export enum EValidClue {
  VALID = 2,
  INVALID = 1,
  NO_EVALUATION = 0,
}

export enum EPrivateSeaStatus {
  RECEIVED = 1,
  UNRECEIVED = 0,
}

export enum DimensionEnum {
  business = 1,
  clue = 2,
}

/** Whether a department's figures include those of its sub-departments. */
export enum depDataFlagEnum {
  all = 1,
  only = 0,
}

export enum deleteFlagEnum {
  normal = 1,
  delete = 0,
}

export const bizTypeEnum = {
  factory: { id: 10000, name: "工厂" },
  wholesale: {
    id: 20000,
    name: "批发",
    children: { aBatch: 20001, secondBatch: 20002, thirdBatch: 20003, buyer: 20004 },
  },
  retail: {
    id: 30000,
    name: "零售",
    children: { retail: 30001, secondBatch: 30002, thirdBatch: 30003 },
  },
  chain: { id: 40000, name: "连锁" },
  elect: { id: 50000, name: "电商" },
} as const;

export const wholesaleChildIds: number[] = Object.values(bizTypeEnum.wholesale.children);
export const retailChildIds: number[] = Object.values(bizTypeEnum.retail.children);
