/*
 * Lists the orders that make up a new customer count, for a seller or an operator, with the counts
 * for the tabs above the list. tableType is the switch: it picks the endpoint, the tabs, the
 * columns and the way the person is named in a query. The list pages come through the base class,
 * which this store supplies with a form and a request, while the counts live in a LoadedValue of
 * their own. A reload starts both, and the computed getters turn the results into tabs, filters,
 * headers and rows.
 */
import { computed, makeObservable, observable, override } from "mobx";
import { withCachedResults } from "@/component/filter/filterFields";
import { dateItem, staffItem } from "@/component/filter/itemKinds";
import type { FilterRecord, SlideFilterItem } from "@/component/filter/types";
import type { TableColumn } from "@/component/table/types";
import { LoadedValue } from "@/core/async/LoadedValue";
import { dateUtils } from "@/core/date/dateUtils";
import { ListBaseStore, type PageRequest } from "@/core/list/ListBaseStore";
import { colors } from "@/core/look/colors";
import { asDate, asNumber, asNumberOrZero, asPage, asRecord } from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";
import {
  pageOpsNewCustomerStat,
  pageStaffSalesDailyDet,
  staffSalesDailyStat,
} from "@/session/api/gateway";
import { withData } from "@/session/api/request";
import { isManager } from "@/session/roles";
import { newCusTabEnum, orderTypeEnum } from "../../taskEnums";
import { ETableType, operateTypes } from "./newCustomerEnums";

const readOrders = asPage({ proDate: asDate, orderType: asNumber, operateType: asNumber });
const readCounts = asRecord({
  totalNum: asNumberOrZero,
  wholesaleNewCustomerNum: asNumberOrZero,
  retailNewCustomerNum: asNumberOrZero,
});

type Order = ReturnType<typeof readOrders>["rows"][number];

interface Tab {
  key: newCusTabEnum;
  title: string;
  value: number;
  searchValue?: { salesType: number };
}

const DATE_ITEM = dateItem("按创建时间", "proDate", { dateTitles: ["今天", "本月", "上月"] });

/** The orders behind the 新客数 of one seller or operator. */
export class NewCustomerStatStore extends ListBaseStore<Order> {
  /**
   * Setting this starts no request by itself; the requests read it when they are made, so it has
   * to be right before a reload.
   */
  tableType = ETableType.SALE;
  /** The filter panel's choices, by their keys. */
  cacheFilterData: FilterRecord = {};
  private readonly counts = new LoadedValue<ReturnType<typeof readCounts>>();

  constructor() {
    super();
    this.tabState = newCusTabEnum.all;
    // dataSource is marked override because the base class has it annotated already. staffTitle
    // needs no entry: it is a plain getter, and the computed getters that call it still track
    // tableType through isSale.
    makeObservable(this, {
      tableType: observable,
      cacheFilterData: observable,
      panelData: computed,
      isSale: computed,
      tabItems: computed,
      filterItems: computed,
      headerData: computed,
      dataSource: override,
    });
  }

  /**
   * Until the first answer is there, an empty record is read instead, which makes the three counts
   * 0.
   */
  get panelData() {
    return this.counts.value ?? readCounts({});
  }

  get isSale(): boolean {
    return this.tableType === ETableType.SALE;
  }

  private get staffTitle(): string {
    return this.isSale ? "业务员" : "售后";
  }

  get tabItems(): Tab[] {
    const { totalNum, wholesaleNewCustomerNum, retailNewCustomerNum } = this.panelData;
    const all = { key: newCusTabEnum.all, title: "全部", value: totalNum };
    // Operators have no split into wholesale and retail, so their list keeps the single tab.
    if (!this.isSale) return [all];
    const { wholesale, retail } = newCusTabEnum;
    return [
      all,
      {
        key: wholesale,
        title: "批发",
        value: wholesaleNewCustomerNum,
        searchValue: { salesType: 2 },
      },
      { key: retail, title: "零售", value: retailNewCustomerNum, searchValue: { salesType: 3 } },
    ];
  }

  get filterItems(): SlideFilterItem[] {
    const staff = staffItem(this.staffTitle, "staffId");
    // Choosing a person is left to managers; other users can narrow the list by date alone.
    const items = isManager() ? [DATE_ITEM, staff] : [DATE_ITEM];
    const { filterData, cacheFilterData, ranges } = this;
    return withCachedResults(items, { filterData, catchFilterData: cacheFilterData, ranges });
  }

  get headerData(): TableColumn[] {
    return [
      { label: "客户", key: "name" },
      ...(isManager() ? [{ label: this.staffTitle, key: "staffName" }] : []),
      ...(this.isSale ? [{ label: "类型", key: "orderTypeTxt" }] : []),
      { label: "发生日期", key: "proDateTxt" },
      { label: "新客数", key: "firstPayedNum" },
    ];
  }

  override get dataSource() {
    // Builds new row objects and leaves the loaded ones unchanged. An order type that is missing
    // stays undefined, and an operateType without an entry in operateTypes gets the base font
    // colour.
    return Array.from(this.datas.values(), (row) => ({
      ...row,
      proDateTxt: row.proDate ? dateUtils.formatDataWith(row.proDate) : "",
      orderTypeTxt: row.orderType === undefined ? undefined : orderTypeEnum[row.orderType],
      bgColor: "white",
      fontColor: operateTypes.find(({ key }) => key === row.operateType)?.color ?? colors.fontBase,
      enablePressKeys: ["name"],
    }));
  }

  override formData(): FilterRecord {
    // The open tab's searchValue is spread last and so wins over a salesType in the filter: the
    // retail tab sends 3, the tab for all adds nothing.
    const tab = this.tabItems.find(({ key }) => key === this.tabState);
    return { ...this.filterData, ...tab?.searchValue };
  }

  override executeRequest(request: PageRequest) {
    const fetchPage = this.isSale ? pageStaffSalesDailyDet : pageOpsNewCustomerStat;
    return fetchPage(request).then(withData(readOrders));
  }

  override reload(): Promise<unknown> {
    // Runs beside the list's request without being awaited, so the returned promise tells when the
    // list is done, not the counts.
    void this.getPanelData();
    return super.reload();
  }

  async getPanelData(): Promise<void> {
    const { proDateBegin, proDateEnd, staffId, opsStaffId } = this.filterData;
    // For an operator, staffId stands in when opsStaffId is missing or empty.
    const whose = this.isSale ? { staffId } : { opsStaffId: opsStaffId || staffId };
    // The tab's salesType is left out on purpose of the query: the answer carries the counts of
    // all three tabs, whichever is open.
    const query = { proDateBegin, proDateEnd, ...whose };
    const answer = staffSalesDailyStat(query).then(withData(readCounts));
    await this.counts.load(answer.then(dataOf), query);
  }
}
