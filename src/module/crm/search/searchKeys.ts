/** The gateway methods that can be searched with. */
export const searchApiOpts = {
  business: "tq-brivo-potentialUser-quickList",
  formal: "tq-brivo-customer-list",
} as const;

/** The label of each field in which a keyword can match. */
export const keyMap = new Map([
  ["wxNumber", "微信"],
  ["mobile", "手机"],
  ["remark", "备注"],
  ["name", "名称"],
  ["sn", "客户编号"],
  ["address", "小票地址"],
  ["houseNumber", "档口"],
  ["tqCode", "Tarvo号"],
  ["printHead", "小票抬头"],
]);
