/*
 * Holds the state behind the approval list: the current tab, the chosen filters and the loaded
 * rows. The tab decides which endpoint is asked and which filters are offered, and the kind of
 * request narrows the filters further. A load takes its filters from formData and goes through
 * executeRequest, which reads the tab at that moment, so a tab or filter has to be set before the
 * load is started.
 */
import { action, computed, makeObservable, runInAction } from "mobx";
import { withCachedResults } from "@/component/filter/filterFields";
import { dateItem, staffItem } from "@/component/filter/itemKinds";
import { DataFilterType, type SlideFilterItem } from "@/component/filter/types";
import { ListBaseStore, type PageRequest } from "@/core/list/ListBaseStore";
import { asNumber, asPage, type Id, isRecord } from "@/core/reading/answer";
import {
  myApprovingTransferApply,
  myRelatedTransferApply,
  mySubmitTransferApply,
} from "@/session/api/gateway";
import { withData } from "@/session/api/request";
import { EApprovalStatus, EApprovalTabState, EAuditBizType } from "../enums";
import { type FlowInstance, LISTED_FLOW } from "./flow";

/**
 * The filters as they are sent: the one date range of the panel has become two fields here.
 */
export interface IApprovalFilterData {
  dateBegin?: string;
  dateEnd?: string;
  ownerId?: Id;
  recipientId?: Id;
  status?: EApprovalStatus;
}

const { I_INITIAL, WAIT_ME_HANDLE, I_RECEIVE } = EApprovalTabState;

/** `lacks` is the filter that the tab leaves out because it would be pointless there. */
const TABS = {
  [I_INITIAL]: { title: "我发起的", fetchPage: mySubmitTransferApply, lacks: "ownerId" },
  [WAIT_ME_HANDLE]: { title: "待我处理", fetchPage: myApprovingTransferApply, lacks: "status" },
  [I_RECEIVE]: { title: "与我相关", fetchPage: myRelatedTransferApply, lacks: undefined },
};
/**
 * Besides the order on screen, these are the tabs that startFrom accepts from a route.
 */
const TAB_ORDER = [I_INITIAL, WAIT_ME_HANDLE, I_RECEIVE];

/**
 * The keys are also the names under which filterData and catchFilterData hold the choices, so the
 * keys in `lacking` can be used on all three.
 */
const FILTERS: SlideFilterItem[] = [
  dateItem("申请时间", "createDate"),
  staffItem("发起人", "ownerId"),
  staffItem("接手人", "recipientId"),
  {
    title: "状态",
    key: "status",
    filterType: DataFilterType.FlagStatus,
    defaultData: [
      { codeName: "审核中", codeValue: EApprovalStatus.APPROVAL_ING },
      { codeName: "审核通过", codeValue: EApprovalStatus.APPROVAL_PASS },
      { codeName: "审核拒绝", codeValue: EApprovalStatus.APPROVAL_REJECT },
    ],
  },
];

const readPage = withData(asPage(LISTED_FLOW));

/** The requests in which the user takes part. */
export class ApprovalListStore extends ListBaseStore<FlowInstance> {
  /**
   * Splits the one date filter, which has a start and an end, into the two fields of the request.
   */
  override readonly ranges = { createDate: ["dateBegin", "dateEnd"] } as const;

  constructor(readonly bizType: EAuditBizType = EAuditBizType.TRANSFER) {
    super();
    makeObservable(this, {
      tabItems: computed,
      filterItems: computed,
      startFrom: action,
      selectTab: action,
    });
    this.selectTab(I_INITIAL);
  }

  get isFloorMapType(): boolean {
    return this.bizType === EAuditBizType.FLOOR_MAP;
  }

  get tabItems() {
    return TAB_ORDER.map((key) => ({
      key,
      title: TABS[key].title,
      value: this.formatTabCount(key),
    }));
  }

  /**
   * An item gets its remembered choice as cacheResult, so the panel can show what is already
   * chosen.
   */
  get filterItems(): SlideFilterItem[] {
    const offered = FILTERS.filter(({ key }) => !this.lacking.includes(key));
    return withCachedResults(offered, this);
  }

  /**
   * The cast holds because this class sets tabState only to values of EApprovalTabState.
   */
  private get tab() {
    return TABS[this.tabState as EApprovalTabState];
  }

  /**
   * One place for the tab and one for floor maps; undefined matches no filter. Floor maps on the
   * first tab give "ownerId" and "recipientId", which leaves the date and the status.
   */
  private get lacking(): (string | undefined)[] {
    return [this.tab.lacks, this.isFloorMapType ? "recipientId" : undefined];
  }

  /** The tab and the filters that the route asks for. */
  startFrom({ tabState, filterData }: { tabState?: unknown; filterData?: unknown }): void {
    // A value that matches no tab leaves the current one.
    this.tabState = TAB_ORDER.find((key) => key === asNumber(tabState)) ?? this.tabState;
    if (!isRecord(filterData)) return;
    this.setFilterData({ ...this.filterData, ...filterData });
    // The panel shows a name and not just an id: staffId 5 with staffName "小林" becomes { key: 5,
    // name: "小林" }.
    if (filterData.ownerId) {
      this.catchFilterData.ownerId = { key: filterData.staffId, name: filterData.staffName };
    }
  }

  /** Clears filters that the tab doesn't offer: the user couldn't see why requests are missing. */
  selectTab(tab: EApprovalTabState): void {
    this.tabState = tab;
    // Both have to go: filterData is what is sent, catchFilterData what the panel shows as chosen.
    for (const key of this.lacking.filter((one) => one !== undefined)) {
      delete this.filterData[key];
      delete this.catchFilterData[key];
    }
  }

  /**
   * The recipient is sent twice, as a field and as the contextEq pair: 7 also gives { v1:
   * "recipientId", v2: 7 }. Without a recipient nothing is spread, so contextEq is absent.
   */
  override formData() {
    // Only empty values are dropped: 0 is a valid status.
    const given = Object.entries(this.filterData).filter(([, value]) => (value ?? "") !== "");
    const filters: IApprovalFilterData = Object.fromEntries(given);
    const { recipientId } = filters;
    return {
      ...filters,
      bizType: this.bizType,
      ...(recipientId && { contextEq: { v1: "recipientId", v2: recipientId } }),
    };
  }

  override executeRequest(request: PageRequest) {
    return this.tab.fetchPage(request).then(readPage);
  }

  /** Leaves `total` as it is, like `replaceOne`. */
  override delete(id: Id): void {
    // Rows are stored under text keys, so an id finds its row whether it comes as a number or as
    // text.
    runInAction(() => this.datas.delete(String(id)));
  }

  /** Adds the row if it isn't in the list. */
  override replaceOne(row: FlowInstance): void {
    // A known id keeps its place, a new one goes to the end. The copy makes it a new object even
    // if the caller passes a row taken from this list.
    runInAction(() => this.datas.set(String(row.id), { ...row }));
  }
}
