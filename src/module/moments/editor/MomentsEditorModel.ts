import { makeAutoObservable, observableRef } from "mobx";
import { randomUUID } from "@/core/platform/random";
import type { MomentsMaterialType, MomentsMediaKind } from "@/core/share/momentsEnums";
import { MAX_IMAGES } from "../api";
import type {
  MomentsCapabilitiesResponse,
  MomentsDetailResponse,
  MomentsMediaView,
} from "../contract";
import { firstMediaProblem } from "./mediaRules";
import type { PickedMomentsMedia } from "./pickers";

export interface MomentsEditorMedia extends PickedMomentsMedia {
  localId: string;
  kind: MomentsMediaKind;
  state: "LOCAL" | "UPLOADING" | "CONFIRMED" | "FAILED";
  /** Of the upload, from 0 to 1. */
  progress: number;
  /** A running number, unique within one model. */
  generation: number;
  /** The server's name for it, once it is confirmed. */
  mediaRef?: string;
}

export type UploadState = Partial<Pick<MomentsEditorMedia, "state" | "progress" | "mediaRef">>;

function copyOf({ kind, url, thumbnailUrl, metadata }: MomentsMediaView): PickedMomentsMedia {
  const { mimeType: mime, ...measures } = metadata;
  return { path: url, preview: thumbnailUrl ?? (kind === "IMAGE" ? url : ""), mime, ...measures };
}

/**
 * One material while it is written: a text with pictures or with one video. A change to a picture
 * makes a new object of it and keeps the others, so that only its own cell re-renders.
 */
export class MomentsEditorModel {
  content: string;
  media: MomentsEditorMedia[];
  /** The user has changed something, even if it is back as it was. */
  dirty = false;
  private generationSeed = 0;

  constructor(
    public capabilities: MomentsCapabilitiesResponse,
    copySource?: MomentsDetailResponse,
  ) {
    this.content = copySource?.material.content ?? "";
    this.media = copySource?.media.map((view) => this.makeItem(view.kind, copyOf(view))) ?? [];
    makeAutoObservable<this, "generationSeed">(this, {
      media: observableRef,
      capabilities: observableRef,
      generationSeed: false,
    });
  }

  get materialType(): MomentsMaterialType {
    const [first] = this.media;
    if (!first) return "TEXT";
    return first.kind === "VIDEO" ? "VIDEO" : "IMAGES";
  }

  /** An emoji counts once. */
  get textCount(): number {
    return [...this.content].length;
  }

  /** Why the user can't go on with this material; empty if they can. */
  get validationMessage(): string {
    const { maxChars } = this.capabilities.textLimit;
    if (this.textCount > maxChars) return `文案最多 ${maxChars} 个字`;
    if (!this.content.trim() && this.media.length === 0) return "请填写文案或添加图片/视频";
    const problem = firstMediaProblem("message", this.media, this.capabilities);
    if (problem) return problem;
    const isUnsettled = this.media.some(({ state }) => state === "UPLOADING" || state === "FAILED");
    return isUnsettled ? "请等待媒体处理完成或重试失败项" : "";
  }

  get canContinue(): boolean {
    return this.validationMessage === "";
  }

  setCapabilities(capabilities: MomentsCapabilitiesResponse): void {
    this.capabilities = capabilities;
  }

  setContent(content: string): void {
    this.content = content;
    this.dirty = true;
  }

  /** Pictures and a video don't mix. */
  canAdd(kind: MomentsMediaKind): boolean {
    return (this.media[0]?.kind ?? kind) === kind;
  }

  /** How many more fit; media of the other kind would be replaced, and take no room. */
  roomFor(kind: MomentsMediaKind): number {
    const most = kind === "VIDEO" ? 1 : Math.min(this.capabilities.imageLimit.maxCount, MAX_IMAGES);
    return Math.max(0, most - (this.canAdd(kind) ? this.media.length : 0));
  }

  addMedia(kind: MomentsMediaKind, picked: PickedMomentsMedia[]): void {
    if (picked.length === 0) return;
    if (!this.canAdd(kind)) throw new Error("moments_media_switch_confirmation_required");
    const added = picked.slice(0, this.roomFor(kind)).map((one) => this.makeItem(kind, one));
    this.edit([...this.media, ...added]);
  }

  replaceMedia(kind: MomentsMediaKind, picked: PickedMomentsMedia[]): void {
    this.edit([]);
    this.addMedia(kind, picked);
  }

  removeMedia(localId: string): void {
    this.edit(this.media.filter((item) => item.localId !== localId));
  }

  moveMedia(localId: string, step: number): void {
    this.reorderMedia(localId, this.media.findIndex((item) => item.localId === localId) + step);
  }

  reorderMedia(localId: string, target: number): void {
    const moved = this.find(localId);
    const displaced = this.media[target];
    if (!moved || !displaced || moved === displaced) return;
    const others = this.media.filter((item) => item !== moved);
    this.edit([...others.slice(0, target), moved, ...others.slice(target)]);
  }

  /** Clears the failure: the file is uploaded again when the user next goes on. */
  retryMedia(localId: string): void {
    const item = this.find(localId);
    if (item?.state !== "FAILED") return;
    this.updateMedia(localId, item.generation, { state: "LOCAL", progress: 0 });
  }

  /** False when that file has been removed or replaced meanwhile. */
  updateMedia(localId: string, generation: number, changes: UploadState): boolean {
    const found = this.find(localId);
    if (found?.generation !== generation) return false;
    this.media = this.media.map((item) => (item === found ? { ...item, ...changes } : item));
    return true;
  }

  private find(localId: string): MomentsEditorMedia | undefined {
    return this.media.find((item) => item.localId === localId);
  }

  private edit(media: MomentsEditorMedia[]): void {
    this.media = media;
    this.dirty = true;
  }

  private makeItem(kind: MomentsMediaKind, picked: PickedMomentsMedia): MomentsEditorMedia {
    this.generationSeed += 1;
    const generation = this.generationSeed;
    return { ...picked, localId: randomUUID(), kind, state: "LOCAL", progress: 0, generation };
  }
}
