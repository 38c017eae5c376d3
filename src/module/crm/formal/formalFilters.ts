/*
 * Lists the filters offered for formal customers and for received ones. The owner filter depends
 * on the user's role, the rest are fixed. Many items are shared with other lists through ITEM.
 */
import { dateItem, multiItem, staffItem, textItem } from "@/component/filter/itemKinds";
import { DataFilterType, type SlideFilterItem } from "@/component/filter/types";
import { CommonStore } from "@/session/commonStore";
import { owingGoodsMap, receiptActiveLevelMap } from "@/session/enums/formalCustomer";
import { ownStaffId } from "@/session/ownStaffId";
import { roleType } from "@/session/roles";
import { formatMap2Opts, ITEM } from "../list/filterItems";

const { staff, operator, administrative, brand, operatorManger, depManager } = roleType;
const OWN_CUSTOMERS_ONLY: number[] = [staff, operator, administrative, brand];
const DEPARTMENT_ONLY: number[] = [operatorManger, depManager];

/** Whom the user may choose as the owner. */
function ownerChoices(): Partial<SlideFilterItem> {
  const { level, staffName = "" } = CommonStore.user ?? {};
  // A missing level, or 0, counts as staff, so a user whose role is unknown gets the narrowest
  // choice: only themselves.
  if (OWN_CUSTOMERS_ONLY.includes(level || staff)) {
    return { popData: [{ codeValue: ownStaffId() ?? "", codeName: staffName }] };
  }
  // Roles in neither list get no restriction from here.
  return DEPARTMENT_ONLY.includes(level || staff) ? { staffType: "dep" } : {};
}

/**
 * A function, not a constant, because the owner choices are read from the current user at each
 * call. A list built on import would keep whoever was known then.
 */
export const formalFilters = ({ withOwner }: { withOwner: boolean }): SlideFilterItem[] => [
  dateItem("成交时间", "formalDate"),
  ITEM.lastServeDate,
  ITEM.includeNotServe,
  ...(withOwner ? [staffItem("归属人", "belongStaffId", ownerChoices())] : []),
  textItem("手机号", "mobile"),
  textItem("客户编号", "sn"),
  ITEM.source,
  ITEM.industry,
  ITEM.bizType,
  ITEM.city,
  ITEM.market,
  ITEM.address,
  ITEM.bought,
  ITEM.notBought,
  ITEM.recommended,
  dateItem("推荐时间", "recommendDate", { showExt: false }),
  ITEM.devices,
  ITEM.isActive,
  ITEM.levels,
  multiItem("小票活跃等级", "receiptActiveLevels", {
    datas: formatMap2Opts(receiptActiveLevelMap),
  }),
  {
    title: "欠货模式",
    key: "owingGoods",
    filterType: DataFilterType.RadioType,
    datas: formatMap2Opts(owingGoodsMap),
  },
];

export const RECEIVED_FILTERS = [
  dateItem("交接时间", "joinDate"),
  staffItem("操作人", "operatorId"),
];
