/*
 * Keeps the state behind a table of staff figures: period and filter go into a query, the answer
 * comes back as rows with their changes, and the getters derive the shown rows, the columns and
 * the filter items from it. A new period or filter is stored first and then `load` is called,
 * which reads both from the fields. The chosen staff member is left out of the query and applied
 * to the loaded rows instead. The owner calls `dispose` at the end.
 */
import { makeAutoObservable, observableRef } from "mobx";
import { withCachedResults } from "@/component/filter/filterFields";
import type { FilterRecord, PageChoice } from "@/component/filter/types";
import { LoadedValue } from "@/core/async/LoadedValue";
import { LatestLoads } from "@/core/async/latest";
import { sleep } from "@/core/async/sleep";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { Id } from "@/core/reading/answer";
import { staffPerfIncreaseStat, staffPerformanceDetStatV2 } from "@/session/api/gateway";
import { EventList, mdByEventType } from "@/session/trackingEvents";
import { type Comparison, fetchComparison, NO_COMPARISON } from "../comparison";
import { type PaymentPeriod, paymentDays } from "../period";
import { staffColumns } from "./staffColumns";
import { DEFAULT_CHOICES, DEFAULT_VALUES, staffFilterItems } from "./staffFilter";
import { readStaffRows, type StaffRow } from "./staffRows";

/** A table with more rows takes a moment to render; the loading toast stays until then. */
const MANY_ROWS = 100;
const DRAWING_MS = 300;

const STAFF = {
  idField: "staffId",
  fetchRows: staffPerformanceDetStatV2,
  readRows: readStaffRows,
  fetchChanges: staffPerfIncreaseStat,
} as const;

export class StaffPerformanceStore {
  filterData = DEFAULT_VALUES;
  catchFilterData = DEFAULT_CHOICES;
  readonly answer = new LoadedValue<Comparison<StaffRow>>({ underToast: true });
  private readonly drawings = new LatestLoads();

  constructor(
    public period: PaymentPeriod,
    private readonly depId?: Id,
  ) {
    // The period and both filter records are observed by reference: the getters notice a new
    // object, not a change made inside the old one. So assign whole records, as `filter` does.
    makeAutoObservable<this, "depId" | "drawings">(
      this,
      {
        period: observableRef,
        filterData: observableRef,
        catchFilterData: observableRef,
        answer: false,
        depId: false,
        drawings: false,
      },
      { autoBind: true },
    );
  }

  private get comparison(): Comparison<StaffRow> {
    return this.answer.value ?? NO_COMPARISON;
  }

  /** The chosen staff member is found by name, here on the phone. */
  get rows(): StaffRow[] {
    const { rows } = this.comparison;
    const name = (this.catchFilterData.staffId as PageChoice | undefined)?.name;
    return name ? rows.filter(({ staffName }) => staffName === name) : rows;
  }

  /**
   * Totals are taken over the shown rows. With 2 of 30 rows left the lengths differ, so
   * `changes.whole` is dropped while the changes of single rows stay.
   */
  get columns() {
    const { rows } = this;
    const { rows: everybody, changes } = this.comparison;
    // The change of the totals holds only for everybody's.
    const whole = rows.length === everybody.length ? changes.whole : undefined;
    return staffColumns({ rows, changes: { ...changes, whole } }, this.period);
  }

  get filterItems() {
    return withCachedResults(staffFilterItems(this.comparison.rows), this);
  }

  async load(): Promise<void> {
    const drawing = this.drawings.begin();
    // The order of the spreads decides conflicts: a filter key named like a day field would
    // replace the period's, and `depId` wins over both.
    const { staffId: _, ...filter } = this.filterData;
    const query = { ...paymentDays(this.period), ...filter, depId: this.depId };
    const shown = await this.answer.load(fetchComparison(STAFF, query), query);
    // 100 rows end the load at once, 101 wait.
    if (shown && shown.rows.length > MANY_ROWS) await drawing.underToast(sleep(DRAWING_MS));
  }

  choosePeriod(period: PaymentPeriod): Promise<void> {
    this.period = period;
    return this.load();
  }

  /**
   * `values` feed the query and `choices` carry the names, from which `rows` picks the staff
   * member. Both must describe the same selection.
   */
  filter(values: FilterRecord, choices: FilterRecord): Promise<void> {
    this.filterData = values;
    this.catchFilterData = choices;
    return this.load();
  }

  openPerson({ staffId, staffName }: StaffRow): void {
    mdByEventType(EventList.viewStaffPerformance_clickStaff);
    NavigationService.navigate("PersonalPerformanceScreen", {
      staffId,
      staffName,
      showRightNav: true,
    });
  }

  dispose(): void {
    this.answer.dispose();
    this.drawings.dispose();
  }
}
