import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { businessToday } from "@/core/date/businessDay";
import { type AskedPage, ReadPlace } from "@/core/list/ReadPlace";
import { RowMap } from "@/core/list/RowMap";
import { NavigationService } from "@/core/navigation/NavigationService";
import { isPositiveWhole } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import { isId64 } from "@/core/reading/ids";
import { isCurrentIdentity, presentIdentity } from "@/session/presentIdentity";
import type { PlanReceipt } from "../../plan/protocol/planReceipt";
import {
  type PendingVisit,
  type PendingVisits,
  pendingPurchaseActivities,
} from "../pendingPurchaseActivities";
import {
  createPurchaseSession,
  type PurchaseSession,
  readCustomerStages,
} from "../purchaseSession";
import { stagesOfRecord, type VisitForm } from "../record/visitForm";
import type { PurchaseActivityRecord } from "../visitRecord";
import { purchaseActivityList, type VisitRecordFilters } from "../visitRecordApi";

const PAGE_SIZE = 20;
const LOAD_FAILED = "回访记录加载失败，请重试";

export interface HistorySubject {
  wxContactId: string;
  customerId?: string | undefined;
  taskRefs?: readonly string[] | undefined;
}

export interface HistoryOpener {
  onClose(): void;
  /** Just before `onClose`, when anything was saved meanwhile. */
  onSaved?(): void;
  /** The sheet has closed to make way for the chat. */
  onNavigate?(): void;
}

interface HistoryFilters {
  contactChannel?: string | undefined;
  dateFrom?: string | undefined;
  dateTo?: string | undefined;
  /** The record that was just saved. It is shown alone, until a filter is chosen. */
  recordRef?: string | undefined;
}

/** The sheet that stands in the history's place. */
type InnerSheet = { form: VisitForm; problemTask?: undefined } | { problemTask: string };

/** A contact's visit records. It only reads; every write goes through one of its inner sheets. */
export class VisitHistoryStore {
  filters: HistoryFilters = { dateFrom: businessToday(), dateTo: businessToday() };
  /** A page, or the record to correct, is loading. True at first: the first page loads at once. */
  loading = true;
  error = "";

  pending: PendingVisit[] = [];
  pendingNote = "";
  pendingResult = "";
  inner: InnerSheet | undefined = undefined;

  /** The server's count of the records that the filters let through. */
  private count = 0;
  private readonly rows = new RowMap<PurchaseActivityRecord>();
  private readonly place = new ReadPlace(this.rows);
  private hasSaved = false;
  private isOpen = true;
  private session: PurchaseSession | undefined;
  private readonly identity = presentIdentity();
  private readonly loads = new LatestLoads();
  private readonly pendingLoads = new LatestLoads();

  constructor(
    private readonly subject: HistorySubject,
    private readonly opener: HistoryOpener,
  ) {
    makeAutoObservable<this, "rows" | "place" | "subject" | "opener" | "session" | "identity">(
      this,
      {
        filters: observableRef,
        pending: observableRef,
        inner: observableRef,
        rows: false,
        place: false,
        subject: false,
        opener: false,
        session: false,
        identity: false,
      },
      { autoBind: true },
    );
  }

  get records(): PurchaseActivityRecord[] {
    return Array.from(this.rows.values());
  }

  get hasMore(): boolean {
    return this.count > 0 && !this.place.isAtEnd;
  }

  async refresh(): Promise<void> {
    await Promise.all([this.loadRecords(), this.loadPending()]);
  }

  loadMore(): Promise<void> {
    return this.load(LOAD_FAILED, (isLate) =>
      this.place.readOn(async (pageNo) => {
        const page = await this.fetchPage(pageNo);
        return isLate() ? undefined : page;
      }),
    );
  }

  filter(change: HistoryFilters): Promise<void> {
    this.filters = { ...this.filters, recordRef: undefined, ...change };
    // Should this load fail, no next page of the new filter may be added to the old one's records.
    this.count = 0;
    return this.loadRecords();
  }

  recordVisit(): void {
    const { wxContactId, customerId } = this.subject;
    this.inner = { form: { wxContactId, customerId, nodes: [] } };
  }

  settle({ operation, ...visit }: PendingVisit): void {
    const { wxContactId } = this.subject;
    this.inner = { form: { wxContactId, ...visit, pendingOperation: operation } };
  }

  /** A correction starts from the record and its stages as they are now. */
  async edit({ recordRef }: PurchaseActivityRecord): Promise<void> {
    if (this.loading) return;
    await this.load("无法打开更正，请重试", async (isLate) => {
      const { wxContactId } = this.subject;
      const { rows } = await this.list({ recordRef }, 1);
      const row = rows.find((one) => one.recordRef === recordRef);
      if (!row?.recordRevision) throw new Error("原记录状态暂不可用，请刷新");
      const { customerId, nodes } = await readCustomerStages(this.identity, {
        wxContactId,
        customerId: row.customerId ? String(row.customerId) : this.subject.customerId,
      });
      const form = { wxContactId, customerId, nodes: stagesOfRecord(row, nodes), correction: row };
      if (isLate()) return;
      runInAction(() => {
        this.inner ??= { form };
      });
    });
  }

  followProblem(problemTask: string): void {
    this.inner = { problemTask };
  }

  /**
   * Called by a visit sheet that shows its saved record. The save is noted here, because the sheet
   * is replaced before it can call `onSaved`.
   */
  followProblemOfSaved(problemTask: string): void {
    this.noteSaved();
    this.followProblem(problemTask);
  }

