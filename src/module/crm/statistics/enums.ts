// Keys that travel between the statistics screens, their tabs and the server.

export enum EDateKeys {
  Today = "today",
  ThisWeek = "thisWeek",
  ThisMonth = "thisMonth",
  ThisYear = "thisYear",
  Custom = "custom",
}

/** The dashboard's type tabs. */
export enum ETypeTabKeys {
  CORE_INDEX = "coreIndex",
  PRODUCT_SELL = "productSell",
  MARKET_STATE = "marketState",
  STAFF_ANALYSIS = "staffAnalysis",
}

export enum ECoreIndexTabKeys {
  PERFORMANCE = "performance",
  POTENTIAL = "potential",
  FOLLOW = "follow",
  FINISH = "finish",
}

/** The index that the list of departments shows. */
export enum ECoreIndexType {
  POTENTIAL = "商机",
  FOLLOW = "跟进",
  FORMAL = "成交",
}

/** What a row of a department table stands for. */
export enum ETableDimensionType {
  DEP = 0,
  STAFF = 1,
}

/** Which daily standard was missed. */
export enum EUnReachType {
  ALL = 0,
  ORDER = 1,
  CREATED_POTENTIAL = 2,
  DEEP_FOLLOW = 3,
}

/** What the staff analysis groups by. */
export enum EStaffPerfStatType {
  PERFORMANCE = 1,
  YEAR_OF_EMPLOYMENT = 2,
}

/** An amount counts when it is booked (发生) or when it is paid (回款). */
export enum EPerfType {
  HAPPEN = 0,
  PAYMENT = 1,
}

/** The two pages of the opportunity analysis. */
export enum EPageType {
  OPERATION = 1,
  SALES = 2,
}
