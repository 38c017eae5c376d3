/*
 * Takes in images and videos for moments in three steps. An announcement is checked against the
 * limits and gets a ticket with upload instructions; the files then arrive under that ticket; a
 * confirmation turns the completed ticket into a `mediaRef` that a dispatch can name. The ticket
 * record carries the state between the steps: the announced type and sizes, then the ids of the
 * stored documents, and last the reference. Each of these ids is set once, so repeating a step
 * gives the same result.
 */
import { randomUUID } from "node:crypto";
import {
  type Call,
  count,
  formFile,
  formOf,
  type Handlers,
  isFields,
  Malformed,
  type OpenCall,
  type OpenHandlers,
  text,
} from "../../call";
import { FILES_ORIGIN } from "../../samples/address";
import { storeDocument } from "../../world/documents";
import { type Metadata, momentsOf, type Ticket } from "../../world/moments";
import { CAPABILITIES, inAnHour, MOMENTS, onceBy, refusal } from "./protocol";

export const TRANSFERS = {
  image: "/doc/moments/image",
  video: "/doc/moments/video",
  cover: "/doc/moments/cover",
};

const TICKET_HEADER = "x-upload-ticket";
/**
 * The instructions tell the client to send this field with an image, and the receiving handler
 * insists on it, so both read it from here.
 */
const BUSINESS_FIELD = { name: "business", value: "moments" };
const COVER_TYPE = "image/jpeg";

function announcedMedium({ body }: Call): Pick<Ticket, "kind" | "metadata"> {
  const { kind } = body;
  if (kind !== "IMAGE" && kind !== "VIDEO") throw new Malformed("kind: IMAGE or VIDEO expected");
  // An omitted measure stays undefined and does not reach `count`, because width and height are
  // optional.
  const measure = (name: string) => (body[name] === undefined ? undefined : count(body, name, 0));
  const metadata: Metadata = {
    mimeType: text(body, "mimeType"),
    fileSize: count(body, "fileSize", 0),
    width: measure("width"),
    height: measure("height"),
    durationMs: kind === "VIDEO" ? count(body, "durationMs", 0) : undefined,
  };
  const limit = kind === "IMAGE" ? CAPABILITIES.imageLimit : CAPABILITIES.videoLimit;
  // Images have no duration, so theirs counts as 0 and passes. The cover type has to be JPEG for a
  // video and absent for an image: an image announced with a cover is refused.
  const isAllowed =
    limit.allowedMimeTypes.includes(metadata.mimeType) &&
    metadata.fileSize <= limit.maxFileSizeBytes &&
    (metadata.durationMs ?? 0) <= CAPABILITIES.videoLimit.maxDurationMs &&
    body.coverMimeType === (kind === "VIDEO" ? COVER_TYPE : undefined);
  if (!isAllowed) throw refusal("MEDIA_UNSUPPORTED");
  return { kind, metadata };
}

function instructionFor(ticket: string, { kind, metadata }: Pick<Ticket, "kind" | "metadata">) {
  const headersFor = (type: string) => [
    { name: TICKET_HEADER, value: ticket },
    { name: "content-type", value: type },
  ];
  // An image goes up as a form in one POST. A video takes two PUT requests, one for the file and
  // one for its cover, both with the same ticket.
  if (kind === "IMAGE") {
    const uploadUrl = FILES_ORIGIN + TRANSFERS.image;
    const headers = headersFor("multipart/form-data");
    return { doc: { method: "POST", uploadUrl, headers, formFields: [BUSINESS_FIELD] } };
  }
  const put = (path: string, type: string) => ({
    method: "PUT",
    putUrl: FILES_ORIGIN + path,
    headers: headersFor(type),
  });
  const cover = put(TRANSFERS.cover, COVER_TYPE);
  return { vod: { ...put(TRANSFERS.video, metadata.mimeType), cover } };
}

