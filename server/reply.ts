import type { Fields } from "./call";

/** A complete HTTP answer. A handler returns one when the usual envelope doesn't fit. */
export class Reply {
  constructor(
    readonly body: string | Buffer | AsyncIterable<string>,
    readonly headers: Record<string, string>,
    readonly status = 200,
  ) {}
}

/** A JSON body without the usual envelope, with any status. */
export const json = (body: unknown, status = 200) =>
  new Reply(JSON.stringify(body), { "content-type": "application/json; charset=utf-8" }, status);

/** A successful envelope; `beside` are further fields next to its `data`. */
export const success = (data: unknown, beside: Fields = {}) =>
  json({ code: 0, msg: "", data, ...beside });

export function file(data: string | Buffer, type: string, headers: Record<string, string> = {}) {
  return new Reply(data, { "content-type": type, ...headers });
}

/** Sends each piece as soon as it is made. When making one fails, the connection is cut. */
export function stream(
  pieces: Iterable<string> | AsyncIterable<string>,
  type = "text/event-stream; charset=utf-8",
) {
  async function* inOrder() {
    yield* pieces;
  }
  return new Reply(inOrder(), { "content-type": type, "cache-control": "no-cache" });
}

export const isStream = (body: Reply["body"]): body is AsyncIterable<string> =>
  typeof body !== "string" && Symbol.asyncIterator in body;
