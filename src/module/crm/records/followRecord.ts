import { getHttpImgUrl } from "@/core/media/documentUrl";
import {
  asDate,
  asId,
  asNumber,
  asRecord,
  asRows,
  asText,
  type Checked,
  optional,
  required,
} from "@/core/reading/answer";

const readComments = asRows({
  id: asId,
  content: asText,
  staffName: asText,
  staffId: asId,
  createdDate: asDate,
});

export type FollowComment = Checked<typeof readComments>[number];

export const RECORD_FIELDS = {
  id: required(asId),
  name: asText,
  followDate: asDate,
  staffName: asText,
  followContent: asText,
  /** Document ids, joined by ",". */
  followPicId: asText,
  audioId: asText,
  /** Seconds. */
  audioDuration: asNumber,
  commentList: optional(readComments),
  /** The opportunity that the record belongs to. */
  detailId: asId,
  dimension: asId,
  valid: asNumber,
  readyForFormal: asNumber,
};

export const readRecord = asRecord(RECORD_FIELDS);

/** What was noted when somebody followed an opportunity or served a customer. */
export type FollowRecord = Checked<typeof readRecord> & {
  /** Its recording's player is open. */
  showPlay?: boolean;
  /** Its long text was unfolded. */
  isExpanded?: boolean;
};

/** A customer's service record has other names for the same things. */
export const fromServiceRecord = (row: Record<string, unknown>): FollowRecord =>
  readRecord({
    ...row,
    followDate: row.serveDate,
    staffName: row.serveStaffName,
    followContent: row.serveContent,
    followPicId: row.servePicId,
  });

export const thumbnailsOf = ({ followPicId = "" }: FollowRecord): string[] =>
  followPicId
    .split(",")
    .filter(Boolean)
    .map((id) => getHttpImgUrl(id, true));

export type CommentType = "comment" | "followContent";
