import {
  anything,
  asDate,
  asRecord,
  asRows,
  type Checked,
  finiteNumber,
  flag,
  maybe,
  rule,
  text,
  withDefault,
} from "@/core/reading/answer";
import { isId64 } from "@/core/reading/ids";

const cursor = maybe(rule(isId64));

/** One page of a chat, the newest message first. */
export const readChatPage = asRecord({
  list: asRows({
    msgId: withDefault(maybe(text), ""),
    /** 1: the employee's account sent it. */
    isSend: maybe(finiteNumber),
    msgDate: asDate,
    type: maybe(finiteNumber),
    content: anything,
    docId: maybe(text),
    extProps: anything,
    /** Empty: the voice can be transcribed, and hasn't been yet. */
    voiceTranscript: maybe(text),
  }),
  olderCursor: cursor,
  /** The older name of `olderCursor`. */
  nextCursor: cursor,
  newerCursor: cursor,
  anchorFound: maybe(flag),
});

export type ChatRecordPage = Checked<typeof readChatPage>;
export type ChatRecordMessage = ChatRecordPage["list"][number];

/** Joins the lists. Keeps the first message of each id, and none without a valid id. */
export function mergeUniqueMessages(
  first: readonly ChatRecordMessage[],
  second: readonly ChatRecordMessage[],
): ChatRecordMessage[] {
  const kept = new Set<string>();
  return [...first, ...second].filter(
    ({ msgId }) => !kept.has(msgId) && isId64(msgId) && kept.add(msgId),
  );
}
