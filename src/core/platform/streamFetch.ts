import { fetch } from "expo/fetch";

type Init = Parameters<typeof fetch>[1];

/**
 * React Native's own `fetch` gives an answer only when all of it has arrived; this one streams. It
 * asks for plain bytes: compressed ones would be held back, and come without their length.
 */
export function streamFetch(url: string, init?: Init): ReturnType<typeof fetch> {
  const headers = new Headers(init?.headers);
  headers.set("Accept-Encoding", "identity");
  return fetch(url, { ...init, headers });
}
