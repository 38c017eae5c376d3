import { vi } from "vitest";
import { type Backend, createBackend, type Incoming } from "../../server/backend";
import { sessionData } from "../../server/handlers/session";
import { isStream } from "../../server/reply";
import { PHONES, sessionOf } from "../../server/world/sessions";

const ORIGIN = "http://server.test";

/** Carries a request to the server. No reply means that the connection broke. */
export type Carrier = (request: Incoming) => ReturnType<Backend["answer"]>;

/**
 * For a store's test: the app's real HTTP client and login, on the local server's own handlers but
 * without HTTP. Returns the server, with its `world`, `requests` and `fault`.
 */
export async function startLocalApp(
  server: Backend = createBackend(),
  phoneSn: string = PHONES.first,
): Promise<Backend> {
  const logIn = await connect(server, phoneSn, server.answer);
  logIn();
  return server;
}

/**
 * Connects the currently loaded modules. Returns a function that logs in with the phone's current
 * session, as a session check does.
 */
export async function connect({ world }: Backend, phoneSn: string, carry: Carrier) {
  const { initJxFetch } = await import("@/app/http/initJxFetch");
  const { jxFetch } = await import("@/core/http/jxFetch");
  const { CommonStore } = await import("@/session/commonStore");
  const { parseValidateSessionResponse } = await import("@/session/contract");
  const { currentLogin } = await import("@/session/currentLogin");
  let cookie = "";
  vi.stubGlobal("fetch", (url: string, init: RequestInit = {}) => {
    const headers = { ...Object.fromEntries(new Headers(init.headers)), cookie };
    const bytes = Buffer.from(typeof init.body === "string" ? init.body : "");
    const answer = carry({ method: init.method ?? "GET", url, headers, bytes });
    return new Promise<Response>((resolve, reject) => {
      init.signal?.addEventListener("abort", () => reject(new Error("aborted")));
      answer.then(asResponse).then(resolve, reject);
    });
  });
  world.origin = ORIGIN;
  initJxFetch();
  jxFetch.setServer(`${ORIGIN}/workphone/`);
  currentLogin.phoneSn = phoneSn;

  return function logIn(): void {
    const session = sessionOf(world, phoneSn);
    if (!session) throw new Error(`Nobody is logged in on ${phoneSn}`);
    cookie = `workphone_session=${session.id}`;
    const answer = { code: 0, data: sessionData(world, session) };
    CommonStore.setBusinessUser(parseValidateSessionResponse(answer).data);
  };
}

function asResponse(reply: Awaited<ReturnType<Carrier>>): Response {
  if (!reply) throw new Error("connection cut");
  const { body, status, headers } = reply;
  if (isStream(body)) throw new Error("Streams need a server with HTTP");
  return new Response(typeof body === "string" ? body : new Uint8Array(body), { status, headers });
}
