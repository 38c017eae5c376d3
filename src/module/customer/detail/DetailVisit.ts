import { reaction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse, trackUse } from "@/core/usage/usageTracker";
import { CommonStore } from "@/session/commonStore";
import { policyOf } from "./contactView";
import type { FriendDetailParams } from "./routes";
import type { WxFriendDetailStore } from "./WxFriendDetailStore";

const real = {
  bindStamp: () => CommonStore.lastBindUpdateTime,
  trackUse,
  trackResultUse,
  trackResult,
};

/**
 * One visit to the friend detail: when it loads, and what is reported as usage. It outlives the
 * stores, which a new login or new parameters replace.
 */
export class DetailVisit {
  private seenBindStamp: number;
  private hasShownProfile = false;
  /** Leaving ends the usage events of a load, but not the load. */
  private readonly counted = new LatestLoads();

  constructor(private readonly needs = real) {
    this.seenBindStamp = needs.bindStamp();
  }

  /** The load that the employee asked for, by opening the screen or by trying again. */
  async open(store: WxFriendDetailStore, params: FriendDetailParams): Promise<void> {
    const operation = this.needs.trackResultUse(UsageFeature.FRIEND_DETAIL);
    await this.load(store, params, (success) =>
      this.needs.trackResult(UsageFeature.FRIEND_DETAIL, operation, success),
    );
  }

  /**
   * Reloads when bindings change, even while the screen has focus: a binding screen can be left
   * before its write has ended. Returns the function to call when the screen loses focus.
   */
  focus(store: WxFriendDetailStore, params: FriendDetailParams): () => void {
    const follow = (stamp: number) => {
      if (stamp === this.seenBindStamp) return;
      this.seenBindStamp = stamp;
      this.load(store, params);
    };
    const stop = reaction(this.needs.bindStamp, follow, { fireImmediately: true });
    return () => {
      stop();
      this.dispose();
    };
  }

  /** Ignores a stamp that a card of this screen has set: it is meant for the other screens. */
  readonly passOverStamp = (): void => {
    this.seenBindStamp = this.needs.bindStamp();
  };

  dispose(): void {
    this.counted.dispose();
  }

  private async load(
    store: WxFriendDetailStore,
    params: FriendDetailParams,
    report?: (success: boolean) => void,
  ): Promise<void> {
    const load = this.counted.begin();
    // The store records the failure, and the screen shows it.
    await store.loadDetail().catch(() => {});
    if (load.late) return;
    report?.(store.detail !== null);
    if (!store.detail || this.hasShownProfile) return;
    const { showWxLabels, showTags, showAiPortrait } = policyOf(store, params);
    this.hasShownProfile = showWxLabels || showTags || showAiPortrait;
    if (this.hasShownProfile) this.needs.trackUse(UsageFeature.FRIEND_PROFILE);
  }
}
