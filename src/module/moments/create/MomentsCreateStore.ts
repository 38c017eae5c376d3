import { action, makeObservable, observable, runInAction } from "mobx";
import { logFailure } from "@/core/log/failure";
import type { MomentsAudienceScope, MomentsMediaKind } from "@/core/share/momentsEnums";
import { loginCount } from "@/core/storage/login";
import { getStableBusinessErrorCode } from "@/session/businessError";
import type { MomentsCreateDraft } from "../api";
import type { MomentsDetailResponse } from "../contract";
import {
  type MomentsEditorMedia,
  MomentsEditorModel,
  type UploadState,
} from "../editor/MomentsEditorModel";
import { firstMediaProblem } from "../editor/mediaRules";
import { MomentsRootStore } from "../MomentsRootStore";
import type { MediaUploader } from "./MediaUploader";
import { MomentsImageUploader } from "./MomentsImageUploader";
import { MomentsVodUploader } from "./MomentsVodUploader";

type Uploaders = Record<MomentsMediaKind, Pick<MediaUploader, "upload">>;

/** A new material, whose media are uploaded when the user goes on. A failure loses nothing. */
export class MomentsCreateStore {
  readonly model: MomentsEditorModel;
  preparing = false;
  errorMessage = "";
  errorCode: string | null = null;
  /** Chosen in the next step, which begins with it when it is opened again. */
  audienceScope: MomentsAudienceScope = "ALL";
  private disposed = false;

  constructor(
    copySource?: MomentsDetailResponse,
    private readonly rootStore = MomentsRootStore,
    private readonly uploaders: Uploaders = {
      IMAGE: new MomentsImageUploader(),
      VIDEO: new MomentsVodUploader(),
    },
  ) {
    rootStore.ensureIdentity();
    this.model = new MomentsEditorModel(rootStore.capabilities, copySource);
    makeObservable(this, {
      preparing: observable,
      errorMessage: observable,
      errorCode: observable,
      prepareDraft: action,
    });
  }

  async initialize(): Promise<void> {
    await this.rootStore.loadCapabilities();
    if (!this.disposed) this.model.setCapabilities(this.rootStore.capabilities);
  }

  /** Undefined if the material isn't valid, an upload has failed or the screen has closed. */
  async prepareDraft(): Promise<MomentsCreateDraft | undefined> {
    if (this.preparing || !this.model.canContinue) return undefined;
    this.errorMessage = "";
    this.errorCode = null;
    this.preparing = true;
    try {
      this.assertMediaCapabilities();
      // Taken now: a picker that answers late can still add a file.
      const { content, materialType, media } = this.model;
      const mediaRefs = await this.uploadAll(media);
      if (this.disposed) return undefined;
      return { ...(content && { content }), materialType, ...(media.length > 0 && { mediaRefs }) };
    } catch (error) {
      if (!this.disposed) this.fail(error);
      return undefined;
    } finally {
      runInAction(() => {
        if (!this.disposed) this.preparing = false;
      });
    }
  }

  /** Doesn't cancel the uploads. */
  dispose(): void {
    this.disposed = true;
  }

  private assertMediaCapabilities(): void {
    const code = firstMediaProblem("code", this.model.media, this.model.capabilities);
    if (code) throw new Error(code);
  }

  private async uploadAll(media: MomentsEditorMedia[]): Promise<string[]> {
    const login = loginCount();
    const mediaRefs: string[] = [];
    for (const item of media) {
      if (login !== loginCount()) throw new Error("moments_login_changed");
      mediaRefs.push(await this.uploadItem(item));
    }
    return mediaRefs;
  }

  private async uploadItem(item: MomentsEditorMedia): Promise<string> {
    const update = (changes: UploadState) =>
      this.model.updateMedia(item.localId, item.generation, changes);
    update({ state: "UPLOADING", progress: 0 });
    try {
      const uploader = this.uploaders[item.kind];
      const mediaRef = await uploader.upload(item, (progress) => update({ progress }));
      if (update({ state: "CONFIRMED", progress: 1, mediaRef })) return mediaRef;
      throw new Error("moments_media_generation_changed");
    } catch (error) {
      update({ state: "FAILED" });
      throw error;
    }
  }

  private fail(error: unknown): void {
    logFailure("moments upload", error);
    runInAction(() => {
      this.errorCode = getStableBusinessErrorCode(error) ?? null;
      this.errorMessage = "素材处理失败，请检查后重试";
    });
    // Asks again for missing capabilities: without them every retry on this screen would fail, and
    // a new screen would lose what was written.
    this.initialize();
  }
}
