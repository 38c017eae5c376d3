import multipart from "@fastify/multipart";
import type { FastifyInstance } from "fastify";
import { Malformed } from "./call";
import { storeDocument } from "./world/documents";
import type { World } from "./world/world";

/** The document server: takes one file, as a form or as the bare body, and hands files out. */
export async function documentServer(app: FastifyInstance, { world }: { world: World }) {
  await app.register(multipart, { limits: { fileSize: 64 * 1024 * 1024 } });
  app.addContentTypeParser(
    "application/octet-stream",
    { parseAs: "buffer" },
    async (_: unknown, body: Buffer) => body,
  );

  app.post("/doc/v3/upload.do", async (request) => {
    if (Buffer.isBuffer(request.body)) {
      return stored({ name: "", type: "application/octet-stream", data: request.body });
    }
    const file = request.isMultipart() ? await request.file() : undefined;
    if (!file) throw new Malformed("file expected");
    return stored({ name: file.filename, type: file.mimetype, data: await file.toBuffer() });
  });

  const stored = (document: Parameters<typeof storeDocument>[1]) => {
    if (document.data.length === 0) throw new Malformed("empty file");
    return { code: 0, msg: "", data: { id: storeDocument(world, document) } };
  };

  // The app appends the second path to its document base, which ends in "/doc" itself.
  for (const path of ["/doc/stream/:id", "/doc/doc/stream/:id"]) {
    app.get<{ Params: { id: string } }>(path, async (request, reply) => {
      const document = world.documents.get(request.params.id);
      if (!document) return reply.callNotFound();
      return reply.type(document.type).send(document.data);
    });
  }
}
