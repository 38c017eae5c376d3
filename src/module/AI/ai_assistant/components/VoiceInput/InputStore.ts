import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { toast } from "@/core/look/toast";
import { files } from "@/core/platform/files";
import type { PickedImage } from "@/core/platform/types";
import { failureText } from "@/core/reading/failureText";
import { CozeSSESvc, type UploadedImage } from "../../../bot/CozeSSESvc";

const MAX_IMAGES = 3;
const UPLOAD_FAILED = "上传失败";

/** The question that is being written. A picture is added once it has been uploaded. */
export class InputStore {
  text = "";
  images: UploadedImage[] = [];
  private readonly uploads = new LatestLoads();

  constructor(
    private readonly upload = (pictures: PickedImage[]) => CozeSSESvc.uploadFileToCoze(pictures),
  ) {
    makeAutoObservable<this, "uploads" | "upload">(
      this,
      { images: observableRef, uploads: false, upload: false },
      { autoBind: true },
    );
  }

  /** How many more pictures it takes. */
  get allowance(): number {
    return MAX_IMAGES - this.images.length;
  }

  setText(text: string): void {
    this.text = text;
  }

  /** Returns the question, if any, and clears the input. Without a typed text `prompt` is used. */
  take(prompt = ""): { text: string; images: UploadedImage[] } | undefined {
    const question = { text: this.text || prompt, images: this.images };
    if (!question.text.trim() && question.images.length === 0) return undefined;
    this.clear();
    return question;
  }

  /** Returns whether a picture was added. The user may send and remove some during the upload. */
  async attach(picked: PickedImage[]): Promise<boolean> {
    const load = this.uploads.join();
    try {
      const pictures = picked
        .slice(0, this.allowance)
        .map((picture) => ({ ...picture, path: files.toUri(picture.path) }));
      const arrived = await load.underToast(this.upload(pictures));
      if (load.late) return false;
      runInAction(() => {
        this.images = [...this.images, ...arrived].slice(0, MAX_IMAGES);
      });
      if (arrived.length < pictures.length) toast.show(UPLOAD_FAILED);
      return arrived.length > 0;
    } catch (error) {
      if (!load.late) toast.show(failureText(error, UPLOAD_FAILED));
      return false;
    }
  }

  remove(uri: string): void {
    this.images = this.images.filter((image) => image.uri !== uri);
  }

  /** Also drops the pictures that are still on their way. */
  reset(): void {
    this.uploads.dispose();
    this.clear();
  }

  dispose(): void {
    this.uploads.dispose();
  }

  private clear(): void {
    this.text = "";
    this.images = [];
  }
}
