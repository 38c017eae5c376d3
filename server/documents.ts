import { formFile, Malformed, type OpenCall, type OpenHandlers, Unknown } from "./call";
import { file } from "./reply";
import { storeDocument } from "./world/documents";

const BINARY = "application/octet-stream";

/** Takes one file, as a form or as the bare body. */
async function upload(call: OpenCall) {
  const { name, type, data } =
    call.headers["content-type"] === BINARY
      ? { name: "", type: BINARY, data: call.bytes }
      : await formFile(call);
  if (data.length === 0) throw new Malformed("empty file");
  return { id: storeDocument(call.world, { name, type, data }) };
}

function handOut({ world, params, query }: OpenCall) {
  const id = params.id ?? query.fileid ?? "";
  const document = world.documents.get(id);
  if (!document) throw new Unknown(`document ${id}`);
  return file(document.data, document.type);
}

/** The player asks with a POST whether a recording is ready. */
const readable = (path: string): OpenHandlers => ({ [`GET ${path}`]: handOut, [path]: handOut });

/** The document server. */
export const documents: OpenHandlers = {
  "/doc/v3/upload.do": upload,
  ...readable("/doc/stream/:id"),
  // The app appends the path above to its document base, which ends in "/doc" itself.
  ...readable("/doc/doc/stream/:id"),
};

/** The app gets documents with short ids from the work-phone server itself. */
export const shortDocuments = readable("/readFile.do");
