import type { ServerResponse } from "node:http";
import { createServer, type IncomingHttpHeaders, type IncomingMessage } from "node:http";
import type { AddressInfo } from "node:net";
import { onTestFinished } from "vitest";

export type Answer = (request: IncomingMessage, response: ServerResponse, body: string) => void;

export interface Arrival {
  method: string;
  url: string;
  body: string;
  headers: IncomingHttpHeaders;
}

/**
 * A real HTTP server for one test. It sends these answers in turn, and then the last one for ever,
 * logs what arrived, and allows requests from other origins.
 */
export async function serve(...answers: Answer[]): Promise<{ seen: Arrival[]; url: string }> {
  const seen: Arrival[] = [];
  const server = createServer(async (request, response) => {
    const { method = "", url = "", headers } = request;
    response.setHeader("Access-Control-Allow-Origin", headers.origin ?? "*");
    response.setHeader("Access-Control-Allow-Credentials", "true");
    response.setHeader("Access-Control-Allow-Headers", "content-type");
    if (method === "OPTIONS") return void response.end();
    let body = "";
    for await (const part of request) body += part;
    seen.push({ method, url, body, headers });
    answers[Math.min(seen.length, answers.length) - 1]?.(request, response, body);
  });
  await new Promise<void>((done) => server.listen(0, "127.0.0.1", done));
  onTestFinished(() => {
    server.closeAllConnections();
    server.close();
  });
  return { seen, url: `http://127.0.0.1:${(server.address() as AddressInfo).port}` };
}

export const json =
  (body: unknown, status = 200): Answer =>
  (_request, response) =>
    void response.writeHead(status).end(JSON.stringify(body));

/** Takes the request and never answers. */
export const silence: Answer = () => {};
/** Ends the connection without an answer. */
export const cut: Answer = (request) => void request.socket.destroy();
/** Ends the connection in the middle of the answer. */
export const cutInside: Answer = (request, response) => {
  response.writeHead(200, { "Content-Length": "100" }).write('{"code":');
  setTimeout(() => request.socket.destroy(), 20);
};
