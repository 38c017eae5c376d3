import { vi } from "vitest";
import { jxFetch } from "@/core/http/jxFetch";

/**
 * Stands in for the server: the calls of the app's HTTP client get these answers in turn, the last
 * one for ever. An Error is a connection that breaks; a function is asked when its turn comes. Gives
 * the list of what was sent.
 */
export function answerCalls(...answers: unknown[]) {
  const sent: { path: string; body: unknown }[] = [];
  jxFetch.init();
  jxFetch.setRequestConfig({
    baseURL: "http://server.test/",
    httpHeader: { "Content-Type": "application/json" },
  });
  vi.stubGlobal("fetch", async (url: string, { body }: { body?: string }) => {
    const next = answers[Math.min(sent.length, answers.length - 1)];
    const path = url.replace("http://server.test", "");
    sent.push({ path, body: body === undefined ? undefined : JSON.parse(body) });
    const answer = typeof next === "function" ? await next() : next;
    if (answer instanceof Error) throw answer;
    return Response.json(answer);
  });
  return sent;
}
