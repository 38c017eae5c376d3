/*
 * Supplies the opportunity side of a distribution list: its sorts, filters, query, request and the
 * form in which chosen rows are sent. The constructor presets the follower, and query() then
 * merges the filters with the sort and the current tab. Paging and selection come from the base
 * class.
 */
import { runInAction } from "mobx";
import { dateItem, dictItem, staffItem, textItem, yesNoItem } from "@/component/filter/itemKinds";
import { orderByItems } from "@/component/filter/orderByItems";
import { DataFilterType, type SlideFilterItem } from "@/component/filter/types";
import { BusinessFlagEnum, sortEnum } from "@/core/enums/crm";
import type { PageRequest } from "@/core/list/ListBaseStore";
import { asPage } from "@/core/reading/answer";
import { fetchPotentialList } from "@/session/api/gateway";
import { withData } from "@/session/api/request";
import { CommonStore } from "@/session/commonStore";
import { DICT_SOURCE } from "@/session/dictionaries";
import { ownStaffId } from "@/session/ownStaffId";
import { ITEM } from "../list/filterItems";
import { OPPORTUNITY_FIELDS, type OpportunityRow } from "../list/rows";
import type { IFilterData } from "../taskEnums";
import { DistributeListStore } from "./DistributeListStore";

/**
 * Only picks from orderByItems; the order on screen is the one there, not the one here.
 */
const SORT_KEYS = [
  sortEnum.default,
  sortEnum.createDate,
  sortEnum.lastFollow,
  sortEnum.earlyFollow,
];

/** Opportunities, at first those that the user follows. */
export class BusinessFollowDistributeStore extends DistributeListStore<OpportunityRow> {
  constructor() {
    super(orderByItems.filter(({ key }) => SORT_KEYS.includes(key)));
    // Read once, so the preset belongs to the user who was signed in when the store was created.
    const staffId = ownStaffId();
    runInAction(() => {
      this.filterData = { flag: BusinessFlagEnum.normal, followUserId: staffId };
      // Pairs the same id with a name. If the two fell apart, the filter would name someone other
      // than the person the query asks for.
      this.catchFilterData = { followUserId: { key: staffId, name: CommonStore.user?.staffName } };
    });
  }

  protected offeredFilters(): SlideFilterItem[] {
    // Shown in this order. The filter for the assigned person appears only on the tab of allocated
    // rows.
    return [
      dateItem("按创建时间", "createDate"),
      staffItem("创建人", "createdBy"),
      dateItem("按上次跟进", "followDate"),
      yesNoItem("查询未跟进", "includeNotFollow"),
      ...(this.isAllocatedTab ? [ITEM.assignStaff] : []),
      staffItem("跟进人", "followUserId"),
      ITEM.source,
      dictItem("竞品", "customerStatusId", { dictKey: DICT_SOURCE.status }),
      { title: "客户标签", key: "followTagValue", filterType: DataFilterType.CustomLabel },
      ITEM.industry,
      { title: "客户意向", key: "intention", filterType: DataFilterType.Intention },
      ITEM.bizType,
      ITEM.city,
      textItem("市场", "market"),
      yesNoItem("是否添加电话", "mobileExist"),
      yesNoItem("是否填写微信", "wxNumberExist"),
    ];
  }

  protected query(): IFilterData {
    // Later entries win: the flag stays normal whatever the filters hold, and the tab's values
    // override a filter of the same name. includeNotFollow is sent even if untouched: undefined
    // becomes false.
    return {
      ...this.filterData,
      flag: BusinessFlagEnum.normal,
      orderBy: this.orderBy,
      orderByDesc: this.orderByDesc,
      assignInfo: true,
      includeNotFollow: Boolean(this.filterData.includeNotFollow),
      ...this.tabSearchValue,
    };
  }

  override executeRequest(request: PageRequest) {
    // The answer is read through OPPORTUNITY_FIELDS, so a column that a row needs must be listed
    // there.
    return fetchPotentialList(request).then(withData(asPage(OPPORTUNITY_FIELDS)));
  }

  /** An id names an opportunity only together with its dimension. */
  protected override selectionFields(): IFilterData {
    // Sends whole references instead of bare ids: id 5 in two dimensions is two rows. Chosen rows
    // also carry their scSourceId, while for those left out the pair is enough.
    return {
      checkedRecord: this.checkedRows.map(({ dimension, id, scSourceId }) => ({
        dimension,
        id,
        scSourceId,
      })),
      uncheckedRecord: this.uncheckedRows.map(({ dimension, id }) => ({ dimension, id })),
    };
  }
}
