import { expect, it } from "vitest";
import { answerCalls } from "@/testing/answerCalls";
import { getChatRecords, transcribeChatVoice } from "./chatRecords";

const query = { wxContactId: 7, pageSize: 50 };

it("leaves out empty cursors and always returns a list", async () => {
  answerCalls(
    { code: 0, data: { list: [{ msgId: "9223372036854775807" }], olderCursor: null, more: 1 } },
    { code: 0, data: { nextCursor: "12", newerCursor: "" } },
  );
  expect((await getChatRecords(query)).data).toEqual({
    list: [{ msgId: "9223372036854775807" }],
    more: 1,
  });
  expect((await getChatRecords(query)).data).toEqual({ list: [], nextCursor: "12" });
});

it.each([
  [{ list: [{ msgId: "1" }, {}] }, "message_id"],
  [{ list: [{ msgId: 1 }] }, "message_id"],
  [{ list: [null] }, "message_id"],
  [{ olderCursor: 5 }, "older_cursor"],
])("refuses the page %j", async (data, field) => {
  answerCalls({ code: 0, data });
  await expect(getChatRecords(query)).rejects.toThrow(`chat_record_${field}_must_be_string`);
});

it.each([
  ["anchorMsgId", "anchor_msg_id", "9223372036854775808"],
  ["beforeMsgId", "before_msg_id", "0123"],
  ["afterMsgId", "after_msg_id", 5],
])("sends nothing with a bad %s", async (name, field, id) => {
  const sent = answerCalls({ code: 0 });
  await expect(getChatRecords({ ...query, [name]: id })).rejects.toThrow(
    `chat_record_${field}_must_be_string`,
  );
  expect(sent).toEqual([]);
});

it("transcribes a voice message", async () => {
  const sent = answerCalls({ code: 0, data: { text: "" } }, { code: 0, data: {} });
  await expect(transcribeChatVoice(7, "")).rejects.toThrow("message_id_must_be_string");
  expect(sent).toEqual([]);
  expect(await transcribeChatVoice(7, "12")).toBe("");
  await expect(transcribeChatVoice(7, "12")).rejects.toThrow(
    "chat_record_voice_transcription_unavailable",
  );
});
