import staticFiles from "@fastify/static";
import fastify, { type FastifyReply, type FastifyRequest } from "fastify";
import { type Envelope, type Fields, isFields, Malformed, Refusal, sessionInvalid } from "./call";
import { companyPages } from "./companyPages";
import { documentServer } from "./documents";
import { type ActiveFault, type Fault, type FaultHandle, Faults } from "./faults";
import { handlers, openHandlers } from "./handlers";
import { onlyOnce } from "./once";
import type { Session } from "./world/sessions";
import { createWorld, type World } from "./world/world";

export interface LoggedRequest {
  method: string;
  /** The path as the app names it ("/api/workphone/…"), or the method key of a gateway call. */
  path: string;
  query: Record<string, string | undefined>;
  headers: FastifyRequest["headers"];
  body: unknown;
  at: number;
}

export interface WorkPhoneServer {
  url: string;
  port: number;
  world: World;
  /** What arrived so far, in order. */
  requests: LoggedRequest[];
  /** Makes calls of a path go wrong; paths are those of `requests`. */
  fault(path: string, fault: Fault): FaultHandle;
  close(): Promise<void>;
}

export interface ServerOptions {
  /** 0, the default, takes a free one. */
  port?: number;
  /** Folder of the browser build; without it there is only the API. */
  web?: string;
  world?: World;
}

const COOKIE = "workphone_session";

class Unknown extends Error {
  readonly statusCode = 404;
}

declare module "fastify" {
  interface FastifyRequest {
    apiPath?: string;
    fault?: ActiveFault | undefined;
  }
}

/** Starts a work-phone server with a state of its own, reachable from this machine only. */
export async function startServer(options: ServerOptions = {}): Promise<WorkPhoneServer> {
  const world = options.world ?? createWorld();
  const requests: LoggedRequest[] = [];
  const faults = new Faults();
  const once = onlyOnce();
  const app = fastify({ forceCloseConnections: true, bodyLimit: 64 * 1024 * 1024 });

  app.addHook("preHandler", async (request, reply) => {
    const path = apiPath(request);
    if (!path) return;
    request.apiPath = path;
    request.fault = faults.take(path);
    requests.push({
      method: request.method,
      path,
      query: request.query as LoggedRequest["query"],
      headers: request.headers,
      body: request.body,
      at: world.now(),
    });
    const { cut, status, envelope } = request.fault ?? {};
    if (cut === "before") return disconnect(reply);
    if (status || envelope) return reply.code(status ?? 200).send(envelope ?? {});
  });

  app.addHook("onSend", async (request, reply, payload) => {
    const { fault } = request;
    if (!fault) return payload;
    await fault.released;
    if (fault.delay) await new Promise((resolve) => setTimeout(resolve, fault.delay));
    if (fault.cut) disconnect(reply);
    return payload;
  });

  app.setErrorHandler((error: Error & { statusCode?: number }, _request, reply) => {
    if (error instanceof Refusal) return reply.code(200).send(error.envelope);
    const status = error instanceof Malformed ? 400 : (error.statusCode ?? 500);
    if (status === 500) console.error(error);
    return reply.code(status).send({ code: -1, msg: `${status} ${error.message}` });
  });

  app.setNotFoundHandler((request) => {
    throw new Unknown(`${request.method} ${request.url}`);
  });

  async function answer(request: FastifyRequest, reply: FastifyReply): Promise<Envelope> {
    const path = request.apiPath ?? "";
    const body = fieldsOf(request);
    const call = {
      world,
      body,
      query: request.query as LoggedRequest["query"],
      signIn: (session: Session) =>
        void reply.header("Set-Cookie", `${COOKIE}=${session.id}; Path=/; HttpOnly; SameSite=Lax`),
    };
    const key = request.method === "POST" ? path : `${request.method} ${path}`;
    const open = openHandlers[key];
    if (open) return { code: 0, msg: "", data: await open(call) };
    const handler = handlers[key];
    if (!handler) throw new Unknown(key);
    const id = path.startsWith("/") ? call.query.sessionId : cookie(request);
    const session = world.sessions.find((one) => one.id === id);
    if (!session) throw sessionInvalid();
    const data = await handler({
      ...call,
      session,
      once: (name, effect) => once([session.staff.staffId, path, name].join("|"), body, effect),
    });
    return { code: 0, msg: "", data };
  }

  app.all("/workphone/*", answer);
  app.post("/mycrm/api.do", answer);
  await app.register(documentServer, { world });
  await app.register(companyPages);
  if (options.web) await app.register(staticFiles, { root: options.web });

  world.origin = await app.listen({ host: "127.0.0.1", port: options.port ?? 0 });
  return {
    url: world.origin,
    port: Number(new URL(world.origin).port),
    world,
    requests,
    fault: (path, fault) => faults.add(path, fault),
    close: async () => {
      faults.releaseAll();
      await app.close();
    },
  };
}

/** The name by which the app calls this path; nothing for pages and files of the app itself. */
function apiPath(request: FastifyRequest): string | undefined {
  const path = request.url.replace(/\?.*$/, "");
  if (path === "/workphone/api.do" || path === "/mycrm/api.do") {
    const { apiKey } = { ...(request.query as Fields), ...fieldsOf(request) };
    return typeof apiKey === "string" ? apiKey : path;
  }
  if (path.startsWith("/workphone/")) return path.slice("/workphone".length);
  return path.startsWith("/doc/") ? path : undefined;
}

function fieldsOf(request: FastifyRequest): Fields {
  if (request.method === "GET") return {};
  if (!isFields(request.body)) throw new Malformed("JSON object expected");
  return request.body;
}

const cookie = (request: FastifyRequest): string | undefined =>
  request.headers.cookie?.match(new RegExp(`(?:^|; )${COOKIE}=([^;]*)`))?.[1];

function disconnect(reply: FastifyReply): FastifyReply {
  reply.hijack();
  reply.raw.destroy();
  return reply;
}
