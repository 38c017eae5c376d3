/*
 * Defines the workbench's tracking events and sends them under the name of the user who is logged
 * in. Callers pick an entry of EventList, or look one up by key, and hand it to mdByEventType,
 * which adds the product code and the name from currentLogin and passes the result to doMd.
 * Without an entry or a login the call does nothing, and an error thrown on the way is logged, so
 * tracking doesn't interrupt the action it reports.
 */
import { doMd } from "@/core/http/upload";
import { logFailure } from "@/core/log/failure";
import { envConfig } from "@/core/settings/config";
import { currentLogin } from "./currentLogin";

/**
 * A type and a label are sent together and identify the event as a pair. Types repeat, and so does
 * a label: 首页-任务设置 belongs to two home entries that only their types tell apart.
 */
export interface TrackingEvent {
  /** Several events can share one: their labels tell them apart. */
  type: string;
  /**
   * Sent as it stands in eventLabel, so rewording it changes what the server receives. It is the
   * only difference between marketStatisticMore, cityStatisticMore and depStatisticMore, which all
   * send market_statistics_more.
   */
  label: string;
}

/**
 * The declared return type widens both texts to string, so `as const` on the list makes its keys
 * read-only without fixing the literal texts in the type.
 */
const event = (type: string, label: string): TrackingEvent => ({ type, label });

/**
 * What the workbench reports to the tracking server. The home page looks up its "homeTo…" entries
 * by the name of the route that it opens.
 */
