import { makeObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { phoneDay } from "@/core/date/phoneDay";
import type { Envelope } from "@/core/http/jxFetch";
import { toast } from "@/core/look/toast";
import type { Id } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import { dataOf } from "@/core/reading/success";
import { staffCardPerfStat, staffHomePagePerfStat } from "@/session/api/gateway";
import { DateType, getDateRange } from "../period/dateRange";
import { asBoard, type Board } from "./cardData";

export type BoardNeeds = Record<"ofStaff" | "ofHome", (fields: object) => Promise<Envelope>>;

const SERVER: BoardNeeds = { ofStaff: staffCardPerfStat, ofHome: staffHomePagePerfStat };

/** One person's performance this month or, without a person, the home board's for its period. */
export class BoardStore {
  board: Board = {};

  private staffId: Id | undefined;
  private month = "";
  private period = DateType.ThisMonth;
  /** The period of `board`. */
  private shownPeriod = DateType.ThisMonth;
  private readonly loads = new LatestLoads();

  constructor(private readonly needs = SERVER) {
    makeObservable(this, { board: observableRef });
  }

  async load(staffId: Id | undefined): Promise<void> {
    const load = this.loads.begin();
    const month = phoneDay().slice(0, 7);
    // After a failure the earlier figures stay, but never somebody else's or last month's. Of
    // another period only the month's target stays: it is the same for every period.
    if (staffId !== this.staffId || month !== this.month) this.show({});
    this.staffId = staffId;
    this.month = month;
    try {
      const board = asBoard(dataOf(await this.request()));
      if (!load.late) this.show(board);
    } catch (error) {
      if (load.late) return;
      if (this.shownPeriod !== this.period) this.show({ monthTarget: this.board.monthTarget });
      toast.show(failureText(error, "加载失败，请重试"));
    }
  }

  choosePeriod(period: DateType): Promise<void> {
    this.period = period;
    return this.load(this.staffId);
  }

  dispose(): void {
    this.loads.dispose();
  }

  private request() {
    if (this.staffId !== undefined) return this.needs.ofStaff({ staffId: this.staffId });
    const { receivePaymentTimeBegin, receivePaymentTimeEnd } = getDateRange(this.period);
    return this.needs.ofHome({ receivePaymentTimeBegin, receivePaymentTimeEnd });
  }

  private show(board: Board): void {
    this.shownPeriod = this.period;
    runInAction(() => {
      this.board = board;
    });
  }
}
