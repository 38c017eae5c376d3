import { createParser } from "eventsource-parser";
import { openDeadline } from "@/core/async/deadline";
import { sendHttp } from "@/core/http/transport";
import { logFailure } from "@/core/log/failure";
import { Log2File } from "@/core/log/recorder";
import { streamFetch } from "@/core/platform/streamFetch";
import { isSuccess, upload } from "@/core/platform/transfer";
import { asId, asRecord } from "@/core/reading/answer";
import { parseJson } from "@/core/reading/json";
import { settings } from "@/core/settings/settings";
import { joinUrl } from "@/core/text/url";
import type { StreamEvent } from "./streamEvents";

// The service isn't the company's, so its requests bypass the HTTP client's hooks and retries.

const CLEAR_TIMEOUT = 30_000;
const UPLOAD_TIMEOUT = 60_000;
/** A connection that died unnoticed would look like thinking for ever. */
const LONGEST_SILENCE = 120_000;

const JSON_BODY = { "Content-Type": "application/json" };

function requestTo(path: string, headers: Record<string, string> = {}) {
  const { url, token } = settings.aiBot;
  if (!url || !token) throw new Error("AI助手未配置");
  return { url: joinUrl(url, path), headers: { ...headers, Authorization: `Bearer ${token}` } };
}

export interface Chat {
  conversationId: string;
  body: object;
  signal: AbortSignal;
  onEvent(event: StreamEvent): void;
}

/**
 * Resolves when the connection has ended, for whatever reason, and rejects only if the request
 * can't be made. It never reconnects: that would ask the question again.
 */
async function streamChat({ conversationId, body, signal, onEvent }: Chat): Promise<void> {
  const path = `/v3/chat?conversation_id=${encodeURIComponent(conversationId)}`;
  const { url, headers } = requestTo(path, JSON_BODY);
  const request = { method: "POST", headers, body: JSON.stringify(body) };
  const parser = createParser({
    // A refusal may quote the token, and its words are shown and logged.
    onEvent: ({ event, data }) =>
      onEvent({ event, data: data.replaceAll(settings.aiBot.token, "***") }),
  });
  const deadline = openDeadline(LONGEST_SILENCE, signal);
  try {
    const answer = await streamFetch(url, {
      ...request,
      credentials: "omit",
      signal: deadline.signal,
    });
    const type = answer.headers.get("content-type") ?? "";
    if (!answer.ok || !type.startsWith("text/event-stream"))
      Log2File(`assistant answered: ${answer.status} ${type}`);
    const reader = answer.ok ? answer.body?.getReader() : undefined;
    const decoder = new TextDecoder();
    while (reader) {
      const { done, value } = await reader.read();
      if (done) break;
      deadline.renew();
      parser.feed(decoder.decode(value, { stream: true }));
    }
  } catch (error) {
    // Only the events show whether the answer is complete.
    if (!signal.aborted) logFailure("assistant", error);
  } finally {
    deadline.close();
  }
}

async function clearConversation(id: string): Promise<void> {
  const { data } = await sendHttp({
    ...requestTo(`/v1/conversations/${encodeURIComponent(id)}/clear`, JSON_BODY),
    method: "post",
    timeout: CLEAR_TIMEOUT,
    signal: new AbortController().signal,
    anonymous: true,
  });
  if (typeof data === "string") throw new Error("网络响应失败");
}

const readUpload = asRecord({ data: asRecord({ id: asId }) });

/** Returns the id by which a question refers to the file. */
async function uploadFile(file: { file: string; fileName: string; type: string }) {
  const answer = await upload({
    ...requestTo("/v1/files/upload"),
    body: [{ name: "file", ...file }],
    timeout: UPLOAD_TIMEOUT,
  });
  if (!isSuccess(answer)) throw new Error(`HTTP错误！状态码: ${answer.status}`);
  const { id } = readUpload(parseJson(answer.text)).data;
  if (id === undefined) throw new Error("上传结果没有文件编号");
  return id;
}

export const botApi = { streamChat, clearConversation, uploadFile };
