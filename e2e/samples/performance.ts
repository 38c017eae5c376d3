import { addOpportunity, addOrder } from "../../server/world/crm/facts";
import { markets, productSystems, products } from "../../server/world/dictionaries";
import { staffOf } from "../../server/world/people";
import type { World } from "../../server/world/world";
import { EPageType } from "../../src/module/crm/statistics/enums";
import { first, type Samples } from "../samples";

/** The newest order of that staff member, by an amount that stands nowhere else. */
function newestOrder(world: World, staffId: number) {
  const { customerId } = first(world.customers);
  return {
    params: { staffId },
    shows: String(addOrder(world, { staffId, customerId, amount: 76_543 }).amount),
  };
}

export const samples: Samples = {
  PerformanceDetailListScreen: newestOrder,
  PersonalPerformanceScreen: newestOrder,
  DepPerformanceListScreen: () => ({
    params: { depData: { label: "东门女装组", value: 111 } },
    shows: "女装一队",
  }),
  StaffPerformanceListScreen: () => ({ params: { depId: 1111 }, shows: "郑雅琴" }),
  ProductSellListScreen: () => ({
    params: { sysTab: "product" },
    shows: first(products).shortName,
  }),
  MarketStateListScreen: () => ({ shows: first(Object.values(markets()).flat()).codeName }),
  StaffAnalysisDetailListScreen: () => ({
    params: { filterData: { depId: 111, depName: "东门女装组" } },
    shows: "女装一队",
  }),
  PotentialAnalysisListScreen: (world, staffId) => ({
    params: { type: EPageType.SALES },
    shows: staffOf(world, staffId).name,
  }),
  CustomerCityDistributionScreen: () => ({ shows: first(productSystems()).sysTypeName }),
  InsightScreen(world, staffId) {
    addOpportunity(world, { staffId });
    return { shows: first(productSystems()).sysTypeName };
  },
};
