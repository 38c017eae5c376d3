/*
 * Opens lists of customers and opportunities, and the search. Where a sample adds a record, that
 * record's name is the text to look for.
 */
import { workOf } from "../../server/world/crm/customerWork";
import { addFollowUp, addOpportunity } from "../../server/world/crm/facts";
import { addCustomer } from "../../server/world/customers";
import type { World } from "../../server/world/world";
import type { Samples } from "../samples";

/**
 * `since` is just past the world's present, which makes this customer newer than those dated up to
 * now.
 */
const newestCustomer = (world: World, staffId: number) => ({
  shows: addCustomer(world, { staffId, name: "刚成交的客户", since: world.now() + 1 }).name,
});

export const samples: Samples = {
  FormalListScreen: newestCustomer,
  ClientFollowDistributeScreen: newestCustomer,
  BusinessFollowDistributeScreen(world, staffId) {
    const { id, name } = addOpportunity(world, { staffId, name: "刚跟进的商机" });
    addFollowUp(world, { staffId, opportunityId: id });
    return { shows: name };
  },
  DistributeBusinessScreen: () => ({ params: { batchParams: { checkAll: 1 } }, shows: "截止时间" }),
  WaitServiceListScreen(world, staffId) {
    const { customerId, name } = addCustomer(world, { staffId, name: "等得最久的客户" });
    // A due day so far back puts this customer ahead of those that became due later.
    workOf(world).toServe.set(customerId, { dueDay: "2020-01-01" });
    return { shows: name };
  },
  SearchScreen: () => ({ shows: "搜索历史" }),
};
