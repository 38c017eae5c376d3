/*
 * Loads and holds the staff who missed one standard, for a full table or for a panel of the
 * summary. A load fetches the bucket counts and the active bucket's rows side by side, while
 * choosing a bucket fetches the rows alone. The base class decides when an answer may be shown;
 * the subclasses supply the queries and decide what becomes of the old rows meanwhile. The owner
 * has to call dispose() at the end, which ends both loaders.
 */
import { action, makeObservable, observable, observableRef } from "mobx";
import { LoadedValue } from "@/core/async/LoadedValue";
import type { Load } from "@/core/async/latest";
import { Paging } from "@/core/list/Paging";
import { toastFailure } from "@/core/look/toastFailure";
import { type EDayType, EStandardType } from "@/session/enums/staffReview";
import { chosenFields, type Selection } from "../staffFilter";
import { type BucketCounts, fetchBucketCounts, fetchUnreached, fetchUnreachedInBrief } from "./api";
import {
  type Bucket,
  defaultDayType,
  statTypes,
  type UnreachedRow,
  unreachedRow,
} from "./unreached";

/** The staff who missed one standard: how many in each bucket, and those of the active one. */
abstract class UnreachedStore {
  rows: UnreachedRow[] = [];
  protected readonly table = new Paging();
  private readonly loadedCounts = new LoadedValue<BucketCounts>();

  constructor(
    readonly standardType: EStandardType,
    public dayType: EDayType = defaultDayType,
  ) {
    // rows is observed by reference, so a change is noticed only when a whole new array is
    // assigned. The type argument lets makeObservable accept the names of members that aren't
    // public.
    makeObservable<this, "loadRows" | "showRows">(this, {
      rows: observableRef,
      dayType: observable,
      chooseBucket: action,
      loadRows: action,
      showRows: action,
    });
  }

  protected abstract countQuery(): object;
  protected abstract fetchRows(load: Load): Promise<UnreachedRow[]>;

  get buckets(): Bucket[] {
    return statTypes.map((bucket) => ({
      ...bucket,
      value: this.loadedCounts.figure(bucket.valueKey),
    }));
  }

  get tableState() {
    return this.table.refreshState(false);
  }

  /** Resolves when both loads have settled; failures are reported here. */
  async load(): Promise<void> {
    const query = this.countQuery();
    const counts = fetchBucketCounts(query).then(({ data }) => data);
    await Promise.all([this.loadedCounts.load(counts, query), this.loadRows()]);
  }

  chooseBucket(dayType: EDayType): Promise<void> {
    // Must come before loadRows, since fetchRows reads dayType when it builds its query.
    this.dayType = dayType;
    return this.loadRows();
  }

  dispose(): void {
    this.table.loads.dispose();
    this.loadedCounts.dispose();
  }

  protected loadRows(): Promise<void> {
    const loading = this.table.first(async (load) => {
      const rows = await this.fetchRows(load);
      // An answer overtaken by a newer load is dropped, or it would put another bucket's rows
      // under the active one.
      if (!load.late) this.showRows(rows);
    });
    return loading.catch(toastFailure);
  }

  private showRows(rows: UnreachedRow[]): void {
    this.rows = rows;
    this.table.accept();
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

  /**
   * Serves the rows as well as the counts, so both are narrowed by the same selection.
   */
  protected countQuery() {
    const { standardType, dayType } = this;
    return { standardType, dayType, ...chosenFields(this.selection) };
  }

  protected async fetchRows(load: Load) {
    // Done before the request goes out, so the old rows are gone while it runs and stay gone if it
    // fails.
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
    // Replaces the list made by unreachedRow, as it is spread later: a panel has one pressable
    // column for ORDER, even where potentialNum is 0, and none for the other standards.
    const enablePressKeys = standardType === EStandardType.ORDER ? ["potentialNum"] : [];
    return data.rows.map((staff) => ({ ...unreachedRow(staff), enablePressKeys }));
  }
}
