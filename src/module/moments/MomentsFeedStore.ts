import { makeAutoObservable, observableRef } from "mobx";
import { LatestLoads, type Load } from "@/core/async/latest";
import { networkState } from "@/core/platform/network";
import type { MomentsFeedScope } from "@/core/share/momentsEnums";
import { getStableBusinessErrorCode } from "@/session/businessError";
import { getMomentsFeed } from "./api";
import type { MomentsFeedItem } from "./contract";

const PAGE_SIZE = 20;

const FAILURES = {
  OFFLINE: "当前网络不可用，连接网络后重试",
  SERVICE: "朋友圈素材加载失败，请稍后重试",
};

type MomentsFeedErrorKind = keyof typeof FAILURES;

const real = { getMomentsFeed, networkState };

/** The materials that this phone has received, or that its user has created, page by page. */
export class MomentsFeedStore {
  items: MomentsFeedItem[] = [];
  nextCursor: string | undefined = undefined;
  errorCode: string | null = null;
  errorKind: MomentsFeedErrorKind | null = null;
  /** A load has ended, successfully or not. */
  initialized = false;
  private running: { load: Load; refreshes: boolean } | undefined = undefined;
  private readonly loads = new LatestLoads();

  constructor(
    readonly scope: MomentsFeedScope,
    private readonly needs = real,
  ) {
    makeAutoObservable<this, "running" | "loads" | "needs">(this, {
      items: observableRef,
      running: observableRef,
      loads: false,
      needs: false,
    });
  }

  get loading(): boolean {
    return this.running !== undefined;
  }

  get refreshing(): boolean {
    return this.running?.refreshes ?? false;
  }

  get hasMore(): boolean {
    return Boolean(this.nextCursor);
  }

  get errorMessage(): string {
    return this.errorKind ? FAILURES[this.errorKind] : "";
  }

  reset(): void {
    this.loads.dispose();
    this.running = undefined;
    this.items = [];
    this.nextCursor = undefined;
    this.errorCode = null;
    this.errorKind = null;
    this.initialized = false;
  }

  refresh(): Promise<void> {
    return this.loadPage();
  }

  async loadMore(): Promise<void> {
    if (this.hasMore) await this.loadPage(this.nextCursor);
  }

  async loadInitial(): Promise<void> {
    if (!this.initialized) await this.refresh();
  }

  markRead(deliveryId: string): void {
    this.items = this.items.map((row) =>
      row.deliveryId === deliveryId ? { ...row, unread: false } : row,
    );
  }

  /** The first page, without a cursor, replaces the rows. */
  private async loadPage(cursor?: string): Promise<void> {
    if (this.loading) return;
    const load = this.loads.begin();
    this.running = { load, refreshes: !cursor && this.initialized };
    this.errorCode = null;
    this.errorKind = null;
    try {
      const query = { scope: this.scope, cursor, pageSize: PAGE_SIZE };
      const { data } = await this.needs.getMomentsFeed(query);
      if (!data) throw new Error("moments_feed_data_required");
      this.finish(load, () => {
        this.items = cursor ? [...this.items, ...data.items] : data.items;
        this.nextCursor = data.nextCursor;
      });
    } catch (error) {
      const isOffline = await this.isOffline();
      this.finish(load, () => {
        this.errorCode = getStableBusinessErrorCode(error) ?? null;
        this.errorKind = isOffline ? "OFFLINE" : "SERVICE";
      });
    }
  }

  private finish(load: Load, apply: () => void): void {
    if (this.running?.load === load) this.running = undefined;
    if (load.late) return;
    apply();
    this.initialized = true;
  }

  private async isOffline(): Promise<boolean> {
    const state = await this.needs.networkState().catch(() => undefined);
    return state?.isConnected === false || state?.isInternetReachable === false;
  }
}