export const EventList = {
  businessWaitFollow: event("business_wait_follow", "首页-商机-未跟进"),
  businessWaitDeal: event("business_wait_deal", "首页-商机-代成交"),
  formalWaitService: event("wait_service_formal", "首页-客户-待服务"),
  formalOverdue: event("overdue_formal", "首页-客户-已逾期"),
  homeToSearch: event("home_to_search", "首页-搜索"),
  quickSearch: event("quick_search", "全局搜索-提交搜索"),
  homeToScan: event("home_to_scan", "首页-扫码"),
  homeToStallListScreen: event("home_to_stall", "首页-档口地图"),
  homeToCompetition: event("home_to_competition", "首页-竞品替换"),
  homeToShopInspectionManageScreen: event("home_to_shop_inspection_manage", "首页-任务设置"),
  homeToBusinessFollowDistributeScreen: event(
    "home_to_business_follow_distribute",
    "首页-任务设置",
  ),
  homeToPromotion: event("home_to_promotion", "首页-推广"),
  homeToDigitalAssetsScreen: event("home_to_assets", "首页-资产盘点"),
  homeToServe: event("home_to_serve", "首页-售前助手"),
  businessListTab: event("business_list_tab", "商机列表-切换标签"),
  businessListTab1: event("business_list_tab1", "商机列表-切换标签1"),
  businessListTab2: event("business_list_tab2", "商机列表-切换标签2"),
  businessListTab3: event("business_list_tab3", "商机列表-切换标签3"),
  businessListTab4: event("business_list_tab4", "商机列表-切换标签4"),
  businessListTab5: event("business_list_tab5", "商机列表-切换标签5"),
  businessListTab6: event("business_list_tab6", "商机列表-切换标签6"),
  businessSort: event("business_sort", "商机列表-排序"),
  businessBatchShare: event("business_batch_share", "商机列表-批量共享"),
  businessBatchHandover: event("batch_handover_business", "商机列表-批量交接"),
  businessEdit: event("edit_business", "商机详情-编辑"),
  businessFollow: event("business_detail_follow", "商机详情-写跟进"),
  businessShare: event("business_detail_share", "商机详情-共享"),
  businessHandover: event("handover_business", "商机详情-交接"),
  bindFormal: event("bind_formal", "商机详情-绑定客户"),
  businessDelete: event("delete_business", "商机详情-删除"),
  businessRevert: event("revert_business", "商机详情-恢复"),
  businessToSearch: event("business_to_search", "商机列表-搜索"),
  businessFilter: event("business_filter", "商机列表-筛选"),
  businessToAdd: event("business_to_add", "商机列表-新增商机"),
  businessListToAddFollow: event("business_list_to_add", "商机列表-写跟进"),
  businessDistributeTask: event("business_distribute_task", "商机列表-分配任务"),
  distributeBusiness: event("distribute_business", "商机跟进分配-分配商机"),
  distributeFormal: event("distribute_formal", "商机跟进分配-分配客户"),
  messageReadAll: event("read_all_message", "消息列表-全部已读"),
  potentialCount: event("potentialCount", "数据统计-新增商机"),
  ownerCount: event("ownerCount", "数据统计-自拓商机"),
  shareCount: event("shareCount", "数据统计-共享商机"),
  followCount: event("followCount", "数据统计-跟进"),
  deepFollowCount: event("deepFollowCount", "数据统计-深度跟进"),
  demoCount: event("demoCount", "数据统计-演示"),
  otherFormalCount: event("otherFormalCount", "数据统计-其他成交"),
  formalCount: event("formalCount", "数据统计-成交"),
  cycleFormalCount: event("cycleFormalCount", "数据统计-周期成交"),
  wholesaleNewCustomerCount: event("wholesaleNewCustomerCount", "数据统计-批发新客户"),
  retailNewCustomerCount: event("retailNewCustomerCount", "数据统计-零售新客户"),
  marketStatisticMore: event("market_statistics_more", "市场统计-查看更多"),
  cityStatisticMore: event("market_statistics_more", "城市统计-查看更多"),
  staffStatisticMore: event("staff_statistics_more", "员工统计-查看更多"),
  depStatisticMore: event("market_statistics_more", "部门商机统计-查看更多"),
  toComplete1: event("to_complete_1", "我的任务-去完成1"),
  toComplete2: event("to_complete_2", "我的任务-去完成2"),
  toComplete3: event("to_complete_3", "我的任务-去完成3"),
  toComplete4: event("to_complete_4", "我的任务-去完成4"),
  toComplete5: event("to_complete_5", "我的任务-去完成5"),
  toComplete6: event("to_complete_6", "我的任务-去完成6"),
  toComplete7: event("to_complete_7", "我的任务-去完成7"),
  toComplete8: event("to_complete_8", "我的任务-去完成8"),
  toComplete9: event("to_complete_9", "我的任务-去完成9"),
  toComplete10: event("to_complete_10", "我的任务-去完成10"),
  toComplete11: event("to_complete_11", "我的任务-去完成11"),
  toComplete12: event("to_complete_12", "我的任务-去完成12"),
  toComplete13: event("to_complete_13", "我的任务-去完成13"),
  toComplete14: event("to_complete_14", "我的任务-去完成14"),
  formalBatchShare: event("batch_share_formal", "客户列表-批量分享"),
  formalBatchHandover: event("batch_handover_formal", "客户列表-批量交接"),
  formalToSearch: event("business_to_search", "客户列表-进入搜索"),
  formalSort: event("formal_sort", "客户列表-切换排序"),
  formalFilter: event("formal_filter", "客户列表-筛选"),
  formListScreen: event("form_list_screen", "进入表单页"),
  stallAdd: event("add_stall", "档口列表-新增档口"),
  stallEdit: event("edit_stall", "档口详情-编辑"),
  stallToSearch: event("stall_to_search", "档口列表-搜索"),
  stallScan: event("stall_scan", "档口列表-扫一扫"),
  viewDepPerformance: event("view_dep_performance_list", "查看部门业绩详情"),
  viewDepPerformance_customDate: event(
    "view_dep_performance_custom_date",
    "部门业绩详情-自定义时间",
  ),
  viewDepPerformance_clickDep: event("view_dep_performance_click_dep", "部门业绩详情-点击部门"),
  viewStaffPerformance: event("view_staff_performance_list", "查看员工业绩详情"),
  viewStaffPerformance_customDate: event(
    "view_staff_performance_custom_date",
    "查看员工业绩详情-自定义时间",
  ),
  viewStaffPerformance_clickStaff: event(
    "view_staff_performance_click_staff",
    "查看员工业绩详情-点击员工",
  ),
} as const;

/** Sends one event and doesn't wait. The tracking server knows people by name only. */
export function mdByEventType(entry: TrackingEvent | undefined, fields: object = {}): void {
  // Read on each call, so an event goes out under whoever is logged in at that moment, not at
  // import.
  const { user } = currentLogin;
  // An entry can be undefined because a lookup by route name may find none; an empty type is
  // skipped as well. With no user there is nobody to name, so the event is dropped, not kept for a
  // later login.
  if (!entry?.type || !user) return;
  const { staffName } = user;
  try {
    // `fields` is spread last, so a caller's key replaces the one set here: { eventType: "x" }
    // would send x in place of entry.type. Keys that aren't set here are added.
    doMd({
      productCode: envConfig.PRODUCT_CODE,
      sn: staffName,
      userId: staffName,
      user: staffName,
      eventType: entry.type,
      eventLabel: entry.label,
      ...fields,
    });
  } catch (error) {
    // Reached for errors thrown while the event is built or doMd is being called; they end here,
    // so a press handler needn't guard against them.
    logFailure("tracking event", error);
  }
}
