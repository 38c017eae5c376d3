/*
 * Loads staff groups for the departments under a chosen one. The opening params stay fixed in
 * `given`, while the month and department are copied into private fields that the choose methods
 * replace before they load again. The columns follow from the answer's groups.
 */
import { makeAutoObservable } from "mobx";
import type { Period } from "@/component/calendar/period";
import type { OptionValue } from "@/component/select/option";
import type { Columns } from "@/component/table/types";
import { LoadedValue } from "@/core/async/LoadedValue";
import { getAnalysisHeaderData } from "../../statistics/columns";
import { fetchStaffGroups } from "../../statistics/staffAnalysis/staffGroups";
import type { DetailParams } from "./detailParams";

/** One grouping of the staff, for the departments below one department in one month. */
export class AnalysisDetailStore {
  readonly answer = new LoadedValue<Awaited<ReturnType<typeof fetchStaffGroups>>>({
    underToast: true,
  });
  private month: Period;
  private depId: OptionValue | undefined;

  constructor(readonly given: DetailParams) {
    this.month = given.month;
    this.depId = given.department.depId;
    // `autoBind` lets the screen pass `load` and the choose methods as plain callbacks.
    makeAutoObservable(this, { given: false, answer: false }, { autoBind: true });
  }

  /** The dashboard's columns, or new ones if the answer has a group that those lack. */
  get columns(): Columns {
    const { headerData } = this.given;
    const groups = this.answer.value?.groups ?? [];
    // Holds for an empty list too, so the dashboard's columns show before the first answer. With
    // columns for groups 1 and 2, an answer with groups 1 and 3 has the header rebuilt from the
    // answer. Ids are compared as strings because column keys are strings.
    const areKnown = groups.every(({ groupRuleId }) =>
      headerData.some(({ key }) => key === String(groupRuleId)),
    );
    return headerData.length > 0 && areKnown ? headerData : getAnalysisHeaderData(groups);
  }

  async load(): Promise<void> {
    const { perfType, statType } = this.given;
    const query = { ...this.month, parentDepId: this.depId, perfType, statType };
    await this.answer.load(fetchStaffGroups(query), query);
  }

  chooseMonth(startDate: string, endDate: string): Promise<void> {
    this.month = { startDate, endDate };
    return this.load();
  }

  chooseDepartment({ depId }: { depId: OptionValue | undefined }): Promise<void> {
    this.depId = depId;
    return this.load();
  }

  dispose(): void {
    this.answer.dispose();
  }
}
