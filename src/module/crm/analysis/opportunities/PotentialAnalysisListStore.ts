/*
 * Holds the opportunity analysis for one kind of staff. `type` decides everything that differs
 * between operators and salespeople: the request, the preparation of rows, the header and the
 * filter fields. The period and the filter are merged in `formData`. Rows from the answer are kept
 * by the base class and prepared anew for display in `dataSource`, from which the header is built
 * in turn.
 */
import { action, computed, makeObservable, observable, observableRef, override } from "mobx";
import { withCachedResults } from "@/component/filter/filterFields";
import { dateItem, staffItem } from "@/component/filter/itemKinds";
import { DataFilterType, type FilterRecord, type SlideFilterItem } from "@/component/filter/types";
import type { PageRequest } from "@/core/list/ListBaseStore";
import { WholeListStore } from "@/core/list/WholeListStore";
import { asId, asPage, asText, type Checked } from "@/core/reading/answer";
import { operationalStaffPotentialStat, sellerPotentialStat } from "@/session/api/gateway";
import { withData } from "@/session/api/request";
import { isManager } from "@/session/roles";
import { BY_STATE } from "../../statistics/dailyStatApi";
import { EPageType } from "../../statistics/enums";
import { defaultDateOption, type IDateTabItem } from "../../statistics/period/dateOptions";
import {
  getTableHeader,
  prepareAnalysisRow,
} from "../../statistics/staffAnalysis/potentialColumns";
import { onPressAnalysisTableItem } from "../../statistics/staffAnalysis/potentialPress";

const readPage = asPage(
  { ...BY_STATE, staffId: asId, staffName: asText, depId: asId, depName: asText, deptName: asText },
  BY_STATE,
);
/**
 * Derived from the reader, so a field added there is known to the rows at once.
 */
type StaffRow = Checked<typeof readPage>["rows"][number];

/**
 * The key `createDate` must stay the same as the one in `ranges`, which names the two request
 * fields for its start and end.
 */
const CREATED = dateItem("按创建时间", "createDate");

/**
 * Offered to managers only.
 */
const WHOSE: SlideFilterItem[] = [
  { title: "部门", key: "depId", filterType: DataFilterType.DepType, showSearch: true },
  staffItem("人员", "staffId"),
];

/**
 * Offered for salespeople only: with `SALES`, `isFromOperation` is false and `filterItems` ends
 * with this field.
 */
const FOLLOW_ORDER: SlideFilterItem = {
  title: "跟进轮次",
  key: "followOrder",
  filterType: DataFilterType.FlagStatus,
  defaultData: [
    { codeName: "首跟", codeValue: 1 },
    { codeName: "二跟", codeValue: 2 },
    { codeName: "三跟及以上", codeValue: 3 },
  ],
};

/** What became of the opportunities of every operator, or of every salesperson. */
export class PotentialAnalysisListStore extends WholeListStore<StaffRow> {
  /**
   * `openOpportunities` and the screen's `readFilter` use the same two names, so a change here
   * must be made there too.
   */
  override readonly ranges = { createDate: ["createdDateBegin", "createdDateEnd"] } as const;
  dateTabItem: IDateTabItem = defaultDateOption();

  constructor(public type = EPageType.OPERATION) {
    super();
    this.mapKey = "staffId";
    // `dataSource` is marked `override` because it redefines a member that the base class has
    // already annotated. The period is observed by reference: replace it, since a change inside it
    // would go unnoticed.
    makeObservable(this, {
      type: observable,
      dateTabItem: observableRef,
      isFromOperation: computed,
      dataSource: override,
      tableHeader: computed,
      filterItems: computed,
      setDateTabItem: action,
    });
  }

  get isFromOperation(): boolean {
    return this.type === EPageType.OPERATION;
  }

  override get dataSource() {
    return Array.from(this.datas.values(), (row) => prepareAnalysisRow(row, this.isFromOperation));
  }

  /**
   * Takes the prepared rows, not the raw ones in `datas`.
   */
  get tableHeader() {
    return getTableHeader(this.dataSource, this.sumInfo, this.type);
  }

  get filterItems(): SlideFilterItem[] {
    const items = [
      CREATED,
      ...(isManager() ? WHOSE : []),
      ...(this.isFromOperation ? [] : [FOLLOW_ORDER]),
    ];
    return withCachedResults(items, this);
  }

  setDateTabItem(item: IDateTabItem): void {
    this.dateTabItem = item;
  }

  /**
   * The period is spread last, so it wins over a `dateBegin` or `dateEnd` in the filter. The
   * creation dates have other names and are sent beside it.
   */
  override formData(): FilterRecord {
    return {
      ...this.filterData,
      dateBegin: this.dateTabItem.startDate,
      dateEnd: this.dateTabItem.endDate,
    };
  }

  /**
   * The choice is made at each request, and both answers go through the same reader.
   */
  override executeRequest(request: PageRequest) {
    const call = this.isFromOperation ? operationalStaffPotentialStat : sellerPotentialStat;
    return call(request).then(withData(readPage));
  }

  /**
   * Passes on the creation dates from the filter, not the period of the table; without such a
   * filter both are undefined.
   */
  openOpportunities(row: StaffRow, key: string): void {
    const { createdDateBegin: startDate, createdDateEnd: endDate, followOrder } = this.filterData;
    onPressAnalysisTableItem(row, key, { startDate, endDate, followOrder }, this.isFromOperation);
  }

  dispose(): void {
    this.loads.dispose();
  }
}
