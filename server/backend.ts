/*
 * Answers the app's requests without a network, so that a server or a test can hand them in
 * directly. Each request is parsed and logged, then meets any fault injected for its path, which
 * can cut, replace or delay the reply. Otherwise a handler is looked up and run, and its result or
 * error becomes the reply. The world, the log, the faults and the once-keys belong to one backend
 * and are shared by its requests.
 */
import {
  type Handlers,
  isFields,
  Malformed,
  type OpenCall,
  Refusal,
  sessionInvalid,
  type Texts,
  Unknown,
} from "./call";
import { type ActiveFault, type Fault, type FaultHandle, Faults } from "./faults";
import { handlers, openHandlers, services } from "./handlers";
import { OnceKeys } from "./once";
import { isStream, json, Reply, success } from "./reply";
import { findHandler, nameOf } from "./routing";
import { createWorld, type World } from "./world/world";

/** A request, however it travelled. */
export interface Incoming {
  method: string;
  /** Path and query, with or without the origin. */
  url: string;
  /** By their names in lower case. */
  headers: Texts;
  /**
   * The body as it arrived, which handlers get beside the parsed JSON.
   */
  bytes: Buffer;
}

export interface LoggedRequest {
  method: string;
  /**
   * The path as the app names it ("/api/workphone/…"), the method key of a gateway call, or the
   * whole path of another service ("/doc/…").
   */
  path: string;
  query: Texts;
  headers: Texts;
  /** The JSON body, if there is one. */
  body: unknown;
  at: number;
}

/** The work-phone server without its HTTP. */
export interface Backend {
  world: World;
  /** What arrived so far, in order. */
  requests: LoggedRequest[];
  /** Injects a fault into calls to `path`, written as in `requests`. */
  fault(path: string, fault: Fault): FaultHandle;
  /** Returns undefined when the connection is to be cut. */
  answer(incoming: Incoming): Promise<Reply | undefined>;
  /** Releases every held answer. */
  releaseAll(): void;
}

export const COOKIE = "workphone_session";
/**
 * These are looked up first, so a request that matches one of them is answered without a session.
 */
const withoutSession = { ...openHandlers, ...services };

/** `more` are extra handlers, with which tests try out the server itself. */
export function createBackend(world: World = createWorld(), more: Handlers = {}): Backend {
  const requests: LoggedRequest[] = [];
  const faults = new Faults();
  const keys = new OnceKeys();
  // An extra handler replaces a built-in one under the same key, because it is spread last.
  const withSession = { ...handlers, ...more };

  // The order of the checks decides the error: an unknown path fails before a malformed body, and
  // that before a missing session. The body checked is the raw one from the log, since the call
  // already carries {} in place of anything that isn't an object.
  function handle({ method, path, body }: LoggedRequest, call: Omit<OpenCall, "params">) {
    const open = findHandler(withoutSession, method, path);
    if (open) return open.handler({ ...call, params: open.params });
    const found = findHandler(withSession, method, path);
    if (!found) throw new Unknown(`${method} ${path}`);
    if (method !== "GET" && !isFields(body)) throw new Malformed("JSON object expected");
    // Paths with a leading slash carry the session in the query; gateway calls, named by their
    // method key, carry it in the cookie.
    const id = path.startsWith("/") ? call.query.sessionId : sessionCookie(call.headers);
    const session = world.sessions.find((one) => one.id === id);
    if (!session) throw sessionInvalid();
    // The staff id in front keeps two people's equal keys apart, while two sessions of the same
    // person share them.
    const own = (key: string) => `${session.staff.staffId}|${key}`;
    return found.handler({
      ...call,
      params: found.params,
      session,
      once: (key, effect, options) => keys.run(own(key), effect, { content: body, ...options }),
      outcomeOf: (key) => keys.outcomeOf(own(key)),
    });
  }

  async function apply(request: LoggedRequest, bytes: Buffer): Promise<Reply> {
    // A handler signs in before its reply exists, so the cookie waits here and is added
    // afterwards. If the handler then throws, no cookie is sent.
    const cookie: Record<string, string> = {};
    try {
      const result = await handle(request, {
        world,
        bytes,
        body: isFields(request.body) ? request.body : {},
        query: request.query,
        headers: request.headers,
        signIn: ({ id }) => {
          cookie["set-cookie"] = `${COOKIE}=${id}; Path=/; HttpOnly; SameSite=Lax`;
        },
      });
      const { body, headers, status } = result instanceof Reply ? result : success(result);
      return new Reply(body, { ...headers, ...cookie }, status);
    } catch (error) {
      return replyToFailure(error);
    }
  }

  async function answer(incoming: Incoming): Promise<Reply | undefined> {
    const request = readRequest(incoming, world.now());
    // Logged before any fault applies, so even a request whose connection is cut appears in the
    // log.
    requests.push(request);
    const fault = faults.take(request.path);
    // Cut here, the request has no effect on the world. With any other cut the handler has run and
    // just its reply is lost, unless the fault supplies the reply itself.
    if (fault?.cut === "before") return undefined;
    const reply =
      fault?.status || fault?.envelope
        ? json(fault.envelope ?? {}, fault.status)
        : await apply(request, incoming.bytes);
    if (!fault) return reply;
    // The test is for undefined because 0 is valid and strikes before the first piece. The stream
    // does its own waiting, so this returns at once.
    if (fault.afterPieces !== undefined && isStream(reply.body)) {
      return new Reply(interrupted(reply.body, fault), reply.headers, reply.status);
    }
    await heldBack(fault);
    return fault.cut ? undefined : reply;
  }

  return {
    world,
    requests,
    answer,
    fault: (path, fault) => faults.add(path, fault),
    releaseAll: () => faults.releaseAll(),
  };
}

