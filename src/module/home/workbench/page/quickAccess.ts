/*
 * Determines which quick entries the current user sees, and which tracking event belongs to a
 * destination. A basic list is extended according to role and an open asset check, then filtered
 * by access to the markets. The entries are plain data; opening them is left to whoever receives
 * the press.
 */
import { currentLogin } from "@/session/currentLogin";
import { isBusinessUser, isManager, roleType } from "@/session/roles";
import { EventList, type TrackingEvent } from "@/session/trackingEvents";
import { ClientCompetitionBean, ClientCompetitionForm } from "../competition/clientCompetition";

export interface QuickEntry {
  label: string;
  icon: "stall" | "floorMap" | "audit" | "shopInspection" | "assets" | "digitalAssets";
  /**
   * Absent for an entry that is recognised by its key and opens a choice instead.
   */
  screen?:
    | "StallListScreen"
    | "FloorPlanMapScreen"
    | "FormListScreen"
    | "WxStatsScreen"
    | "AssetsManageScreen"
    | "DigitalAssetsScreen";
  params?: object;
  /** 1: only for those who may enter the markets. */
  flag?: 0 | 1;
  key?: "taskManage";
}

/** The entries that every role starts from. */
export const quickAccessList = (): QuickEntry[] => [
  { label: "档口地图", icon: "stall", screen: "StallListScreen", flag: 1 },
  {
    label: "楼层平面图",
    icon: "floorMap",
    screen: "FloorPlanMapScreen",
    flag: isBusinessUser() ? 0 : 1,
  },
  {
    label: "竞品替换",
    icon: "audit",
    screen: "FormListScreen",
    params: {
      formJson: ClientCompetitionForm(currentLogin.user?.level || roleType.staff),
      beanJson: ClientCompetitionBean,
    },
  },
  { label: "微信统计", icon: "stall", screen: "WxStatsScreen", flag: 1 },
];

/** What the current user is offered. */
export function offeredEntries(state: { mayEnterMarkets: boolean; isCheckOpen: boolean }) {
  // A fresh array for each call, so the pushes below don't pile up from one call to the next.
  const entries = quickAccessList();
  if (isManager()) entries.push({ label: "任务设置", icon: "shopInspection", key: "taskManage" });
  entries.push({ label: "资产管理", icon: "assets", screen: "AssetsManageScreen" });
  if (state.isCheckOpen) {
    entries.push({ label: "资产盘点", icon: "digitalAssets", screen: "DigitalAssetsScreen" });
  }
  // A missing flag counts like 0. Without access to the markets, 档口地图 and 微信统计 drop out, and 楼层平面图
  // stays for business users alone; 竞品替换 and 资产管理 remain for everybody.
  return entries.filter(({ flag }) => state.mayEnterMarkets || !flag);
}

/** The choices behind 任务设置. */
export const taskManageList = [
  { label: "公海分配", screen: "PrivateSeaListScreen", key: "open_sea_distribute" },
  { label: "商机跟进任务", screen: "BusinessFollowDistributeScreen", key: "business_follow" },
  { label: "客户跟进任务", screen: "ClientFollowDistributeScreen", key: "business_follow" },
  { label: "巡店任务", screen: "ShopInspectionManageScreen", key: "shop_inspection" },
] as const;

/** Not every way out of the home is tracked. */
export function eventOfWayTo(screen: string): TrackingEvent | undefined {
  // This event isn't named after its screen, so the lookup below can't find it.
  if (screen === "FormListScreen") return EventList.homeToCompetition;
  // Widened to allow a computed name and to admit a miss: "AssetsManageScreen" looks for
  // homeToAssetsManageScreen and gives undefined if there is no such event.
  const events: Partial<Record<string, TrackingEvent>> = EventList;
  return events[`homeTo${screen}`];
}
