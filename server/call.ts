import type { Session } from "./world/sessions";
import type { World } from "./world/world";

export type Fields = Record<string, unknown>;
export type Texts = Record<string, string | undefined>;

/** One request to the server, as its handler sees it. */
export interface OpenCall {
  world: World;
  /** The JSON body; empty when the request carries none. */
  body: Fields;
  /** The raw body, for uploads. */
  bytes: Buffer;
  query: Texts;
  /** By their names in lower case. */
  headers: Texts;
  /** The path segment that matched each ":name" of the handler's path. */
  params: Texts;
  /** Sets the cookie by which gateway methods identify the caller. */
  signIn(session: Session): void;
}

/** A request from someone who is logged in. Idempotency keys are per employee, for all paths. */
export interface Call extends OpenCall {
  session: Session;
  /** Runs the effect the first time the key comes; repeats get the first answer or refusal. */
  once<T>(key: string, effect: () => T, options?: OnceOptions): T;
  /** What became of a key, for a receipt; undefined if it has never arrived. */
  outcomeOf(key: string): Outcome | undefined;
}

export interface OnceOptions {
  /** What a repeat must bring unchanged; by default the whole body. */
  content?: unknown;
  /** The answer to a known key with other content. */
  conflict?: Refusal;
}

export type Outcome = { refusal: Refusal } | { refusal?: undefined; answer: unknown };

/**
 * Handlers by path, or by method key for the gateway. What a handler returns is the `data` of a
 * successful answer, unless it is a `Reply`. Paths are POST unless they begin with "GET " or
 * "PUT ", and ":name" matches any one segment.
 */
export type Handlers = Record<string, (call: Call) => unknown>;
/** Handlers of calls that need no login, or that identify their caller in another way. */
export type OpenHandlers = Record<string, (call: OpenCall) => unknown>;

export interface Envelope extends Fields {
  code: number;
  msg: string;
  data?: unknown;
  errorCode?: string;
}

/** The server understood and says no: an envelope, by default with code -1 and HTTP status 200. */
export class Refusal extends Error {
  readonly envelope: Envelope;

  constructor(
    msg: string,
    rest: Partial<Envelope> = {},
    readonly status = 200,
  ) {
    super(msg);
    this.envelope = { code: -1, msg, ...rest };
  }
}

/** No such path, or no such record. Answered with HTTP status 404. */
export class Unknown extends Error {}

/** The request itself is malformed, by a bug in the app. Answered with HTTP status 400. */
export class Malformed extends Error {}

export const sessionInvalid = () =>
  new Refusal("工作机会话已失效，请重新登录", {
    code: -401,
    errorCode: "WORKPHONE_SESSION_INVALID",
  });

/** A required string, not blank. */
export function text(fields: Fields, name: string): string {
  const value = fields[name];
  if (typeof value !== "string" || !value.trim()) throw new Malformed(`${name}: text expected`);
  return value;
}

/** A whole number of at least 1, by default `absent`. */
export function count(fields: Fields, name: string, absent: number): number {
  const value = fields[name] ?? absent;
  if (!Number.isSafeInteger(value) || Number(value) < 1) {
    throw new Malformed(`${name}: whole number from 1 on expected`);
  }
  return Number(value);
}

export function list(fields: Fields, name: string): unknown[] {
  const value = fields[name];
  if (!Array.isArray(value)) throw new Malformed(`${name}: list expected`);
  return value;
}

export const isFields = (value: unknown): value is Fields =>
  typeof value === "object" && value !== null && !Array.isArray(value);

/** The parameters of a gateway method that gets them as one object, `jsonParam`. */
export function jsonParam(call: OpenCall): Fields {
  if (!isFields(call.body.jsonParam)) throw new Malformed("jsonParam: object expected");
  return call.body.jsonParam;
}

/** The parts of a multipart form; none when the body isn't one. */
export async function formOf({ bytes, headers }: OpenCall): Promise<FormData> {
  const request = new Request("http://server.test", {
    method: "POST",
    headers: { "content-type": headers["content-type"] ?? "" },
    body: new Uint8Array(bytes),
  });
  const form: unknown = await request.formData().catch(() => undefined);
  return form instanceof FormData ? form : new FormData();
}

/** The first file of a multipart form. */
export async function formFile(call: OpenCall) {
  for (const [field, part] of await formOf(call)) {
    if (typeof part === "string") continue;
    return { field, name: part.name, type: part.type, data: Buffer.from(await part.arrayBuffer()) };
  }
  throw new Malformed("form with a file expected");
}

/** One page of a list, counted from 1. */
export const page = <T>(rows: T[], index: number, size: number): T[] =>
  rows.slice((index - 1) * size, index * size);
