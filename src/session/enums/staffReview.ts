// Codes of the workbench's staff standards and reviews.

/** For how long a standard was missed. */
export enum EDayType {
  allNum = 0,
  oneDayNum = 1,
  twoDayNum = 2,
  manyDayNum = 3,
}

/** The count fields of a standards statistic. */
export enum EDayTypeValueKeys {
  ALL = "allNum",
  ONE_DAY = "oneDayNum",
  TODAY = "todayNum",
  TWO_DAYS = "twoDayNum",
  MANY_DAYS = "manyDayNum",
}

export enum EStandardType {
  ORDER = 1,
  BUSINESS = 2,
  DEEP_FOLLOW = 3,
}

/** Whose reviews are listed. The server takes the last one as a number. */
export enum EReviewStatusType {
  MY = "1",
  RECEIVE = "2",
  TEAM = "3",
  NOT_SUBMIT = 4,
}

/** Tabs of the review list. */
export enum EReviewTabState {
  ALL = "",
  REVIEW = "1",
  BUSINESS = "2",
  FOLLOW = "4",
}

export enum ESubmitStatus {
  FINISHED = 1,
  NOT = 0,
}
