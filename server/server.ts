import type { ServerResponse } from "node:http";
import staticFiles from "@fastify/static";
import fastify, { type FastifyRequest } from "fastify";
import { type Backend, createBackend, type Incoming } from "./backend";
import type { Handlers } from "./call";
import { isStream, type Reply } from "./reply";
import { prefixes } from "./routing";
import { addReminder } from "./world/reminders";
import type { World } from "./world/world";

export interface WorkPhoneServer extends Pick<Backend, "world" | "requests" | "fault"> {
  url: string;
  port: number;
  /** The first segments of the paths that need this server, for a proxy in front of it. */
  prefixes: string[];
  close(): Promise<void>;
}

export interface ServerOptions {
  /** 0, the default, takes any free port. */
  port?: number;
  /** Folder of the browser build; without it there is only the API. */
  web?: string;
  world?: World;
  /** Adds a task reminder for the simulated phone. */
  withReminder?: boolean;
  /** Extra handlers, with which tests try out the server itself. */
  handlers?: Handlers;
}

/** Starts a work-phone server with a state of its own, reachable from this machine only. */
export async function startServer(options: ServerOptions = {}): Promise<WorkPhoneServer> {
  const { world, requests, fault, answer, releaseAll } = createBackend(
    options.world,
    options.handlers,
  );
  if (options.withReminder) addReminder(world);
  const app = fastify({
    forceCloseConnections: true,
    bodyLimit: 64 * 1024 * 1024,
    // Chromium resends a POST by itself when a reused connection is cut.
    maxRequestsPerSocket: 1,
  });
  app.removeAllContentTypeParsers();
  app.addContentTypeParser("*", { parseAs: "buffer" }, (_, bytes, done) => done(null, bytes));

  for (const prefix of prefixes) {
    app.all(`${prefix}*`, async (request, reply) => {
      reply.hijack();
      await send(await answer(incoming(request)), reply.raw);
    });
  }
  if (options.web) await app.register(staticFiles, { root: options.web });

  world.origin = await app.listen({ host: "127.0.0.1", port: options.port ?? 0 });
  return {
    url: world.origin,
    port: Number(new URL(world.origin).port),
    prefixes,
    world,
    requests,
    fault,
    close: async () => {
      releaseAll();
      await app.close();
    },
  };
}

const incoming = ({ method, url, headers, body }: FastifyRequest): Incoming => ({
  method,
  url,
  headers: Object.fromEntries(Object.entries(headers).map(([name, value]) => [name, `${value}`])),
  bytes: Buffer.isBuffer(body) ? body : Buffer.alloc(0),
});

async function send(reply: Reply | undefined, response: ServerResponse): Promise<void> {
  if (!reply) return void response.destroy();
  const { status, headers, body } = reply;
  if (!isStream(body)) {
    response.writeHead(status, { "content-length": Buffer.byteLength(body), ...headers });
    return void response.end(body);
  }
  response.writeHead(status, headers).flushHeaders();
  try {
    for await (const piece of body) {
      if (response.destroyed) return;
      // Waits until the piece is sent, so that a cut right after it doesn't lose it.
      await new Promise((sent) => response.write(piece, sent));
    }
    response.end();
  } catch {
    response.destroy();
  }
}
