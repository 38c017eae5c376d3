/*
 * Requests the bucket counts, the staff who missed a standard and the completion list, and reads
 * the answers through checked field lists. The readers serve both as the check at run time and as
 * the source of the exported types, so a field added to a reader appears in its type too. The
 * fetch functions pass the query to the gateway unchanged and give the answer to withData along
 * with the matching reader.
 */
import { asFigure } from "@/core/numbers/figure";
import {
  asFlag,
  asId,
  asNumber,
  asNumberOrZero,
  asPage,
  asRecord,
  asText,
  asTextOrEmpty,
  type Checked,
} from "@/core/reading/answer";
import * as gateway from "@/session/api/gateway";
import { withData } from "@/session/api/request";

const readCounts = asRecord({
  oneDayNum: asNumberOrZero,
  twoDayNum: asNumberOrZero,
  manyDayNum: asNumberOrZero,
});

const readUnreached = asPage({
  staffId: asId,
  staffName: asTextOrEmpty,
  depId: asId,
  depName: asText,
  isNewStaff: asFlag,
  reviewStatus: asNumber,
  noBillDays: asNumber,
  potentialNum: asNumber,
  monthProPerformance: asFigure,
  lastFinishNum: asNumber,
  monthCreateNum: asNumberOrZero,
  monthNeedCreateNum: asNumberOrZero,
  monthAvg: asFigure,
  sevenDayFollowUserNum: asNumberOrZero,
  sevenDayNeedFollowUserNum: asNumberOrZero,
});

const readCompletion = asPage({
  staffId: asId,
  staffName: asTextOrEmpty,
  potentialFinishNum: asNumber,
  potentialTargetNum: asNumber,
  deepFollowFinishNum: asNumber,
  deepFollowTargetNum: asNumber,
});

export type BucketCounts = Checked<typeof readCounts>;
export type Unreached = Checked<typeof readUnreached>["rows"][number];
export type Completion = Checked<typeof readCompletion>["rows"][number];

export const fetchBucketCounts = (query: object) =>
  gateway.fetchUnReacunReachStathStat(query).then(withData(readCounts));

export const fetchUnreached = (query: object) =>
  gateway.unReachStaffList(query).then(withData(readUnreached));

/**
 * Shares its reader with the full list, so unreachedRow can take the records of either.
 */
export const fetchUnreachedInBrief = (query: object) =>
  gateway.simpleUnReachStaffList(query).then(withData(readUnreached));

export const fetchCompletion = (request: object) =>
  gateway.fetchStandardStatList(request).then(withData(readCompletion));
