import { dayOf } from "../../businessTime";
import { products } from "../dictionaries";
import { worldPart } from "../part";
import { pick } from "../pick";
import type { World } from "../world";
import type { Facts, FollowUp, Opportunity, Order, Recommendation, Terms } from "./records";
import { sampleFacts } from "./sampleFacts";
import { someOpportunity } from "./sampleOpportunities";

/** The records, in no particular order. Deals follow from `world.customers`: see `dealsOf`. */
export const factsOf = worldPart<Facts>(sampleFacts);

/** Recommendations count for whoever owns the customer now. */
export function recommendationsOf(world: World): Recommendation[] {
  const owners = new Map(world.customers.map((one) => [one.customerId, one.staffId]));
  return factsOf(world).recommended.flatMap((one) => {
    const staffId = owners.get(one.customerId);
    return staffId === undefined ? [] : [{ ...one, staffId }];
  });
}

/** Staff without terms count as having started today, with neither a target nor standards. */
export const termsOf = (world: World, staffId: number): Terms =>
  factsOf(world).terms.get(staffId) ?? {
    enterDay: dayOf(world.now()),
    monthTarget: 0,
    ownStandard: 0,
    deepStandard: 0,
  };

type With<Record, Needed extends keyof Record> = Pick<Record, Needed> & Partial<Record>;

/** Lists grow at their end, so the last id is the highest. */
const nextId = (records: { id: number }[]) => (records.at(-1)?.id ?? 0) + 1;

/** By default an open one, made today by its follower. */
export function addOpportunity(world: World, fields: With<Opportunity, "staffId">): Opportunity {
  const { opportunities } = factsOf(world);
  const added = {
    ...someOpportunity(nextId(opportunities), dayOf(world.now()), fields.staffId),
    ...fields,
  };
  opportunities.push(added);
  return added;
}

/** By default made now. */
export function addFollowUp(world: World, fields: With<Omit<FollowUp, "day">, "staffId">) {
  const { followUps } = factsOf(world);
  const at = fields.at ?? world.now();
  const added: FollowUp = {
    id: nextId(followUps),
    at,
    day: dayOf(at),
    isDeep: false,
    content: "",
    pictureIds: [],
    comments: [],
    ...fields,
  };
  followUps.push(added);
  return added;
}

/** By default an add-on of today, paid at once. */
export function addOrder(world: World, fields: With<Order, "staffId" | "customerId" | "amount">) {
  const { orders } = factsOf(world);
  const day = fields.day ?? dayOf(world.now());
  const added: Order = {
    id: nextId(orders),
    day,
    payDay: day,
    competeDay: day,
    kind: "addOn",
    product: pick(products, 0),
    devices: 1,
    classId: 1,
    ...fields,
  };
  orders.push(added);
  return added;
}
