import { action, makeObservable, observable, observableRef, runInAction } from "mobx";
import { LatestLoads, type Load } from "@/core/latest";
import { Paging } from "@/core/list/Paging";
import { type EDayType, EStandardType } from "@/session/enums/staffReview";
import { chosenFields, type Selection } from "../staffFilter";
import { toastFailure } from "../toastFailure";
import { fetchBucketCounts, fetchUnreached, fetchUnreachedInBrief } from "./api";
import { defaultDayType, defaultStatCount, type UnreachedRow, unreachedRow } from "./unreached";

/** The staff who missed one standard: how many in each bucket, and those of the active one. */
abstract class UnreachedStore {
  counts = defaultStatCount;
  rows: UnreachedRow[] = [];
  protected readonly table = new Paging();
  private readonly countLoads = new LatestLoads();

  constructor(
    readonly standardType: EStandardType,
    public dayType: EDayType = defaultDayType,
  ) {
    makeObservable<this, "loadRows" | "showRows">(this, {
      counts: observableRef,
      rows: observableRef,
      dayType: observable,
      chooseBucket: action,
      loadRows: action,
      showRows: action,
    });
  }

  protected abstract countQuery(): object;
  protected abstract fetchRows(load: Load): Promise<UnreachedRow[]>;

  get tableState() {
    return this.table.refreshState(false);
  }

  /** Ends when both have settled; failures are told here. */
  async load(): Promise<void> {
    await Promise.all([this.loadCounts(), this.loadRows()]);
  }

  chooseBucket(dayType: EDayType): Promise<void> {
    this.dayType = dayType;
    return this.loadRows();
  }

  dispose(): void {
    this.table.loads.dispose();
    this.countLoads.dispose();
  }

  protected loadRows(): Promise<void> {
    const loading = this.table.first(async (load) => {
      const rows = await this.fetchRows(load);
      if (!load.late) this.showRows(rows);
    });
    return loading.catch(toastFailure);
  }

  private showRows(rows: UnreachedRow[]): void {
    this.rows = rows;
    this.table.accept();
  }

  private async loadCounts(): Promise<void> {
    const load = this.countLoads.begin();
    try {
      const { data } = await fetchBucketCounts(this.countQuery());
      if (load.late) return;
      runInAction(() => {
        this.counts = data;
      });
    } catch (error) {
      if (!load.late) toastFailure(error);
    }
  }
}

/** For the full table, which can be narrowed and is emptied for every load. */
export class ProblemTableStore extends UnreachedStore {
  constructor(
    standardType: EStandardType,
    dayType: EDayType | undefined,
    private selection: Selection,
  ) {
    super(standardType, dayType);
  }

  select(selection: Selection): Promise<void> {
    this.selection = selection;
    return this.load();
  }

  protected countQuery() {
    const { standardType, dayType } = this;
    return { standardType, dayType, ...chosenFields(this.selection) };
  }

  protected async fetchRows(load: Load) {
    this.rows = [];
    this.table.forget();
    const { data } = await load.underToast(fetchUnreached(this.countQuery()));
    return data.rows.map(unreachedRow);
  }
}

/** For a panel of the summary, which keeps its rows until others have come. */
export class ProblemPanelStore extends UnreachedStore {
  protected countQuery() {
    return { standardType: this.standardType };
  }

  protected async fetchRows() {
    const { standardType, dayType } = this;
    const { data } = await fetchUnreachedInBrief({ standardType, dayType });
    const enablePressKeys = standardType === EStandardType.ORDER ? ["potentialNum"] : [];
    return data.rows.map((staff) => ({ ...unreachedRow(staff), enablePressKeys }));
  }
}
