import { action, computed, makeObservable, observable, observableRef, runInAction } from "mobx";
import type { Load } from "../async/latest";
import { ECustomerType } from "../enums/customerType";
import { asNumber, isRecord, sentCount } from "../reading/answer";
import { requireSuccess } from "../reading/success";
import { type PagedStore, Paging } from "./Paging";
import { type AskedPage, ReadPlace, type SentPage } from "./ReadPlace";
import { RowMap } from "./RowMap";
import { type RangeFields, splitRanges } from "./rangeFields";

// biome-ignore lint/suspicious/noExplicitAny: rows and filter values differ from list to list
type AnyRecord = Record<string, any>;

export interface PageRequest extends AnyRecord {
  pageNo: number;
  pageSize: number;
}

export interface PageAnswer<Row> {
  /**
   * Any code but 0 marks a failed page, so code that reshapes an answer must keep its `code` and
   * `msg`.
   */
  code?: number;
  msg?: string;
  data?: { rows?: (Row | null)[] | null; total?: number | null; sum?: AnyRecord | null } | null;
  /** What the server sent, if the phone has corrected `data`. */
  sent?: SentPage;
}

/** What the base itself writes into each row. */
export interface ListedRow {
  /** Ticked in a batch selection. */
  check?: boolean;
  customerType?: ECustomerType;
}

/**
 * A list that the server pages. A subclass implements `executeRequest`, usually also `formData`,
 * and sets other initial values in its constructor.
 *
 * A row is a plain record that is replaced and never changed in place: `dataSource` returns the
 * very records that `datas` holds, so a row's component re-renders only when its own row changed.
 */
export class ListBaseStore<Row extends object = AnyRecord> implements PagedStore {
  readonly paging = new Paging();
  readonly datas = new RowMap<Row & ListedRow>();
  /** Rows of the whole list on the server. */
  total = 0;
  sumInfo: AnyRecord = {};
  /** False while a load runs and after one that failed. */
  isReloadEnd = false;
  pageSize = 20;
  tabState: string | number = "";
  filterData: AnyRecord = {};
  /** The filter panel's choices with their names, from which it fills itself when opened again. */
  catchFilterData: AnyRecord = {};
  /** The date ranges of the filter. */
  readonly ranges: RangeFields = { proDate: ["proDateBegin", "proDateEnd"] };
  sortKey = "";
  orderBy = "";
  orderByDesc = true;
  /** The field that tells rows apart. */
  mapKey = "id";

  protected readonly loads = this.paging.loads;
  protected readonly place = new ReadPlace(this.datas);
  /** Removed since the last reload: a page that was asked for before may still bring them. */
  private readonly deleted = new Set<string>();

  constructor() {
    makeObservable(this, {
      total: observable,
      sumInfo: observableRef,
      isReloadEnd: observable,
      tabState: observable,
      filterData: observable,
      catchFilterData: observable,
      sortKey: observable,
      orderBy: observable,
      orderByDesc: observable,
      mapKey: observable,
      isNoMoreData: computed,
      dataSource: computed,
      dealResponse: action,
      confirmFilter: action,
      setFilterData: action,
      setDatas: action,
    });
  }

  /** An empty list never counts as fully loaded. */
  get isNoMoreData(): boolean {
    return this.total !== 0 && this.place.isAtEnd;
  }

  get dataSource(): (Row & ListedRow)[] {
    return Array.from(this.datas.values());
  }

  /** The count in a tab's title, which only the selected tab knows. */
  formatTabCount(tabKey: string | number): number | "" {
    return this.isReloadEnd && String(this.tabState) === String(tabKey) ? this.total : "";
  }

  delete(key: string | number | null | undefined): void {
    if (!key || !this.datas.has(String(key))) return;
    this.deleted.add(String(key));
    runInAction(() => {
      this.datas.delete(String(key));
      this.place.rowRemoved();
      this.total = Math.max(0, this.total - 1);
      this.isReloadEnd = true;
    });
  }

  replaceOne(row: Row): void {
    const key = keyOf(row, this.mapKey) ?? keyOf(row, "id");
    if (key === undefined || !this.datas.has(key)) return;
    // The caller may have changed the held record itself. Observers notice only a new object, so a
    // copy is stored.
    runInAction(() => this.datas.set(key, { ...row }));
  }

  /**
   * Empties the list and loads its first page. After an action on a row, `keepsPlace` keeps the rows
   * and the reader's place until the answer; if that fails, the old rows would look as if the action
   * had failed, so the list is empty then. What was asked for earlier is dropped.
   */
  async reload(keepsPlace = false): Promise<unknown> {
    if (!keepsPlace) this.clearRows();
    return this.loadFirstPage(keepsPlace).catch((failure) => {
      this.dropRows();
      throw failure;
    });
  }

