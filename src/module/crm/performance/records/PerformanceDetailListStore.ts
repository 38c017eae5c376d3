/*
 * Supplies the list of one person's performance records, the fields of its filter and the header
 * with the total. The base class does the paging and calls in here for the query and for the
 * request itself. Apart from that, the performance types are loaded once for the filter, which
 * offers an empty choice until they arrive. The header's total comes from the sums the list keeps,
 * not from adding up the loaded records.
 */
import { computed, makeObservable } from "mobx";
import { withCachedResults } from "@/component/filter/filterFields";
import { dateItem } from "@/component/filter/itemKinds";
import { type FilterRecord, FilterType, type SlideFilterItem } from "@/component/filter/types";
import type { FilterOption } from "@/component/select/option";
import { LoadedValue } from "@/core/async/LoadedValue";
import { ListBaseStore, type PageRequest } from "@/core/list/ListBaseStore";
import { logFailure } from "@/core/log/failure";
import { asId, asNumber, asPage, asTextOrEmpty, type Id, required } from "@/core/reading/answer";
import { stringUtils } from "@/core/text/stringUtils";
import { findPerformanceClassList, staffPerformanceDetailStat } from "@/session/api/gateway";
import { withData } from "@/session/api/request";
import { ownStaffId } from "@/session/ownStaffId";
import { staffTableHeader } from "../../statistics/coreIndex/performanceColumns";
import { type PerformanceRecord, readRecords } from "../StaffRecordsStore";

/**
 * The id is required because it becomes the value of a filter option, which would be useless
 * without it.
 */
const readClasses = asPage({ id: required(asId), name: asTextOrEmpty });

/** One staff member's performance records, page by page. */
export class PerformanceDetailListStore extends ListBaseStore<PerformanceRecord> {
  /**
   * Each key is also the key of a date field in `filterSearchItems`, and its pair names the begin
   * and the end in the query. A renamed key has to change in both places.
   */
  override readonly ranges = {
    proDate: ["proDateBegin", "proDateEnd"],
    payDate: ["payDateBegin", "payDateEnd"],
    competeDate: ["competeDateBegin", "competeDateEnd"],
  } as const;
  private readonly classes = new LoadedValue<FilterOption[]>();

  /**
   * The default applies to an undefined argument too, so a caller may pass on an id it couldn't
   * read.
   */
  constructor(readonly staffId: Id | undefined = ownStaffId()) {
    super();
    makeObservable<this, "totalAmount">(this, {
      filterSearchItems: computed,
      filterItems: computed,
      totalAmount: computed,
      tableHeader: computed,
    });
  }

  get filterSearchItems(): SlideFilterItem[] {
    return [
      dateItem("发生时间", "proDate"),
      dateItem("回款时间", "payDate"),
      dateItem("竞赛时间", "competeDate"),
      {
        title: "类型",
        key: "performanceClassId",
        filterType: FilterType.PageType,
        datas: this.classes.value ?? [],
      },
    ];
  }

  get filterItems(): SlideFilterItem[] {
    return withCachedResults(this.filterSearchItems, this);
  }

  /** Separate, so that a next page with the same total keeps the columns and their scroll. */
  private get totalAmount(): number {
    // A missing or unreadable sum counts as 0.
    return stringUtils.roundFun(asNumber(this.sumInfo.totalSum) ?? 0);
  }

  get tableHeader() {
    // Only the total's column is copied with its value; the shared header objects stay unchanged.
    return staffTableHeader.map((column) =>
      column.key === "totalSum" ? { ...column, value: this.totalAmount } : column,
    );
  }

  /** The list is usable without the types, so a failure is only logged. */
  async getPerformanceTypeData(): Promise<void> {
    const request = findPerformanceClassList()
      .then(withData(readClasses))
      .then(({ data }) => data.rows.map(({ id, name }) => ({ codeValue: id, codeName: name })));
    await this.classes.load(request, undefined, (error) =>
      logFailure("Performance classes", error),
    );
  }

  override formData(): FilterRecord {
    // The staff id comes last, so that no filter value can replace it.
    return { ...this.filterData, staffId: this.staffId };
  }

  override executeRequest(request: PageRequest) {
    return staffPerformanceDetailStat(request).then(withData(readRecords));
  }

  dispose(): void {
    // The list's loads and the types are separate, so both have to be ended.
    this.loads.dispose();
    this.classes.dispose();
  }
}
