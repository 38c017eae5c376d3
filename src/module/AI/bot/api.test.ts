/*
 * Runs the service's requests against a local HTTP server, so that chunking, broken connections
 * and timeouts are real rather than mocked. A test first sets up its answers, which also points
 * the settings at that server, and then calls the API. Streamed events are collected in a list,
 * and an empty list stands for a chat that ended without any.
 */
import { setTimeout as pause } from "node:timers/promises";
import { afterEach, expect, it, vi } from "vitest";
import { settings } from "@/core/settings/settings";
import { type Answer, cut, json, serve, silence } from "@/testing/httpServer";
import { logLines } from "@/testing/logLines";
import { botApi } from "./api";
import type { StreamEvent } from "./streamEvents";

const TOKEN = "secret_123";

async function botAnswering(...answers: Answer[]) {
  const { url, seen } = await serve(...answers);
  // Must run before a request is made, because the address and token are read from the settings at
  // that time.
  settings.aiBot = { ...settings.aiBot, url, token: TOKEN };
  return seen;
}

async function chat() {
  const events: StreamEvent[] = [];
  const { signal } = new AbortController();
  await botApi.streamChat({ conversationId: "", body: {}, signal, onEvent: (e) => events.push(e) });
  return events;
}

afterEach(() => vi.useRealTimers());

it("puts together what the network has cut in two, and hides the token", async () => {
  // Sending single bytes splits the four-byte emoji and the line ends, so this fails unless
  // decoder and parser keep their state between chunks.
  const seen = await botAnswering(async (_, response) => {
    for (const byte of Buffer.from(`data:羊毛👗\r\n\r\nevent:error\ndata:${TOKEN}\n\n`)) {
      response.write(Buffer.of(byte));
      await pause(1);
    }
    response.end();
  });
  expect(await chat()).toEqual([{ data: "羊毛👗" }, { event: "error", data: "***" }]);
  expect(seen).toMatchObject([
    { url: "/v3/chat?conversation_id=", headers: { authorization: `Bearer ${TOKEN}` } },
  ]);
});

it("never repeats a question, whatever becomes of the connection", async () => {
  // The body holds a well-formed event to prove that a refusal's content isn't read as an answer.
  const refusal: Answer = (_, response) => void response.writeHead(500).end("data:x\n\n");
  const seen = await botAnswering(cut, refusal);
  logLines();
  expect([await chat(), await chat()]).toEqual([[], []]);
  // Two chats, two requests: a retry would show up as a third.
  expect(seen).toHaveLength(2);
  expect(logLines()).toEqual(["assistant: TypeError fetch failed", "assistant answered: 500 "]);
});

it("times out if the stream, or a request to clear the conversation, gets no answer", async () => {
  await botAnswering(silence);
  // Set before the requests start, so that their timeouts run on the fake clock.
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  const [answer, clear] = [chat(), botApi.clearConversation("1")];
  vi.advanceTimersByTime(30_000);
  await expect(clear).rejects.toThrow("timeout");
  // 30 + 90 seconds reach the stream's limit of 120 seconds of silence; it then resolves without
  // events, whereas clearing rejects.
  vi.advanceTimersByTime(90_000);
  expect(await answer).toEqual([]);
});

it("counts the conversation as cleared only with a good status and a readable answer", async () => {
  // In turn: readable but a bad status, a good status but unreadable, and both good.
  await botAnswering(json({}, 404), (_, response) => void response.end("<html>"), json({}));
  await expect(botApi.clearConversation("1")).rejects.toThrow();
  await expect(botApi.clearConversation("1")).rejects.toThrow();
  await botApi.clearConversation("1");
});
