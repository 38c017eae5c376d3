/*
 * Leads from the employee's choice of a recording to the document ID that the page receives. The
 * picked file passes through `compressAudio`, and only the resulting working file is uploaded and
 * then deleted. Refusal, cancelling and failure end the chain early without calling `done`.
 */
import { systemAlert } from "@/component/alert/AppAlert";
import { ImageUploader } from "@/component/form/image/ImageUploader";
import { requestMediaAudioPermission } from "@/component/permissions";
import type { Load } from "@/core/async/latest";
import { toast } from "@/core/look/toast";
import { pickAudioDocument } from "@/core/platform/documentPicker";
import { files } from "@/core/platform/files";
import type { PickedDocument } from "@/core/platform/types";
import { envConfig } from "@/core/settings/config";
import { compressAudio } from "./compressAudio";

type Done = (documentId: string, name: string, duration: number | undefined) => void;

/** Lets the employee pick a recording and uploads it for a page. `done` runs only on success. */
export async function pickAudio(page: Pick<Load, "underToast">, done: Done): Promise<void> {
  if (!(await requestMediaAudioPermission())) return;
  // A failed pick is turned into undefined after the alert, so the caller sees no rejection.
  const picked = await pickAudioDocument().catch(() => {
    systemAlert("错误", "请选择音频文件");
    return undefined;
  });
  if (picked) await page.underToast(store(picked, done), "解析上传中...");
}

async function store(picked: PickedDocument, done: Done): Promise<void> {
  const audio = await compressAudio(picked);
  // Without a result there is nothing to upload or to delete here.
  if (audio) await upload(audio.path, (id) => done(id, audio.name, audio.duration));
}

async function upload(path: string, onStored: (id: string) => void): Promise<void> {
  try {
    await ImageUploader.newUploadFile(path, envConfig.imageUrls, (stored, answer) => {
      // `answer` is the new document's ID on success, and otherwise an object with the message to
      // show.
      if (stored) onStored(answer);
      else toast.show(answer.message);
    });
  } finally {
    // Runs after a failed upload too. An error while deleting is swallowed, so it can't hide the
    // outcome of the upload.
    await files.remove(path).catch(() => {});
  }
}
