import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { RefreshState } from "@/core/list/refreshState";
import { format2IndexBarData } from "@/core/text/indexBar";
import type { OptionSection, OptionValue } from "./option";
import {
  type IFromType,
  type SearchListParams,
  type SearchListSource,
  type SearchListSources,
  searchListSources,
} from "./searchListSources";
import { searchSections } from "./sections";

/** What to pick and how. A form row hands over its whole item. */
export interface SearchListItem {
  title?: string;
  fromType?: IFromType;
  isMulti?: boolean;
  /** The chosen city or remark that narrows the source. */
  codename?: OptionValue | undefined;
  typeId?: OptionValue | undefined;
  defaultParams?: object;
}

/** A member of staff, a market or a dictionary value, as the server sent it and as it is shown. */
export interface SearchListRow {
  val: OptionValue;
  name: string;
  selected: boolean;
  code?: string;
  /** Open-sea resources that were already distributed to this member of staff. */
  claimNum?: number;
  [field: string]: unknown;
}

/** The rows of one opened picker, in letter sections, with their marks. */
export class SearchListStore {
  dataSource: OptionSection<SearchListRow>[] = [];
  refreshStatus = RefreshState.Idle;
  /** The first answer, or its failure, is still to come. */
  isWaiting = true;
  /** The newest load failed while there was nothing to show. */
  hasFailed = false;
  /** The search text as last typed. */
  namevalue = "";
  /** The text that filters the list: updated when editing ends or the field is emptied. */
  searched = "";

  private readonly loads = new LatestLoads();

  constructor(
    readonly type: IFromType | undefined,
    readonly defaultData: object[] = [],
    private readonly params: SearchListParams = {},
    private readonly sources: SearchListSources = searchListSources,
  ) {
    makeAutoObservable<this, "loads" | "sources" | "params">(
      this,
      {
        dataSource: observableRef,
        defaultData: false,
        loads: false,
        sources: false,
        params: false,
      },
      { autoBind: true },
    );
  }

  /** The field that tells one row from another. */
  get valueKey(): string {
    return this.source?.compareKey ?? "codeValue";
  }

  /** The sections that match the search; their rows keep their marks. */
  get shown(): OptionSection<SearchListRow>[] {
    const text = this.searched;
    if (!text) return this.dataSource;
    return searchSections(this.dataSource, (rows) =>
      rows.filter(({ name, code }) => name.includes(text) || String(code ?? "").includes(text)),
    );
  }

  get letters(): string[] {
    return this.shown.map(({ title }) => title);
  }

  get selectedRows(): SearchListRow[] {
    return this.dataSource.flatMap(({ data }) => data.filter(({ selected }) => selected));
  }

  /**
   * Loads or reloads the source; throws the call's error. A reload keeps the marks as they are when
   * the answer arrives.
   */
  async reloaddataSource(): Promise<void> {
    const load = this.loads.begin();
    this.isWaiting ||= this.hasFailed;
    this.hasFailed = false;
    try {
      const rows = await this.loaddataSource();
      if (!load.late) await this.dealResponse(rows ?? [], load);
    } catch (error) {
      if (load.late) return;
      runInAction(() => {
        this.hasFailed = !this.isLoaded;
      });
      throw error;
    } finally {
      runInAction(() => {
        this.isWaiting = false;
      });
    }
  }

  async loaddataSource(): Promise<SearchListRow[] | undefined> {
    const { source } = this;
    if (!source) return undefined;
    const answer = await source.api(this.params);
    if (!Array.isArray(answer)) return undefined;
    // A company page may send an id as a string that the server sends as a number.
    const chosen = new Set(this.defaultData.map((row) => String(fieldOf(row, source.compareKey))));
    return answer.map((row) => ({
      ...row,
      val: row[source.valKey],
      name: String((source.nameKey ? row[source.nameKey] : row.name) ?? ""),
      selected: chosen.has(String(row[source.compareKey])),
    }));
  }

  async dealResponse(rows: SearchListRow[], load = this.loads.begin()): Promise<void> {
    const { resData } = await format2IndexBarData(rows, "name");
    if (load.late) return;
    runInAction(() => {
      this.dataSource = this.isLoaded ? this.withPresentMarks(resData) : resData;
      this.refreshStatus = RefreshState.NoMoreData;
    });
  }

  async refresh(): Promise<void> {
    if (this.refreshStatus === RefreshState.HeaderRefreshing) return;
    this.refreshStatus = RefreshState.HeaderRefreshing;
    try {
      await this.reloaddataSource();
    } finally {
      runInAction(() => {
        if (this.refreshStatus === RefreshState.HeaderRefreshing) {
          this.refreshStatus = RefreshState.Idle;
        }
      });
    }
  }

  setDataSelected(row: SearchListRow, selected: boolean): void {
    const value = row[this.valueKey];
    this.dataSource = this.dataSource.map((section) => {
      const place = section.data.findIndex((other) => other[this.valueKey] === value);
      if (place < 0) return section;
      const data = [...section.data];
      data[place] = { ...(data[place] as SearchListRow), selected };
      return { ...section, data };
    });
  }

  setNamevalue(text: string): void {
    this.namevalue = text;
    // The field can be cleared without having the focus, and then `endEditing` isn't called.
    if (!text) this.searched = "";
  }

  endEditing(): void {
    this.searched = this.namevalue;
  }

  dispose(): void {
    this.loads.dispose();
  }

  private get source(): SearchListSource | undefined {
    return this.type && this.sources[this.type];
  }

  private get isLoaded(): boolean {
    return this.dataSource.length > 0;
  }

  private withPresentMarks(sections: OptionSection<SearchListRow>[]) {
    const marked = new Set(this.selectedRows.map((row) => row[this.valueKey]));
    return sections.map(({ title, data }) => ({
      title,
      data: data.map((row) => ({ ...row, selected: marked.has(row[this.valueKey]) })),
    }));
  }
}

const fieldOf = (row: object, field: string) => (row as Record<string, unknown>)[field];
