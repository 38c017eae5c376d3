/*
 * Loads the department's tasks and then the number of resigned staff, one request after the other.
 * Loads may overlap: each takes a token from LatestLoads and checks it after waiting, so that a
 * superseded load changes nothing.
 */
import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { dateUtils } from "@/core/date/dateUtils";
import { toastFailure } from "@/core/look/toastFailure";
import { homeApi } from "../api";
import { formatTaskData, type TaskGroup } from "./taskCards";

/** Today's tasks of a manager's department, and how many staff have left customers behind. */
export class ManagerStore {
  refreshing = false;
  /** Absent until the first answer. */
  taskGroups: TaskGroup[] | undefined = undefined;
  staffNum = 0;
  private hasFailed = false;
  private readonly loads = new LatestLoads();

  constructor() {
    // The groups are replaced as a whole, so watching the reference is enough.
    makeAutoObservable<this, "loads">(
      this,
      { taskGroups: observableRef, loads: false },
      { autoBind: true },
    );
  }

  get areTasksUnknown(): boolean {
    return this.hasFailed && this.taskGroups === undefined;
  }

  async load(): Promise<void> {
    const load = this.loads.begin();
    this.refreshing = true;
    try {
      const { rows } = await homeApi.departmentTasks({ taskDate: dateUtils.currentDate() });
      if (load.late) return;
      // Code after an await is outside the action, hence the wrapper. The tasks appear before the
      // staff count is known and stay if that second request fails.
      runInAction(() => {
        this.taskGroups = formatTaskData(rows);
      });
      const { val } = await homeApi.resignedStaff();
      if (!load.late) this.end(val, false);
    } catch (error) {
      // The spinner belongs to the newer load by now, so a late failure neither stops it nor shows
      // a toast.
      if (load.late) return;
      this.end(this.staffNum, true);
      toastFailure(error);
    }
  }

  dispose(): void {
    this.loads.dispose();
  }

  private end(staffNum: number, hasFailed: boolean): void {
    this.staffNum = staffNum;
    this.hasFailed = hasFailed;
    this.refreshing = false;
  }
}
