/*
 * Loads one material, keeps the state its screen shows, and reports a loaded delivery as opened.
 * Each load takes a token first and checks it after every wait, so a load that has become late
 * leaves the state alone. The usage result is recorded last, after the opening has been answered
 * or has failed.
 */
import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads, type Load } from "@/core/async/latest";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import { getStableBusinessErrorCode } from "@/session/businessError";
import { getMomentsDetail, type MomentsDetailLocator, openMomentsDelivery } from "../api";
import type { MomentsDetailResponse } from "../contract";
import { MomentsRootStore } from "../MomentsRootStore";

export const DETAIL_FAILED = "素材详情加载失败，请稍后重试";

/**
 * The outside calls are gathered here as the constructor's default, so that a test can pass its
 * own.
 */
const real = {
  getMomentsDetail,
  openMomentsDelivery,
  trackResultUse,
  trackResult,
  rootStore: MomentsRootStore,
};

/** One material. A delivery that has been loaded counts as opened. */
export class MomentsDetailStore {
  /**
   * Observed by reference: replacing the object is noticed, a change inside it is not.
   */
  detail: MomentsDetailResponse | undefined = undefined;
  loading = false;
  errorMessage = "";
  errorCode: string | null = null;
  private readonly loads = new LatestLoads();

  constructor(
    readonly locator: MomentsDetailLocator,
    private readonly needs = real,
  ) {
    makeAutoObservable<this, "needs">(this, {
      detail: observableRef,
      locator: false,
      needs: false,
    });
  }

  async load(): Promise<void> {
    const load = this.loads.begin();
    const operation = this.needs.trackResultUse(UsageFeature.MOMENTS_MATERIAL);
    this.loading = true;
    this.errorMessage = "";
    this.errorCode = null;
    try {
      const answer = await this.needs.getMomentsDetail(this.locator);
      if (load.late) return;
      // The answer itself is thrown, so that fail can read the error code from it.
      if (!answer.data) throw answer;
      this.show(answer.data);
      // The material is shown before the opening is reported, so the reader doesn't wait for that
      // call. Without a delivery there is nothing to mark.
      if (this.locator.deliveryId) await this.markOpened(this.locator.deliveryId, load);
    } catch (error) {
      if (!load.late) this.fail(error);
    }
    // Checked again because markOpened waits too, and the screen may have gone in the meantime.
    if (load.late) return;
    // Code after an await no longer runs inside the action, so this change needs one of its own.
    runInAction(() => {
      this.loading = false;
    });
    this.needs.trackResult(UsageFeature.MOMENTS_MATERIAL, operation, this.detail !== undefined);
  }

  dispose(): void {
    this.loads.dispose();
  }

  private show(detail: MomentsDetailResponse): void {
    this.detail = detail;
  }

  private fail(error: unknown): void {
    this.errorCode = getStableBusinessErrorCode(error) ?? null;
    this.errorMessage = DETAIL_FAILED;
  }

  /** Fails silently: the reader needn't know. */
  private async markOpened(deliveryId: string, load: Load): Promise<void> {
    const answer = await this.needs.openMomentsDelivery({ deliveryId }).catch(() => undefined);
    // A late answer must not touch the unread count, which belongs to the shared root store.
    if (!answer?.data || load.late) return;
    this.needs.rootStore.applyOpenedUnreadCount(answer.data.unreadCount, deliveryId);
  }
}
