// Codes of the workbench's customer and wait-service lists.

/** Tabs of the customer list. */
export enum panelEnum {
  all = "",
  receive = "1",
  collected = "2",
}

/** Which customers a query covers. */
export enum FormalScopeEnum {
  list = 1,
  bindList = 2,
  quickSearch = 3,
  receive = 4,
  collected = 6,
}

/** Tabs of the wait-service list. */
export enum waitServicePanelEnum {
  valid = "1",
  served = "2",
  waitFollow = "3",
  waitHandover = "4",
}

/** By deal date, devices or clerks; descending unless the name says otherwise. */
export enum sortEnum {
  formal_date = "",
  formal_date_asc = "2",
  device_num = "3",
  device_num_asc = "4",
  clerk_num = "5",
  clerk_num_asc = "6",
}

export const owingGoodsMap: Record<number, string> = { 2: "全部启用", 1: "部分启用", 0: "未启用" };

/** Revenue and supplier levels. */
export const levelMap: Record<number, string> = { 0: "A", 1: "B", 2: "C", 3: "D" };

export const receiptActiveLevelMap: Record<number, string> = { ...levelMap, 4: "E" };
