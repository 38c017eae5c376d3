/*
 * Loads the record of one contact and keeps it as observable state, with the demo's bindings laid
 * over it. loadDetail empties the state, asks the server and ends with a record or with
 * loadFailed, while an answer that comes late changes nothing. The getters combine the record with
 * the overlay; with neither, the contact counts as not bound and has no customers.
 */
import { makeAutoObservable, observable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import type { Id } from "@/core/reading/answer";
import { IS_DEMO } from "@/core/settings/config";
import {
  type BoundCustomer,
  getWxFriendDetail,
  type ShownPortrait,
  type WxFriendDetailData,
} from "@/session/api/bff/friends";
import { DemoOverlayStore, type DemoOverlays } from "@/session/demo/DemoOverlayStore";

export type RequestFriend = typeof getWxFriendDetail;

/** The record of one contact, for one screen. */
export class WxFriendDetailStore {
  /** Observed field by field: a new portrait re-renders only what shows it. */
  detail: (WxFriendDetailData & { portrait?: ShownPortrait | null }) | null = null;
  loadFailed = false;

  private readonly loads = new LatestLoads();

  constructor(
    readonly wxContactId: Id,
    private readonly request: RequestFriend = getWxFriendDetail,
    /** In the demo, bindings are made on the phone only. */
    private readonly demo: DemoOverlays | undefined = IS_DEMO ? DemoOverlayStore : undefined,
  ) {
    makeAutoObservable<this, "loads" | "request" | "demo">(
      this,
      { detail: observableRef, wxContactId: false, loads: false, request: false, demo: false },
      { autoBind: true },
    );
  }

  get isDemo(): boolean {
    return this.demo !== undefined;
  }

  get bound(): boolean {
    const { demo, wxContactId } = this;
    // The overlay is asked first: a membership decides alone, then a bind, then an unbind. Only a
    // contact it says nothing about gets the server's bindingStatus, so one unbound in the demo
    // stays unbound even if the server says bound.
    const membership = demo?.getMembership(wxContactId);
    if (membership) return membership.bound;
    if (demo?.getBind(wxContactId)) return true;
    if (demo?.unboundWxIds.has(wxContactId)) return false;
    return this.detail?.bindingStatus?.bound === true;
  }

  /** The server's, without those that were unbound in the demo. */
  get listedCustomers(): BoundCustomer[] {
    const undone = this.demo?.unboundCustomerIds;
    const listed = this.detail?.boundCustomers ?? [];
    return listed.filter(({ customerId = "" }) => !undone?.has(customerId));
  }

  get syntheticCustomer() {
    return this.demo?.getSyntheticBoundCustomer(this.wxContactId);
  }

  /** Fails with the request's error, unless a newer load has taken over. */
  async loadDetail(): Promise<void> {
    const load = this.loads.begin();
    this.loadFailed = false;
    this.detail = null;
    try {
      const { data } = await load.underToast(this.request({ wxContactId: this.wxContactId }));
      if (load.late) return;
      // After an await the code is no longer inside the action, so the state is set in a new one.
      runInAction(() => {
        // The null comes before the spread, so a portrait in the answer wins. Without deep,
        // replacing a field is observed but changes inside its value are not.
        this.detail = data ? observable({ portrait: null, ...data }, {}, { deep: false }) : null;
      });
    } catch (error) {
      if (load.late) return;
      runInAction(() => {
        this.loadFailed = true;
      });
      throw error;
    }
  }

  showPortrait(portrait: ShownPortrait | null): void {
    // Without a record there is nothing to hold the portrait, so it is dropped.
    if (this.detail) this.detail.portrait = portrait;
  }

  dispose(): void {
    this.loads.dispose();
  }
}
