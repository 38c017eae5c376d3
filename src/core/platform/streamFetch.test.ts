/*
 * Checks the request that `streamFetch` hands to Expo's `fetch`, which is mocked so that nothing
 * goes out.
 */
import { fetch } from "expo/fetch";
import { expect, it, vi } from "vitest";
// The phone half; a browser chooses the encoding itself.
import { streamFetch } from "./streamFetch.ts";

vi.mock("expo/fetch", () => ({ fetch: vi.fn() }));

it("asks for plain bytes, and sends the caller's headers in whatever form they come", () => {
  const own: [string, string] = ["range", "bytes=0-"];
  for (const headers of [[own], Object.fromEntries([own]), new Headers([own])]) {
    streamFetch("https://docs/1", { method: "POST", headers });
    const [, sent] = vi.mocked(fetch).mock.lastCall ?? [];
    expect(sent?.method).toBe("POST");
    // `Headers` iterates by name in sorted order and in lower case, so the added header comes
    // before "range".
    expect([...new Headers(sent?.headers)]).toEqual([["accept-encoding", "identity"], own]);
  }
});
