/*
 * Renders the bubble with its real cards and transcript control, and compares the text of the
 * whole row. Opening files and transcribing are mocked, so a test can hold an answer back while
 * the row passes to another message.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { transcribeChatVoice } from "@/session/api/bff/chatRecords";
import { heldCall } from "@/testing/heldCall";
import { downloadAndOpenChatFile } from "../card/chatFile";
import type { ChatRecordMessage } from "../messages";
import { ChatBubble } from "./ChatBubble";

// Vitest moves these calls above the imports, so the components already get the mocked modules
// when they load.
vi.mock("../card/chatFile");
vi.mock("@/session/api/bff/chatRecords");

/** One row of a list, which is given one message after the other. */
function row(fields: Partial<ChatRecordMessage>, wxContactId = 7) {
  const bubble = (msgId: string) => (
    <ChatBubble
      wxContactId={wxContactId}
      highlightLabel="拿货原文"
      message={{ msgId, ...fields }}
    />
  );
  // Rendering again in the same place keeps React's state wherever the key is unchanged. Only the
  // id differs between the two messages, so anything left over from the first shows up.
  const { rerender } = render(bubble("1"));
  return { reuse: () => rerender(bubble("2")) };
}
const press = (text: string) => fireEvent.click(screen.getByText(text));
const shown = () => screen.getByRole("article").textContent;

// A voice message offers a transcript only if the field is there: an empty string gives the
// button, a missing one doesn't.
it.each([
  [{ type: 3 }, "[图片]"],
  [{ type: 34 }, "[语音]"],
  [{ type: 34, voiceTranscript: "" }, "[语音]转文字"],
  [{ type: 10_000, content: "撤回" }, "[系统消息]"],
  [{ type: 9999, content: "<i>新类型</i>" }, "新类型"],
  [{ type: 1_090_519_089, content: "<x>" }, "微信消息暂不支持的微信消息微信消息"],
  [{ type: 1_090_519_089, content: "对账单" }, "对账单文件文件文件暂不可用"],
])("shows %j as %j", (fields, text) => {
  row(fields);
  expect(shown()).toBe(text);
});

it("collapses a card when its row is reused for another message", () => {
  const extProps = { schema: "wp_type49_v1", kind: "note", items: ["一", "二", "三"] };
  const { reuse } = row({ type: 49, extProps });
  press("查看详情");
  expect(shown()).toContain("一二三");
  reuse();
  expect(shown()).toContain("一二另有 1 条内容未展示");
});

it("shows a file as opening only on the message that was pressed", async () => {
  const opener = heldCall<unknown, void>();
  vi.mocked(downloadAndOpenChatFile).mockImplementation(opener.call);
  const { reuse } = row({ type: 1_090_519_089, content: "报价单.pdf", docId: "5" });
  press("报价单.pdf");
  press("报价单.pdf");
  expect(opener.requests).toHaveLength(1);
  reuse();
  expect(shown()).not.toContain("正在打开…");
  // Now both messages have a file opening. The first answer belongs to message 1 and must not end
  // the opening state of message 2; the second one does.
  press("报价单.pdf");
  await act(() => opener.answer());
  expect(shown()).toContain("正在打开…");
  await act(() => opener.answer());
  expect(shown()).toContain("微信文件");
});

it("asks once for a transcript, again after a failure, and forgets it with its message", async () => {
  const server = heldCall<unknown, string>();
  vi.mocked(transcribeChatVoice).mockImplementation(server.call);
  const { reuse } = row({ type: 34, voiceTranscript: "" });
  press("转文字");
  // This press must not send a second request while the first is running.
  press("转写中…");
  await act(server.fail);
  expect(shown()).toBe("[语音]重试转写失败，请重试");
  press("重试");
  await act(() => server.answer(""));
  expect(shown()).toBe("[语音]收起未识别到文字");
  press("收起");
  press("查看转写");
  // One request failed and one was answered with an empty text. Closing and opening the transcript
  // again adds none.
  expect(server.requests).toHaveLength(2);
  reuse();
  expect(shown()).toBe("[语音]转文字");
});

it("offers no transcript without a contact", () => {
  row({ type: 34, voiceTranscript: "" }, 0);
  expect(shown()).toBe("[语音]");
});
