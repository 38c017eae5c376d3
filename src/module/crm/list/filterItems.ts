/*
 * Holds the filter items that lists put in their panels, and the tables that tie an item's key to
 * request fields. FilteredListStore takes RANGES as its `ranges` and reads both tables when a
 * filter is confirmed, to decide which of the fields the list was opened with are still sent. With
 * `depId` given, for example, choosing a `belongStaffId` drops `depId`; without that choice it
 * stays.
 */
import {
  dateItem,
  dictItem,
  multiItem,
  ofKind,
  staffItem,
  textItem,
  yesNoItem,
} from "@/component/filter/itemKinds";
import { DataFilterType } from "@/component/filter/types";
import type { FilterOption } from "@/component/select/option";
import type { RangeFields } from "@/core/list/rangeFields";
import { DICT_SOURCE, NEW_DICT_SOURCE } from "@/session/dictionaries";
import { levelMap } from "@/session/enums/formalCustomer";

// The filter items that several lists share.

const productItem = ofKind(DataFilterType.SysDevType, { showGrid: true, dataSourceKey: "devType" });

/** In the map's own order, which for whole numbers is ascending. */
export const formatMap2Opts = (labels: Record<string | number, string>): FilterOption[] =>
  Object.entries(labels).map(([codeValue, codeName]) => ({ codeName, codeValue }));

/**
 * The second argument is the key that other code looks up, so renaming one means changing its
 * partners too. `lastServeDate` must match its entry in RANGES, `cityId` and `industryId` the
 * recent choices in FilteredListStore, and the three product keys LINE_FIELDS. `deviceNumberRange`
 * has no entry in RANGES: customerFields splits it into `deviceNumMin` and `deviceNumMax`.
 */
export const ITEM = {
  lastServeDate: dateItem("按上次跟进", "lastServeDate"),
  includeNotServe: yesNoItem("查询未跟进", "includeNotServe"),
  assignStaff: staffItem("分配跟进", "assignStaffId", { staffType: "all" }),
  source: dictItem("客户来源", "sourceId", { dictKey: DICT_SOURCE.searchSource }),
  industry: dictItem("客户行业", "industryId", { dictKey: DICT_SOURCE.industry, showGrid: true }),
  bizType: ofKind(DataFilterType.BizType)("业务类型", "bizTypeId", {
    dictKey: NEW_DICT_SOURCE.bizType,
  }),
  city: dictItem("城市", "cityId", { dictKey: DICT_SOURCE.allCity, showGrid: true }),
  market: ofKind(DataFilterType.SelectMarket)("市场", "marketId", { placeholder: "请先选择城市" }),
  address: textItem("客户地址", "address", { placeholder: "请输入客户地址" }),
  bought: productItem("已购产品", "devType"),
  notBought: productItem("未购产品", "excludeDevType"),
  recommended: productItem("推荐产品", "recommendDevType"),
  devices: ofKind(DataFilterType.RangeInput)("设备数", "deviceNumberRange"),
  isActive: yesNoItem("是否活跃", "isActive"),
  levels: multiItem("等级", "revenueLevels", { datas: formatMap2Opts(levelMap) }),
};

/** The server names the ends of each range in a way of its own. */
export const RANGES = {
  createDate: ["createdDateBegin", "createdDateEnd"],
  followDate: ["followDateBegin", "followDateEnd"],
  formalDate: ["formalDateStart", "formalDateEnd"],
  lastServeDate: ["lastServeDateBegin", "lastServeDateEnd"],
  joinDate: ["joinDateStart", "joinDateEnd"],
  recommendDate: ["recommendDateBegin", "recommendDateEnd"],
  serveDate: ["serveDateStart", "serveDateEnd"],
} as const satisfies RangeFields;

/** Fields that a list can be opened with, and the item whose choice takes their place. */
export const REPLACED_BY: Partial<Record<string, string>> = {
  belongDepId: "belongStaffId",
  depId: "belongStaffId",
  staffId: "belongStaffId",
  recommendSysTypeBit: "recommendDevType",
};
