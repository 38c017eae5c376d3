import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { OneWrite } from "@/core/async/oneWrite";
import { toastFailure } from "@/core/look/toastFailure";
import type { Id } from "@/core/reading/answer";
import { getCustomerInfo } from "@/session/api/gateway";
import { accepted, withData } from "@/session/api/request";
import { sendStar } from "../star";
import { type CustomerDetail, readDetail } from "./customerDetail";

export enum FormalTabEnum {
  detail = "detail",
  record = "record",
}

const TAB_ITEMS = [
  { key: FormalTabEnum.detail, title: "详细信息" },
  { key: FormalTabEnum.record, title: "历史记录" },
];

export class FormalDetailStore {
  tabState = FormalTabEnum.detail;
  detailData: CustomerDetail = readDetail({});
  /** "failed" only while there has been no answer at all. */
  status: "waiting" | "failed" | "answered" = "waiting";

  private readonly loads = new LatestLoads();
  private readonly starring = new OneWrite();
  /** The star as the user set it: an answer that was already on its way doesn't have it yet. */
  private pressedStar: boolean | undefined;

  constructor(readonly id: Id) {
    makeAutoObservable<this, "loads" | "starring" | "pressedStar">(
      this,
      { detailData: observableRef, loads: false, starring: false, pressedStar: false },
      { autoBind: true },
    );
  }

  get tabItems() {
    return TAB_ITEMS;
  }

  get isStarring(): boolean {
    return this.starring.running;
  }

  selectTab(key: FormalTabEnum): void {
    this.tabState = key;
  }

  /** The load that the user waits for: shows the loading toast, and reports a failure. */
  open(): Promise<void> {
    return this.load(true);
  }

  /** Silent, whatever happens. */
  loadDetail(): Promise<void> {
    return this.load(false);
  }

  /** The star changes at once, and silently changes back if the request fails. */
  async toggleCollect(): Promise<void> {
    if (this.isStarring) return;
    const wasCollected = Boolean(this.detailData.isCollected);
    this.pressedStar = !wasCollected;
    this.show(this.detailData);
    await this.starring.run({
      send: () => sendStar(this.id, !wasCollected),
      failed: () => {
        this.pressedStar = undefined;
        this.show({ ...this.detailData, isCollected: wasCollected });
      },
    });
  }

  dispose(): void {
    this.loads.dispose();
  }

  private async load(isAwaited: boolean): Promise<void> {
    const load = this.loads.begin();
    if (!this.isStarring) this.pressedStar = undefined;
    const request = getCustomerInfo({ id: this.id }).then(accepted).then(withData(readDetail));
    try {
      const { data } = await (isAwaited ? load.underToast(request) : request);
      if (load.late) return;
      runInAction(() => {
        this.status = "answered";
        this.show(data);
      });
    } catch (error) {
      if (load.late) return;
      if (isAwaited) toastFailure(error);
      runInAction(() => {
        if (this.status === "waiting") this.status = "failed";
      });
    }
  }

  private show(detail: CustomerDetail): void {
    this.detailData = { ...detail, isCollected: this.pressedStar ?? detail.isCollected };
  }
}
