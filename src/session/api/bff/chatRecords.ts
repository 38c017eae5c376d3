import type { Envelope } from "@/core/http/jxFetch";
import { refused } from "@/core/log/failure";
import { isRecord } from "@/core/reading/answer";
import { isId64 } from "@/core/reading/ids";
import { requireSuccess } from "@/core/reading/success";
import { readFrom } from "../request";

// WeChat chat records. Message ids are 64-bit, so they have to be strings.

/** The id, or nothing for null, missing and empty values. */
export function strictMessageId(value: unknown, field: string): string | undefined {
  if (value === null || value === undefined || value === "") return undefined;
  if (!isId64(value)) throw refused(field, new Error(`chat_record_${field}_must_be_string`));
  return value;
}

function requireMessageId(value: unknown): string {
  const id = strictMessageId(value, "message_id");
  if (!id) throw refused("message_id", new Error("chat_record_message_id_must_be_string"));
  return id;
}

export interface ChatRecordQuery {
  wxContactId: string | number;
  pageSize: number;
  /** At most one of the three. */
  anchorMsgId?: string;
  beforeMsgId?: string;
  afterMsgId?: string;
}

export interface ChatRecordPage<Message> {
  list: Message[];
  nextCursor?: string;
  olderCursor?: string;
  newerCursor?: string;
  [field: string]: unknown;
}

export async function getChatRecords<Message extends { msgId: string }>(
  query: ChatRecordQuery,
): Promise<Envelope<ChatRecordPage<Message>>> {
  strictMessageId(query.anchorMsgId, "anchor_msg_id");
  strictMessageId(query.beforeMsgId, "before_msg_id");
  strictMessageId(query.afterMsgId, "after_msg_id");
  const answer = requireSuccess(
    await readFrom<ChatRecordPage<Message>>("/api/workphone/chat-record/list", query),
  );
  if (!isRecord(answer.data)) return answer;
  const { nextCursor, olderCursor, newerCursor, ...rest } = answer.data;
  const list: Message[] = Array.isArray(rest.list) ? rest.list : [];
  for (const message of list) requireMessageId(message?.msgId);
  const cursors = {
    nextCursor: strictMessageId(nextCursor, "next_cursor"),
    olderCursor: strictMessageId(olderCursor, "older_cursor"),
    newerCursor: strictMessageId(newerCursor, "newer_cursor"),
  };
  const data: ChatRecordPage<Message> = { ...rest, list };
  for (const [name, cursor] of Object.entries(cursors)) if (cursor) data[name] = cursor;
  return { ...answer, data };
}

/** The text of a voice message. */
export async function transcribeChatVoice(
  wxContactId: string | number,
  msgId: string,
): Promise<string> {
  requireMessageId(msgId);
  const { code, data } = await readFrom("/api/workphone/chat-record/voice/transcribe", {
    wxContactId,
    msgId,
  });
  if (code !== 0 || !isRecord(data) || typeof data.text !== "string") {
    throw refused("data.text", new Error("chat_record_voice_transcription_unavailable"));
  }
  return data.text;
}
