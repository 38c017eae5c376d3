import { action, makeObservable, observable, runInAction } from "mobx";
import { logFailure } from "@/core/log/failure";
import type { MomentsDetailResponse } from "../contract";
import { MomentsEditorModel } from "../editor/MomentsEditorModel";
import { MomentsRootStore } from "../MomentsRootStore";
import { shareMoments } from "./shareMoments";
import type { MomentsShareResult } from "./shareRoutes";

/** A receiver's copy of a material. It is only shared, never uploaded or kept. */
export class MomentsUseEditorStore {
  readonly model: MomentsEditorModel;
  sharing = false;
  errorMessage = "";
  private readonly leaving = new AbortController();

  constructor(
    private readonly source: MomentsDetailResponse,
    private readonly deliveryId: string,
    rootStore = MomentsRootStore,
  ) {
    rootStore.ensureIdentity();
    this.model = new MomentsEditorModel(rootStore.capabilities, source);
    makeObservable(this, { sharing: observable, errorMessage: observable, share: action });
  }

  /** Undefined if the share didn't run, or failed before it reached the phone's share module. */
  async share(): Promise<MomentsShareResult | undefined> {
    if (this.sharing || !this.model.canContinue) return undefined;
    this.sharing = true;
    this.errorMessage = "";
    const { content, materialType, media } = this.model;
    const outcome = await shareMoments({
      materialId: this.source.material.materialId,
      deliveryId: this.deliveryId,
      content,
      materialType,
      media,
      signal: this.leaving.signal,
    }).catch((error) => void logFailure("moments share", error));
    runInAction(() => {
      this.sharing = false;
      if (!outcome) this.errorMessage = "暂时无法准备朋友圈素材，请稍后重试";
    });
    return outcome;
  }

  /** Media can take minutes to load, and WeChat mustn't open over another screen by then. */
  dispose(): void {
    this.leaving.abort();
  }
}
