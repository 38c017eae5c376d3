/*
 * Opens the screens of performance figures. Some samples add an order or opportunities before the
 * screen opens; others pass a department's id and expect a name that the world already holds.
 */
import { addOpportunity, addOrder, factsOf } from "../../server/world/crm/facts";
import { markets, productSystems, products } from "../../server/world/dictionaries";
import { staffOf } from "../../server/world/people";
import type { World } from "../../server/world/world";
import { EPageType } from "../../src/module/crm/statistics/enums";
import { first, type Samples } from "../samples";

/** That staff member's only order: the fake phone would ask for every page of a long list. */
function onlyOrder(world: World, staffId: number) {
  const facts = factsOf(world);
  // Drops this member's orders and keeps those of the others. It has to come before `addOrder`, or
  // the new order would be dropped too.
  facts.orders = facts.orders.filter((one) => one.staffId !== staffId);
  const { customerId } = first(world.customers);
  // The amount is looked for as bare digits, such as 76543, without a thousands separator.
  return {
    params: { staffId },
    shows: String(addOrder(world, { staffId, customerId, amount: 76_543 }).amount),
  };
}

export const samples: Samples = {
  PerformanceDetailListScreen: onlyOrder,
  PersonalPerformanceScreen: onlyOrder,
  DepPerformanceListScreen: () => ({
    params: { depData: { label: "东门女装组", value: 111 } },
    shows: "女装一队",
  }),
  StaffPerformanceListScreen: () => ({ params: { depId: 1111 }, shows: "郑雅琴" }),
  ProductSellListScreen: () => ({
    params: { sysTab: "product" },
    shows: first(products).shortName,
  }),
  // Twenty opportunities for one market bring it to the top, as long as no other market has that
  // many.
  MarketStateListScreen(world, staffId) {
    // The markets come in groups, which `flat` joins into one list before the first is taken.
    const { codeValue: marketId, codeName } = first(Object.values(markets()).flat());
    // The busiest market comes first.
    for (let n = 0; n < 20; n += 1) addOpportunity(world, { staffId, marketId });
    return { shows: codeName };
  },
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
