import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { CommonStore } from "@/session/commonStore";
import type { FilterOption, OptionValue } from "../select/option";
import type { IFilterItem } from "./FilterView";

export interface DepAndStaff {
  depId?: IDepItem["id"];
  depName?: string;
  staffId?: OptionValue | undefined;
  staffName?: string;
}

/** What the department screen returns; for "清除", `id` and `depName` are "". */
export interface IDepItem {
  id: number | string;
  depName: string;
}

export type LoadStaff = (params: { depId: IDepItem["id"] | undefined }) => Promise<FilterOption[]>;

const loadStaffOfDepartment: LoadStaff = (params) => CommonStore.fetchStaffListByDepId(params);

/** A chosen department and employee. On a new department, the view clears and reloads the staff. */
export class DepAndStaffStore {
  depId: IDepItem["id"] | undefined;
  depName: string | undefined;
  staff: IFilterItem;
  private readonly loads = new LatestLoads();

  constructor(
    defaults: DepAndStaff,
    private readonly loadStaff: LoadStaff = loadStaffOfDepartment,
  ) {
    this.depId = defaults.depId;
    this.depName = defaults.depName;
    this.staff = {
      title: "员工",
      key: "staffId",
      datas: [],
      result: chosenStaff(defaults),
      showSearch: true,
      showClear: true,
    };
    makeAutoObservable<this, "loads" | "loadStaff">(
      this,
      { staff: observableRef, loads: false, loadStaff: false },
      { autoBind: true },
    );
  }

  get staffId(): OptionValue | undefined {
    return this.staff.result?.codeValue;
  }

  setDepartment({ id, depName }: IDepItem): void {
    this.depId = id;
    this.depName = depName;
  }

  chooseStaff({ codeValue, codeName }: FilterOption): void {
    this.staff = { ...this.staff, result: { codeValue, codeName } };
  }

  /** So that the old department's staff aren't offered while others load, or if that fails. */
  clearStaff(): void {
    this.staff = { ...this.staff, datas: [], result: { codeName: "" } };
  }

  /** Loads the staff of the current department; throws the call's error. */
  async getStaffByDepId(): Promise<void> {
    const load = this.loads.begin();
    try {
      const datas = await this.loadStaff({ depId: this.depId });
      if (load.late) return;
      runInAction(() => {
        this.staff = { ...this.staff, datas };
      });
    } catch (error) {
      if (!load.late) throw error;
    }
  }

  dispose(): void {
    this.loads.dispose();
  }
}

const chosenStaff = ({ staffId, staffName = "" }: DepAndStaff): IFilterItem["result"] =>
  staffId === undefined || staffId === ""
    ? { codeName: "" }
    : { codeValue: staffId, codeName: staffName };
