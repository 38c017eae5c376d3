/** What a contact is in the company's business system. */
export enum ECustomerType {
  UNKNOWN = 0,
  FORMAL = 1,
  POTENTIAL = 2,
}

export const customerTypeStrMap: Record<ECustomerType, string> = {
  [ECustomerType.UNKNOWN]: "未建档",
  [ECustomerType.FORMAL]: "客户",
  [ECustomerType.POTENTIAL]: "商机",
};
