/*
 * Opens the home screens, which are recognised by fixed texts.
 */
import type { Samples } from "../samples";

export const samples: Samples = {
  HomeScreen: () => ({ shows: "待办", forwardsToTabs: true }),
  HomePageScreen: () => ({ shows: "资产盘点" }),
  ShopInspectionManageScreen: () => ({ shows: "西城批发市场" }),
};
