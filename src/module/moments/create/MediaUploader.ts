import { randomUUID } from "@/core/platform/random";
import { confirmMomentsMedia, type MediaConfirmation } from "../api";
import type { MomentsNameValue } from "../contract";
import type { MomentsEditorMedia } from "../editor/MomentsEditorModel";

/** Gets how much is done, from 0 to 1. */
export type OnProgress = (progress: number) => void;

export const headersOf = (headers: MomentsNameValue[]): Record<string, string> =>
  Object.fromEntries(headers.map(({ name, value }) => [name, value]));

/** Uploads a file: asks for a ticket, sends the file as the ticket says, confirms. */
export abstract class MediaUploader {
  private readonly uploadIds = new Map<string, string>();

  /** Returns the file's reference. A file that already has one isn't uploaded again. */
  async upload(item: MomentsEditorMedia, onProgress: OnProgress): Promise<string> {
    if (item.mediaRef) return item.mediaRef;
    const { data } = await confirmMomentsMedia(await this.transfer(item, onProgress));
    if (!data) throw new Error("moments_media_confirm_required");
    onProgress(1);
    return data.mediaRef;
  }

  /** The same for every attempt, so that the server recognises a retry. */
  protected clientUploadId(localId: string): string {
    const uploadId = this.uploadIds.get(localId) ?? randomUUID();
    this.uploadIds.set(localId, uploadId);
    return uploadId;
  }

  protected abstract transfer(
    item: MomentsEditorMedia,
    onProgress: OnProgress,
  ): Promise<MediaConfirmation>;
}
