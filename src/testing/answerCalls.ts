import { vi } from "vitest";
import { jxFetch } from "@/core/http/jxFetch";

/**
 * Stands in for the server: the calls of the app's HTTP client get these answers in turn, and then
 * the last one for ever. An Error breaks the connection; a function is called to get the answer.
 * Returns the list of what was sent, which grows.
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
