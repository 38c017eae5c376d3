/** A record that a comment belongs to, as far as the comment sheet reads it. */
export interface CommentedRecord {
  commentType?: string;
  /** 0: the follow-up doesn't count. */
  valid?: number | null;
  /** 1: the customer is ready to close. */
  readyForFormal?: number | null;
}

export interface FollowUpFlags {
  valid?: 0 | 1;
  readyForFormal?: 0 | 1;
}

/** The flags to send with a comment; none unless `commentType` is "comment". */
export function followUpFlags(record?: CommentedRecord): FollowUpFlags {
  if (record?.commentType !== "comment") return {};
  return {
    valid: record.valid === 0 ? 0 : 1,
    readyForFormal: record.readyForFormal === 1 ? 1 : 0,
  };
}