  /** Afterwards the list shows as failed. */
  protected dropRows(): void {
    runInAction(() => {
      this.clearRows();
      this.paging.fail("first");
    });
  }

  /** Afterwards the list shows as waiting, not as empty. */
  protected clearRows(): void {
    runInAction(() => {
      this.datas.clear();
      this.place.restart();
      this.paging.forget();
    });
  }

  /** A reload that keeps the rows until the answer replaces them, and the reader's place if told to. */
  protected loadFirstPage(keepsPlace = false): Promise<void> {
    return this.paging.first(async (load) => {
      const show = await this.place.readAnew(this.pageLoader(load, true), keepsPlace);
      if (!show || load.late) return;
      runInAction(() => {
        show();
        this.paging.finish(load);
      });
    });
  }

  /** New rows at the top push held ones into later pages; pages without a new row are skipped. */
  async loadMore(): Promise<unknown> {
    return this.paging.next((load) => this.place.readOn(this.pageLoader(load)));
  }

  private pageLoader(load: Load, isReload = false) {
    return async (pageNo: number): Promise<AskedPage | undefined> => {
      const isFirst = isReload && pageNo === 1;
      const answer = await this.load(isFirst, pageNo);
      if (load.late) return undefined;
      return { sent: sentPage(answer), take: () => this.takes(answer, isFirst) };
    };
  }

  /** False for a page that a subclass has dropped. */
  private takes(answer: PageAnswer<Row>, replace: boolean): boolean {
    const { accepted } = this.paging;
    this.dealResponse(answer, replace);
    return this.paging.accepted > accepted;
  }

  /** Requests a page without showing it. `reset`: it begins the list anew. */
  async load(reset = false, pageNo = reset ? 1 : this.place.nextPage): Promise<PageAnswer<Row>> {
    if (reset) this.deleted.clear();
    runInAction(() => {
      this.isReloadEnd = false;
    });
    const request = { pageNo, pageSize: this.pageSize, ...this.formData() };
    return requireSuccess(await this.executeRequest(request));
  }

  executeRequest(_request: PageRequest): Promise<PageAnswer<Row>> {
    return Promise.reject(new Error("需要子类实现"));
  }

  /** Takes the rows of a page; a row that is held already keeps its place and its tick. */
  dealResponse(answer: PageAnswer<Row>, replace = false, check = false): void {
    const { rows: sent, total, sum } = answer.data ?? {};
    const rows = Array.isArray(sent) ? sent.map((row) => (isRecord(row) ? row : null)) : [];
    const heldBefore = this.datas.size;
    if (replace) this.datas.clear();

    rows.forEach((row, index) => {
      const ownKey = keyOf(row, this.mapKey);
      if (!replace && ownKey !== undefined && this.deleted.has(ownKey)) return;
      const key = ownKey ?? String(heldBefore + index);
      const held = this.datas.get(key);
      this.datas.set(key, {
        ...(row as Row),
        check: held ? held.check === true : check,
        customerType:
          row && "customerInfo" in row && row.customerInfo
            ? ECustomerType.FORMAL
            : ECustomerType.UNKNOWN,
      });
    });

    this.total = asNumber(total) ?? (replace ? 0 : this.total);
    this.sumInfo = sum ?? {};
    this.isReloadEnd = true;
    this.paging.accept();
  }

  /** The filter fields of a request. */
  formData(): AnyRecord {
    return {};
  }

  /** Takes the filter panel's result: the values to send, and its own choices. Loads nothing. */
  confirmFilter(values: AnyRecord, choices: AnyRecord): void {
    this.catchFilterData = choices;
    this.setFilterData(values);
  }

  setFilterData(values: AnyRecord): void {
    this.filterData = splitRanges(values, this.ranges);
  }

  /** Shows rows that came another way; they are told apart by `id`. */
  setDatas(rows: Row[]): void {
    this.datas.clear();
    for (const row of rows) this.datas.set(String((row as AnyRecord).id), row);
    this.total = rows.length;
    this.place.readWhole(rows.length);
    this.paging.accept();
  }
}

export function sentPage({ data, sent }: PageAnswer<object>): SentPage {
  const count = Array.isArray(data?.rows) ? sentCount(data.rows) : 0;
  return sent ?? { count, total: asNumber(data?.total) };
}

function keyOf(row: object | null, field: string): string | undefined {
  const value = (row as AnyRecord | null)?.[field];
  return value === undefined || value === null || value === "" ? undefined : String(value);
}
