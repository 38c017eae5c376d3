import { uploadImage } from "@/core/http/upload";
import { crashReporter } from "@/core/log/crash";
import { asNumber, asOptionalRecord, asRecord, asText } from "@/core/reading/answer";

const readAnswer = asRecord({
  /** 0: stored. */
  code: asNumber,
  msg: asText,
  data: asOptionalRecord({ id: asText, msg: asText }),
});

const FAILED = "上传失败";

/** Sends local files to the document server, which gives each an id. */
export function createImageUploader(upload = uploadImage, reporter = crashReporter) {
  async function send(path: string, imageUrls: readonly string[]) {
    const answer = readAnswer(await upload(imageUrls, path));
    // A success message would be no explanation for a missing id.
    return answer.code === 0 && !answer.data?.id ? { code: 0 } : answer;
  }

  const report = (reason: string | undefined) =>
    reporter.report(new Error(`文件上传失败:原因${reason ?? ""}`), {
      tags: { type: "upload-error" },
    });

  /** The id, or an error with a message for the user. */
  async function idOrFailure(path: string, imageUrls: readonly string[]): Promise<string | Error> {
    try {
      const { code, msg, data } = await send(path, imageUrls);
      if (code === 0 && data?.id) return data.id;
      const reason = msg || data?.msg;
      if (reason) return new Error(reason);
      throw new Error(`code ${code}`);
    } catch (error) {
      report((error as Error).message);
      return new Error(FAILED);
    }
  }

  return {
    /** Settles after `done` has run, and fails when `done` does. */
    async newUploadFile(
      path: string,
      imageUrls: readonly string[],
      done: (...outcome: [stored: true, id: string] | [stored: false, error: Error]) => void,
    ): Promise<void> {
      const outcome = await idOrFailure(path, imageUrls);
      if (typeof outcome === "string") done(true, outcome);
      else done(false, outcome);
    },

    /** Returns the id; throws the transfer's error or the server's reason. */
    async newUploadFilePromise(path: string, imageUrls: readonly string[]): Promise<string> {
      const { code, data } = await send(path, imageUrls).catch((error: Error) => {
        // The error of an unreadable answer would mean nothing to the user.
        throw error instanceof SyntaxError ? new Error(FAILED) : error;
      });
      if (code === 0 && data?.id) return data.id;
      report(data?.msg);
      throw new Error(data?.msg || FAILED);
    },
  };
}

export const ImageUploader = createImageUploader();
