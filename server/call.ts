import type { Session } from "./world/sessions";
import type { World } from "./world/world";

export type Fields = Record<string, unknown>;

/** One request to the work-phone server, as its handler sees it. */
export interface OpenCall {
  world: World;
  /** The JSON body; for a gateway method without its `apiKey`. */
  body: Fields;
  query: Record<string, string | undefined>;
  /** Gives the caller the cookie by which gateway methods know it. */
  signIn(session: Session): void;
}

/** A request of someone who is logged in. */
export interface Call extends OpenCall {
  session: Session;
  /** Runs the effect the first time this caller brings the key; repeats get the first answer. */
  once<T>(key: string, effect: () => T): T;
}

/**
 * Handlers by path, or by method key for the gateway. What a handler returns is the `data` of a
 * successful answer. Paths are POST unless "GET " stands before them.
 */
export type Handlers = Record<string, (call: Call) => unknown>;
/** Handlers of calls that need no login. */
export type OpenHandlers = Record<string, (call: OpenCall) => unknown>;

export interface Envelope {
  code: number;
  msg: string;
  data?: unknown;
  errorCode?: string;
}

/** The server understood and says no: an envelope with a negative code. */
export class Refusal extends Error {
  readonly envelope: Envelope;

  constructor(msg: string, rest: Partial<Envelope> = {}) {
    super(msg);
    this.envelope = { code: -1, msg, ...rest };
  }
}

/** The request itself is wrong: the app has a fault. Answered with HTTP status 400. */
export class Malformed extends Error {}

export const sessionInvalid = () =>
  new Refusal("工作机会话已失效，请重新登录", {
    code: -401,
    errorCode: "WORKPHONE_SESSION_INVALID",
  });

/** A text that has to be there. */
export function text(fields: Fields, name: string): string {
  const value = fields[name];
  if (typeof value !== "string" || !value.trim()) throw new Malformed(`${name}: text expected`);
  return value;
}

/** A whole number from 1 on; absent gives the default. */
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

/** The fields of a gateway method that sends them as one object. */
export function jsonParam(call: OpenCall): Fields {
  if (!isFields(call.body.jsonParam)) throw new Malformed("jsonParam: object expected");
  return call.body.jsonParam;
}

/** One page of a list, counted from 1. */
export const page = <T>(rows: T[], index: number, size: number): T[] =>
  rows.slice((index - 1) * size, index * size);
