import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { OneWrite } from "@/core/async/oneWrite";
import { type Id, isRecord } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import { isPelmarPartnerBuild, requestPelmar } from "@/session/api/partner";
import { type PelmarCustomer, readPelmarCustomers } from "@/session/api/pelmarCustomers";
import { CommonStore } from "@/session/commonStore";
import { isAnswerLost, NotWritten } from "../binding/writeOutcome";

export interface BindingsListener {
  onBound(hasBindings: boolean): void;
  /** Called right after the card itself has set a new bind stamp, before anything reacts to it. */
  onStamped?: (() => void) | undefined;
}

const real = { requestPelmar, isPelmarPartnerBuild };

/** The Pelmar customers that one friend is bound to. */
export class PelmarBindingsStore {
  items: PelmarCustomer[] = [];
  /** A read has succeeded. */
  loaded = false;
  error = "";

  private isReading = false;
  private listener: BindingsListener | undefined = undefined;
  private readonly reads = new LatestLoads();
  private readonly write = new OneWrite();

  constructor(
    private readonly wxContactId: string,
    private readonly needs = real,
  ) {
    makeAutoObservable<this, "listener" | "needs">(this, {
      items: observableRef,
      listener: false,
      needs: false,
    });
  }

  get busy(): boolean {
    return this.write.running;
  }

  /** Reads the bindings, and returns the function to call when the focus goes. */
  focus(listener: BindingsListener): () => void {
    this.listener = listener;
    void this.read();
    return () => this.dropRead();
  }

  unbind(customerId: Id): Promise<void> {
    return this.write.run({
      send: () => this.sendUnbind(customerId),
      done: () => {
        this.show(this.items.filter((item) => item.customerId !== customerId));
        this.stampForPartnerTab();
        // What is on its way may be from before the unbind, and would bring the customer back.
        if (this.isReading) void this.read();
      },
      failed: (error) => {
        this.error = failureText(error, "解绑失败");
        if (isAnswerLost(error)) this.stampForPartnerTab();
      },
    });
  }

  dispose(): void {
    this.dropRead();
    this.listener = undefined;
  }

  private async read(): Promise<void> {
    const load = this.reads.begin();
    this.isReading = true;
    this.error = "";
    try {
      const answer = await this.needs.requestPelmar("bindings", { wxContactId: this.wxContactId });
      if (load.late) return;
      const { items } = readPelmarCustomers(answer);
      runInAction(() => {
        this.isReading = false;
        this.loaded = true;
        this.show(items);
      });
    } catch (error) {
      if (load.late) return;
      runInAction(() => {
        this.isReading = false;
        this.error = failureText(error, "Pelmar绑定暂时无法读取");
      });
    }
  }

  private dropRead(): void {
    this.reads.dispose();
    this.isReading = false;
  }

  private async sendUnbind(customerId: Id): Promise<void> {
    this.error = "";
    const { wxContactId } = this;
    const answer = await this.needs.requestPelmar("unbind", { wxContactId, customerId });
    if (!isRecord(answer) || answer.bound !== false) throw new NotWritten("解绑未保存");
  }

  private show(items: PelmarCustomer[]): void {
    this.items = items;
    this.listener?.onBound(items.length > 0);
  }

  /** Only in the partner edition does the customers tab depend on these bindings. */
  private stampForPartnerTab(): void {
    if (!this.needs.isPelmarPartnerBuild) return;
    CommonStore.setLastBindUpdateTime();
    this.listener?.onStamped?.();
  }
}