export function readRequest({ method, url, headers, bytes }: Incoming, at: number): LoggedRequest {
  const { pathname, searchParams } = new URL(url, "http://server.test");
  // If a name is repeated in the query, its last value stays: a=1&a=2 gives 2.
  const query = Object.fromEntries(searchParams);
  const body = headers["content-type"]?.startsWith("application/json") ? parsed(bytes) : undefined;
  const apiKey = (isFields(body) && body.apiKey) || query.apiKey;
  return { method, path: nameOf(pathname, apiKey), query, headers, body, at };
}

/**
 * Broken JSON becomes undefined instead of an error here, so the request is still logged and
 * handlers with a session can refuse it as malformed.
 */
function parsed(bytes: Buffer): unknown {
  try {
    return JSON.parse(bytes.toString());
  } catch {
    return undefined;
  }
}

/**
 * The name must start the header or follow "; ", so a longer name that ends the same way doesn't
 * match. "a=1; workphone_session=s7" gives "s7".
 */
const sessionCookie = ({ cookie }: Texts) =>
  cookie?.match(new RegExp(`(?:^|; )${COOKIE}=([^;]*)`))?.[1];

function replyToFailure(error: unknown): Reply {
  if (error instanceof Refusal) return json(error.envelope, error.status);
  const status = error instanceof Malformed ? 400 : error instanceof Unknown ? 404 : 500;
  if (status === 500) console.error(error);
  const message = error instanceof Error ? error.message : String(error);
  return json({ code: -1, msg: `${status} ${message}` }, status);
}

/**
 * The delay starts to count after the release, so a fault with both waits for one and then the
 * other.
 */
async function heldBack({ released, delay }: ActiveFault): Promise<void> {
  await released;
  if (delay) await new Promise((resolve) => setTimeout(resolve, delay));
}

/**
 * With afterPieces at 2, two pieces go out, then the stream waits and either breaks off with an
 * error or carries on. A stream that ends sooner is never struck.
 */
async function* interrupted(pieces: AsyncIterable<string>, fault: ActiveFault) {
  const strikeAfter = async (sent: number) => {
    if (sent !== fault.afterPieces) return;
    await heldBack(fault);
    if (fault.cut) throw new Error("connection cut");
  };
  let sent = 0;
  await strikeAfter(sent);
  for await (const piece of pieces) {
    yield piece;
    await strikeAfter(++sent);
  }
}
