import { dateItem, staffItem, textItem } from "@/component/filter/itemKinds";
import type { SlideFilterItem } from "@/component/filter/types";
import type { PageRequest } from "@/core/list/ListBaseStore";
import { asRecord, asText, type Id } from "@/core/reading/answer";
import { serveCustomer } from "@/session/api/gateway";
import { accepted } from "@/session/api/request";
import { waitServicePanelEnum } from "@/session/enums/formalCustomer";
import { isManager } from "@/session/roles";
import { PRODUCT_FIELDS, productFields } from "../list/customerQuery";
import { FilteredListStore } from "../list/FilteredListStore";
import { ITEM } from "../list/filterItems";
import { openOnlyPlayer } from "../list/openPlayer";
import type { IFilterData } from "../taskEnums";
import { customerIdOf, fetchWaiting, type WaitingRow } from "./api";

const { waitFollow, waitHandover, valid, served } = waitServicePanelEnum;

/** The kind of service that is the review of an inactive customer. */
export const REVIEW = 1;

const TABS = [
  { key: waitFollow, title: "待跟进" },
  { key: waitHandover, title: "待交接" },
  { key: valid, title: "失活复查", searchValue: { flag: 1, serveType: REVIEW } },
  { key: served, title: "已服务" },
];

const readParams = asRecord({ tabState: asText, filterData: asRecord({}) });

const forManagers = (title: string) =>
  isManager() ? [staffItem(title, "staffId", { placeholder: "请选择" })] : [];

/** The customers who wait for a salesperson, and the services that were done. */
export class WaitServiceListStore extends FilteredListStore<WaitingRow> {
  constructor(params?: unknown) {
    super();
    const { tabState, filterData } = readParams(params);
    this.showTab(TABS.find(({ key }) => key === tabState)?.key ?? waitFollow);
    this.setFilterData(filterData);
    this.given = this.filterData;
  }

  protected tabs() {
    return TABS;
  }

  protected offeredFilters(): SlideFilterItem[] {
    const ofService = [
      dateItem("跟进时间", "serveDate"),
      ...forManagers("跟进人"),
      textItem("跟进内容", "serveContent"),
      ITEM.bought,
      ITEM.notBought,
      ITEM.recommended,
    ];
    return [
      dateItem("成交时间", "formalDate"),
      ...(this.tabState === valid ? forManagers("归属人") : []),
      ...(this.tabState === served ? ofService : []),
      ITEM.source,
      ITEM.industry,
      ITEM.city,
      ITEM.market,
    ];
  }

  protected override tabChanged(): void {
    this.filterData = {};
    this.catchFilterData = {};
    this.given = {};
  }

  override formData(): IFilterData {
    const fields: IFilterData = { ...this.filterData, ...this.tabSearchValue };
    if (this.tabState === served) return { ...fields, ...productFields(fields, PRODUCT_FIELDS) };
    const dropped = this.tabState === valid ? ["serveDateStart", "serveDateEnd"] : ["staffId"];
    for (const name of dropped) delete fields[name];
    return fields;
  }

  override executeRequest(request: PageRequest) {
    return fetchWaiting(this.tabState as waitServicePanelEnum, request);
  }

  /** Removes a customer after a follow-up. The page that reports it knows no row. */
  dropFollowed(customerId: Id | undefined): void {
    for (const row of this.dataSource) {
      if (String(customerIdOf(row)) === String(customerId)) this.delete(row.id);
    }
  }

  /** Ids are per tab, so an answer that arrives on another tab changes no row. */
  async setComment(id: Id, serveContent: string, serveType: number): Promise<void> {
    const tab = this.tabState;
    accepted(await serveCustomer({ id, serveContent, serveType }));
    if (tab !== this.tabState) return;
    const row = this.datas.get(String(id));
    if (tab === valid) this.delete(id);
    else if (row) this.replaceOne({ ...row, serveContent });
  }

  openPlayer(id: Id): void {
    openOnlyPlayer(this, id);
  }
}
