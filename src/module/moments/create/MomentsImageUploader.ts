/*
 * Sends one picture to the document store and returns the ticket and document id with which it is
 * confirmed. The picture is prepared first, because the ticket request announces its type and
 * size. The ticket then says where the form goes and which fields it carries, and the store's
 * answer is reduced to an id. Failures of the transfer, the ticket and the answer each become an
 * error with a code as its message.
 */
import { isSuccess, TransferFailure, upload } from "@/core/platform/transfer";
import { maybe, oneOf, record, rule } from "@/core/reading/answer";
import { isId64 } from "@/core/reading/ids";
import { parseJson } from "@/core/reading/json";
import { prepareMomentsImageUpload } from "@/core/share/momentsMedia";
import { getFileNameFromPath } from "@/core/text/url";
import { createMomentsUploadTicket } from "../api";
import type { MomentsDocInstruction } from "../contract";
import type { MomentsEditorMedia } from "../editor/MomentsEditorModel";
import { headersOf, MediaUploader, type OnProgress } from "./MediaUploader";

const TIMEOUT_MS = 60_000;
/** The transfer's share of the progress. The rest is the confirmation. */
const TRANSFER_SHARE = 0.9;

/**
 * The first ending is also the one given to a renamed file, so its order matters: image/jpeg leads
 * to moments.jpg.
 */
const ENDINGS: Record<string, string[]> = {
  "image/jpeg": [".jpg", ".jpeg"],
  "image/png": [".png"],
  "image/webp": [".webp"],
};

/** The file's own name, unless its extension doesn't match its type. */
function fileNameFor(path: string, mime: string): string {
  const name = getFileNameFromPath(path);
  const endings = ENDINGS[mime] ?? [];
  // Case doesn't count: IMG_1.JPEG fits image/jpeg and keeps its name, while a.jpg with the type
  // image/png becomes moments.png. A type without endings fits nothing and ends up as moments.jpg.
  const fits = endings.some((ending) => name.toLowerCase().endsWith(ending));
  return fits ? name : `moments${endings[0] ?? ".jpg"}`;
}

const storedDocument = maybe(record({ code: oneOf([0]), data: record({ id: rule(isId64) }) }));

/** The document store answers with the bare id, or with an envelope around it. */
function extractDocId(answer: string): string {
  const body = answer.trim();
  // The bare id is tested first, as text, so it never passes through the JSON parser. An envelope
  // with another code than 0, or with an id that isn't valid, gives no id and so an error.
  const docId = isId64(body) ? body : storedDocument(parseJson(body))?.data.id;
  if (!docId) throw new Error("moments_doc_upload_response_invalid");
  return docId;
}

async function uploadDoc(
  { path, mime }: { path: string; mime: string },
  doc: MomentsDocInstruction,
  onProgress: OnProgress,
): Promise<string> {
  const file = { name: "file", file: path, fileName: fileNameFor(path, mime), type: mime };
  const answer = await upload({
    method: doc.method,
    url: doc.uploadUrl,
    headers: headersOf(doc.headers),
    body: [...doc.formFields, file],
    timeout: TIMEOUT_MS,
    onProgress: (sent, total) => {
      // The fraction is capped, not scaled: 50 of 100 bytes report 0.5, and 95 of 100 report 0.9.
      // With a total of zero there is nothing to divide by.
      if (total > 0) onProgress(Math.min(TRANSFER_SHARE, sent / total));
    },
  }).catch((cause) => {
    if (!(cause instanceof TransferFailure)) throw cause;
    throw new Error(`moments_doc_upload_${cause.reason === "timeout" ? "timeout" : "failed"}`);
  });
  // An answer with a bad status doesn't reject, so the status is checked before the body is read.
  // A 300 whose body is 123 must not count as a stored document.
  if (!isSuccess(answer)) throw new Error("moments_doc_upload_failed");
  return extractDocId(answer.text);
}

export class MomentsImageUploader extends MediaUploader {
  protected async transfer(item: MomentsEditorMedia, onProgress: OnProgress) {
    const { path, localId, mime, fileSize, width, height } = item;
    // The file's type and size come from its bytes, not from the picker.
    const image = await prepareMomentsImageUpload(path, localId, mime, fileSize);
    const { data } = await createMomentsUploadTicket({
      kind: "IMAGE",
      mimeType: image.mime,
      fileSize: image.fileSize,
      width,
      height,
      clientUploadId: this.clientUploadId(localId),
    });
    if (!data?.doc) throw new Error("moments_doc_ticket_required");
    return { ticket: data.ticket, doc: { docId: await uploadDoc(image, data.doc, onProgress) } };
  }
}
