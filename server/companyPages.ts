import { readFile } from "node:fs/promises";
import { resolve } from "node:path";
import type { FastifyInstance } from "fastify";

/** Everything that uses the server runs in the project's folder. */
const pages = resolve("server/pages");

/** The company's web pages, under each address that an edition of the app gives them. */
export async function companyPages(app: FastifyInstance) {
  for (const base of ["/crm-mini/phone/", "/crm/test/", "/crm/prod/"]) {
    const send = (path: string, file: string, type: string) =>
      app.get(base + path, async (_request, reply) =>
        reply.type(`${type}; charset=utf-8`).send(await readFile(`${pages}/${file}`)),
      );
    send("", "company.html", "text/html");
    send("company.js", "company.js", "text/javascript");
  }
}
