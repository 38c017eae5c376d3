/*
 * Holds the state of the department table: the period, the path walked down through the
 * departments, the table mode and the last answer. Rows, columns and chart are computed from that
 * answer, so they change together. Stepping down, climbing up or choosing a period first changes
 * the state and then loads, because the query is built from the state at that moment. A department
 * with nothing below it leads to the staff screen instead.
 */
import { makeAutoObservable, observableRef } from "mobx";
import { LoadedValue } from "@/core/async/LoadedValue";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { Id } from "@/core/reading/answer";
import { depPerfIncreaseStat, depPerformanceDetStatV2 } from "@/session/api/gateway";
import { EventList, mdByEventType } from "@/session/trackingEvents";
import { type Comparison, fetchComparison, NO_COMPARISON } from "../comparison";
import { type PaymentPeriod, paymentDays } from "../period";
import { departmentChart } from "./departmentChart";
import { departmentColumns, ETableType } from "./departmentColumns";
import { type DepartmentRow, readDepartmentRows } from "./departmentRows";

export interface Crumb {
  label: string;
  value?: Id | undefined;
}

const TOP: Crumb = { label: "全部部门" };

const DEPARTMENTS = {
  idField: "depId",
  fetchRows: depPerformanceDetStatV2,
  readRows: readDepartmentRows,
  fetchChanges: depPerfIncreaseStat,
} as const;

/** The departments below the last one of a trail. */
export class DepPerformanceStore {
  trail: Crumb[];
  mode = ETableType.TARGET;
  /** With the trail it was loaded for: `trail` differs until the next level has loaded. */
  readonly answer = new LoadedValue<Comparison<DepartmentRow> & { trail: Crumb[] }>({
    underToast: true,
  });

  constructor(
    public period: PaymentPeriod,
    department?: Crumb,
  ) {
    this.trail = department ? [TOP, department] : [TOP];
    // The methods are bound because the screen passes them on as bare callbacks. The trail is
    // observed by reference, so it has to be replaced by a new array, not pushed to.
    makeAutoObservable(
      this,
      { trail: observableRef, period: observableRef, answer: false },
      { autoBind: true },
    );
  }

  get rows(): DepartmentRow[] {
    return (this.answer.value ?? NO_COMPARISON).rows;
  }

  get columns() {
    return departmentColumns(this.answer.value ?? NO_COMPARISON, this.period, this.mode);
  }

  get chartOption() {
    return departmentChart(this.rows, this.period);
  }

  async load(): Promise<void> {
    // Taken before the request, so that the answer keeps the trail it was asked for even if
    // `this.trail` changes meanwhile. The top level has no value, hence no `depId`.
    const { trail } = this;
    const query = { ...paymentDays(this.period), depId: trail.at(-1)?.value };
    await this.answer.load(
      fetchComparison(DEPARTMENTS, query).then((found) => ({ ...found, trail })),
      query,
    );
  }

  choosePeriod(period: PaymentPeriod): Promise<void> {
    this.period = period;
    return this.load();
  }

  chooseMode(mode: ETableType): void {
    this.mode = mode;
  }

  async openDepartment({ depId, depName = "", isNext }: DepartmentRow): Promise<void> {
    mdByEventType(EventList.viewDepPerformance_clickDep);
    if (!isNext) {
      NavigationService.navigate("StaffPerformanceListScreen", { depId, dateRange: this.period });
      return;
    }
    // The pressed row belongs to the answer's trail. If A's rows are still shown after a press on
    // B, a press on C gives A / C, not A / B / C.
    this.trail = [...(this.answer.value?.trail ?? this.trail), { label: depName, value: depId }];
    await this.load();
  }

  async climbTo(index: number): Promise<void> {
    // A press on the last crumb would only load the same level again.
    if (index === this.trail.length - 1) return;
    this.trail = this.trail.slice(0, index + 1);
    await this.load();
  }

  dispose(): void {
    this.answer.dispose();
  }
}
