import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { networkState } from "@/core/platform/network";
import type { MomentsFeedScope } from "@/core/share/momentsEnums";
import { CommonStore } from "@/session/commonStore";
import { getBusinessIdentityKey } from "@/session/identity";
import { getMomentsCapabilities, getMomentsFeed, getMomentsUnreadCount } from "./api";
import type { MomentsCapabilitiesResponse } from "./contract";
import { MomentsFeedStore } from "./MomentsFeedStore";

/** Used until the server has sent its own. A limit of 0 means no limit; uploads are disabled. */
export const SAFE_CAPABILITIES: MomentsCapabilitiesResponse = {
  textLimit: { maxChars: 2000 },
  imageLimit: {
    minCount: 1,
    maxCount: 9,
    allowedMimeTypes: ["image/jpeg", "image/png"],
    maxFileSizeBytes: 0,
  },
  videoLimit: { allowedMimeTypes: ["video/mp4"], maxFileSizeBytes: 0, maxDurationMs: 0 },
  upload: { image: false, video: false },
};

const real = {
  getMomentsCapabilities,
  getMomentsFeed,
  getMomentsUnreadCount,
  networkState,
  currentIdentityKey: () =>
    `${getBusinessIdentityKey(CommonStore.user)}|${CommonStore.phoneSn ?? ""}`,
};

/** What Moments knows beyond one screen. All of it belongs to one user on one phone. */
export class MomentsRoot {
  readonly receivedFeed: MomentsFeedStore;
  readonly createdFeed: MomentsFeedStore;
  activeScope: MomentsFeedScope = "RECEIVED";
  unreadCount = 0;
  capabilities = SAFE_CAPABILITIES;
  capabilitiesReady = false;
  private identityKey = "";
  private readonly unreadLoads = new LatestLoads();
  private readonly capabilityLoads = new LatestLoads();

  constructor(private readonly needs = real) {
    this.receivedFeed = new MomentsFeedStore("RECEIVED", needs);
    this.createdFeed = new MomentsFeedStore("CREATED", needs);
    makeAutoObservable<this, "identityKey" | "needs">(this, {
      capabilities: observableRef,
      identityKey: false,
      needs: false,
    });
  }

  get activeFeed(): MomentsFeedStore {
    return this.activeScope === "RECEIVED" ? this.receivedFeed : this.createdFeed;
  }

  /** Forgets everything if the user or the phone has changed since the last call. */
  ensureIdentity(): void {
    const key = this.needs.currentIdentityKey();
    if (key === this.identityKey) return;
    this.identityKey = key;
    this.unreadLoads.dispose();
    this.capabilityLoads.dispose();
    this.resetFeeds();
    this.activeScope = "RECEIVED";
    this.unreadCount = 0;
    this.capabilities = SAFE_CAPABILITIES;
    this.capabilitiesReady = false;
  }

  selectScope(scope: MomentsFeedScope): Promise<void> {
    this.ensureIdentity();
    this.activeScope = scope;
    return this.activeFeed.refresh();
  }

  refreshActive(): Promise<void> {
    this.ensureIdentity();
    return this.activeFeed.refresh();
  }

  async onTabFocused(): Promise<void> {
    await Promise.all([this.refreshActive(), this.refreshUnreadCount(), this.loadCapabilities()]);
  }

  onForeground(): Promise<void> {
    return this.catchUp([this.receivedFeed, this.createdFeed]);
  }

  onPushHint(): Promise<void> {
    return this.catchUp([this.receivedFeed]);
  }

  async refreshUnreadCount(): Promise<void> {
    const load = this.unreadLoads.begin();
    const data = (await this.needs.getMomentsUnreadCount().catch(() => undefined))?.data;
    if (load.late || !data) return;
    runInAction(() => {
      this.unreadCount = data.count;
    });
  }

  /** After a failure `SAFE_CAPABILITIES` stay, and the next call asks again. */
  async loadCapabilities(): Promise<void> {
    if (this.capabilitiesReady) return;
    const load = this.capabilityLoads.begin();
    const data = (await this.needs.getMomentsCapabilities().catch(() => undefined))?.data;
    if (load.late || !data) return;
    runInAction(() => {
      this.capabilities = data;
      this.capabilitiesReady = true;
    });
  }

  applyOpenedUnreadCount(count: number, deliveryId: string): void {
    this.unreadCount = Math.max(0, count);
    this.receivedFeed.markRead(deliveryId);
  }

  invalidateAfterDispatch(): void {
    this.resetFeeds();
  }

  private resetFeeds(): void {
    this.receivedFeed.reset();
    this.createdFeed.reset();
  }

  /** A feed that nobody has asked for yet stays unloaded. */
  private async catchUp(feeds: MomentsFeedStore[]): Promise<void> {
    this.ensureIdentity();
    const refreshes = feeds.filter((feed) => feed.initialized).map((feed) => feed.refresh());
    await Promise.all([...refreshes, this.refreshUnreadCount()]);
  }
}

export const MomentsRootStore = new MomentsRoot();