  noteSaved(): void {
    this.hasSaved = true;
  }

  locateSaved({ recordRef }: PlanReceipt): Promise<void> {
    this.noteSaved();
    this.filters = {};
    return this.filter({ recordRef });
  }

  /** A visit sheet may leave a save whose outcome is open. */
  closeInner(): Promise<void> {
    const wasProblem = this.inner?.problemTask !== undefined;
    this.inner = undefined;
    return wasProblem ? this.loadRecords() : this.loadPending();
  }

  openChat({ contactChannel, anchorMessageId }: PurchaseActivityRecord): void {
    const wxContactId = Number(this.subject.wxContactId);
    const isContact = isPositiveWhole(wxContactId);
    const isQuote = contactChannel === "WECHAT" && isId64(anchorMessageId);
    if (!isCurrentIdentity(this.identity) || !isContact || !isQuote) {
      this.error = "实际聊天暂不可定位，请刷新记录";
      return;
    }
    this.close();
    this.opener.onNavigate?.();
    requestAnimationFrame(() => {
      if (!isCurrentIdentity(this.identity)) return;
      const anchor = { anchorMessageId, anchorLabel: "回访原文" };
      NavigationService.navigate("ChatRecordModal", { wxContactId, ...anchor });
    });
  }

  close(): void {
    if (this.hasSaved) this.opener.onSaved?.();
    this.opener.onClose();
  }

  dispose(): void {
    this.isOpen = false;
    this.loads.dispose();
    this.pendingLoads.dispose();
    this.session?.store.dispose();
  }

  private loadRecords(): Promise<void> {
    return this.load(LOAD_FAILED, async (isLate) => {
      const { dateFrom, dateTo } = this.filters;
      if (dateFrom && dateTo && dateFrom > dateTo) {
        throw new Error("开始日期不能晚于结束日期，请调整日期");
      }
      const show = await this.place.readAnew(this.fetchPage);
      if (isLate()) return;
      runInAction(() => {
        this.rows.clear();
        show?.();
      });
    });
  }

  private async fetchPage(pageNo: number): Promise<AskedPage> {
    const { customerId, taskRefs } = this.subject;
    const { recordRef, ...filters } = this.filters;
    const { rows, count } = await this.list(
      recordRef ? { recordRef } : { taskRefs, ...filters },
      pageNo,
    );
    const isForeign = (row: PurchaseActivityRecord) =>
      !!customerId && !!row.customerId && row.customerId !== customerId;
    if (rows.length > PAGE_SIZE || rows.some(isForeign)) {
      throw new Error("回访记录返回不完整，请重试");
    }
    return {
      sent: { count: rows.length, total: count },
      take: () => {
        for (const row of rows) this.rows.set(row.recordRef, row);
        this.count = count;
      },
    };
  }

  private list(filters: Partial<VisitRecordFilters>, pageNo: number) {
    const { wxContactId, customerId } = this.subject;
    const query = { wxContactId, customerId, pageNo, pageSize: PAGE_SIZE, ...filters };
    return purchaseActivityList(this.identity, query);
  }

  /** Pages and corrections share one sequence: only the newest load shows its result. */
  private async load(
    fallback: string,
    work: (isLate: () => boolean) => Promise<void>,
  ): Promise<void> {
    if (!isCurrentIdentity(this.identity)) return;
    const load = this.loads.begin();
    const isLate = () => load.late || !isCurrentIdentity(this.identity);
    this.loading = true;
    this.error = "";
    const failure = await work(isLate).then(
      () => "",
      (error) => failureText(error, fallback),
    );
    if (isLate()) return;
    runInAction(() => {
      this.loading = false;
      if (failure) this.error = failure;
    });
  }

  private async loadPending(): Promise<void> {
    const load = this.pendingLoads.begin();
    const found = await this.findPending().catch(() => undefined);
    if (!this.isOpen || !isCurrentIdentity(this.identity)) return;
    const receipts = found?.receipts ?? [];
    const anySaved = receipts.some(({ receipt }) => receipt.receiptStatus === "COMMITTED");
    runInAction(() => {
      // Even an overtaken check reports what it has settled: no later one can find that.
      if (anySaved) this.noteSaved();
      if (anySaved) this.pendingResult = "此前回访记录已保存";
      else if (receipts.length > 0) this.pendingResult = "此前回访记录未保存，原记录保留";
      if (load.late) return;
      if (found) {
        this.pending = found.entries;
        this.pendingNote = found.unverifiedCount > 0 ? "部分待确认保存暂不可核实，请刷新记录" : "";
      } else this.pendingNote = "待确认保存暂不可核实，请刷新记录";
    });
    if (anySaved) await this.loadRecords();
  }

  /**
   * While a visit's follow-up is open, the journal accepts no other visit of the customer. Treated
   * as a visit alone, it would be settled here, and its follow-up would never be sent.
   */
  private async findPending(): Promise<PendingVisits> {
    this.session ??= await createPurchaseSession(this.identity, () => this.isOpen);
    const flow = await this.session.visits.pendingPurchaseFlow(this.subject);
    if (!flow) return pendingPurchaseActivities(this.session, this.subject);
    const { customerId } = flow.activity.payload;
    const visit = { operation: flow.activity, customerId, nodes: [] };
    return { entries: [visit], unverifiedCount: 0, receipts: [] };
  }
}