function uploadTicket(call: Call) {
  const { tickets } = momentsOf(call.world);
  const medium = announcedMedium(call);
  // Kept apart from `medium`, which is what a repeat is compared by. A retry with another cover
  // size therefore still gets its ticket, while one with another video size is a conflict.
  const coverFileSize = medium.kind === "VIDEO" ? count(call.body, "coverFileSize", 0) : undefined;
  const issue = () => {
    const ticket = randomUUID();
    tickets.set(ticket, { ...medium, staffId: call.session.staff.staffId });
    return { ticket };
  };
  // `medium` replaces the default of comparing the whole body. The ticket exists only after this
  // call, so the cover size has to be added below, for new and repeated requests alike.
  const issued = onceBy(call, "clientUploadId", () => issue, medium);
  // Each attempt makes the cover again, and its size may differ a little.
  Object.assign(tickets.get(issued.ticket) ?? {}, { coverFileSize });
  return { ...issued, expiresAt: inAnHour(call), ...instructionFor(issued.ticket, medium) };
}

function confirm(call: Call) {
  const { tickets, media } = momentsOf(call.world);
  const { doc, vod } = call.body;
  const ticket = tickets.get(text(call.body, "ticket"));
  // An unknown ticket gives undefined here and is refused in the same way as another employee's.
  if (ticket?.staffId !== call.session.staff.staffId) throw refusal("MEDIA_TICKET_INVALID");
  const { staffId, kind, metadata, documentId, coverId } = ticket;
  // For an image the client has to repeat the document id that the upload returned. For a video
  // its word is not enough: the cover must have arrived as well.
  const isComplete =
    kind === "IMAGE"
      ? isFields(doc) && doc.docId === documentId
      : isFields(vod) && vod.uploadCompleted === true && coverId;
  // `documentId` is tested on its own because, before any upload, a body without `docId` would
  // compare undefined with undefined and pass.
  if (!documentId || !isComplete) throw refusal("MEDIA_TICKET_INVALID");
  // Read before the reference is set; afterwards it would be true for a first confirmation too.
  const replayed = ticket.mediaRef !== undefined;
  ticket.mediaRef ??= `media-${randomUUID()}`;
  // A repeat writes the same entry again, since the document ids on a ticket do not change once
  // set.
  media.set(ticket.mediaRef, { staffId, kind, metadata, documentId, coverId });
  return { mediaRef: ticket.mediaRef, kind, metadata, expiresAt: inAnHour(call), replayed };
}

/** Accepts only the file that its ticket announced. A repeated upload gets the first one's id. */
function receive(
  { world, headers }: OpenCall,
  slot: "documentId" | "coverId",
  { type = "", data }: { type?: string; data: Buffer },
) {
  const ticket = momentsOf(world).tickets.get(headers[TICKET_HEADER] ?? "");
  if (!ticket) throw new Malformed(`${TICKET_HEADER}: a ticket expected`);
  // A cover is measured against its fixed type and the latest announced size, the main file
  // against the ticket's metadata.
  const { mimeType, fileSize } =
    slot === "coverId" ? { mimeType: COVER_TYPE, fileSize: ticket.coverFileSize } : ticket.metadata;
  // Type and length have to match exactly, so a content type with an added parameter is refused.
  // This comes before storing, so a rejected file leaves the ticket as it was.
  if (type !== mimeType || data.length !== fileSize) {
    throw new Malformed(`${fileSize} bytes of ${mimeType} expected`);
  }
  // `??=` skips the right side when the slot is filled, so a repeated upload stores no second
  // document.
  ticket[slot] ??= storeDocument(world, { name: "", type, data });
  return { id: ticket[slot] };
}

/**
 * In a PUT the body is the file itself, and its type comes from the header. An image has to be
 * taken out of its form first.
 */
const bareFile = ({ headers, bytes }: OpenCall) => ({ type: headers["content-type"], data: bytes });

export const momentsUploads: Handlers = {
  [`${MOMENTS}/capabilities`]: () => CAPABILITIES,
  [`${MOMENTS}/media/upload-ticket`]: uploadTicket,
  [`${MOMENTS}/media/confirm`]: confirm,
};

/** The file stores identify callers by the ticket alone. */
export const momentsTransfers: OpenHandlers = {
  async [TRANSFERS.image](call) {
    const { name, value } = BUSINESS_FIELD;
    // The field is checked before the file is received, so a form without it leaves the ticket
    // untouched.
    if ((await formOf(call)).get(name) !== value) throw new Malformed(`${name}: field expected`);
    return receive(call, "documentId", await formFile(call));
  },
  [`PUT ${TRANSFERS.video}`]: (call) => receive(call, "documentId", bareFile(call)),
  [`PUT ${TRANSFERS.cover}`]: (call) => receive(call, "coverId", bareFile(call)),
};
