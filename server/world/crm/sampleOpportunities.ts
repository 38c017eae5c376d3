/*
 * Makes the sample opportunities in two passes over one list. The first goes through the days and
 * gives the staff new, void and shared ones; the second adds one for each deal, opened some days
 * before it closed. Both start from `someOpportunity`, which derives the attributes from the id,
 * and then lay their own fields over it. Deals are appended last, so ids don't follow the days
 * throughout.
 */
import {
  bizTypes,
  cities,
  competitors,
  customerStates,
  industries,
  intentions,
  NO_COMPETITOR,
  productSystems,
  sources,
} from "../dictionaries";
import { LEVEL, sellers, worksWithShops } from "../people";
import { pick } from "../pick";
import { BRANDS } from "../sampleNames";
import type { World } from "../world";
import { dealsOf, marketIn } from "./deals";
import type { Deal, Opportunity } from "./records";
import { scatter, type WorksOn } from "./sampleDays";

const FIRST_ID = 700_001;
const CITIES = cities();
const LINES = productSystems();
const TRADES = industries.filter(({ codeValue }) => codeValue > 0);

/** An open opportunity, made by its follower. Its other attributes are derived from its id. */
export function someOpportunity(id: number, day: string, staffId: number): Opportunity {
  // Each attribute has its own salt. With a shared one, two lists would be picked by the same
  // number, and city and trade, say, would vary together. A new attribute needs an unused salt.
  const any = <T>(choices: T[], salt: number) => pick(choices, scatter(id, salt));
  const city = any(CITIES, 1);
  const trade = any(TRADES, 2);
  return {
    id,
    name: `${city.codeName}${any(BRANDS, 3)}${trade.codeName}${1 + (id % 499)}档`,
    day,
    staffId,
    creatorId: staffId,
    hasContact: scatter(id, 4) % 4 > 0,
    followOrder: any([1, 1, 1, 2, 2, 3], 12),
    customerStateId: any(customerStates, 5).codeValue,
    outcome: "open",
    cityId: city.codeValue,
    marketId: marketIn(city.codeValue, scatter(id, 6)),
    intentionSysType: any(LINES, 7).sysTypeBit,
    industryId: trade.codeValue,
    bizTypeId: any(bizTypes, 8).codeValue,
    intention: any(intentions, 9).codeValue,
    sourceId: any(sources, 10).codeValue,
    customerStatusId: any(competitors, 11).codeValue,
  };
}

/**
 * What a closed opportunity takes from its deal, so that both name the same shop, market and
 * source. `slice(1)` leaves out the entry for no competitor, which mustn't appear when one was
 * replaced.
 */
const asClosed = ({ customer, day, marketId, bizTypeId, sourceId, replacedCompetitor }: Deal) => ({
  name: customer.name,
  customerId: customer.customerId,
  closedDay: day,
  hasContact: true,
  cityId: customer.cityId,
  industryId: customer.industryId,
  marketId,
  bizTypeId,
  sourceId,
  customerStatusId: replacedCompetitor
    ? pick(competitors.slice(1), customer.customerId).codeValue
    : NO_COMPETITOR,
});

export function sampleOpportunities(world: World, days: string[], worksOn: WorksOn): Opportunity[] {
  const all: Opportunity[] = [];
  const add = (day: string, staffId: number, fields?: Partial<Opportunity>) => {
    // Checked before the id is taken from the length of the list, which keeps the ids consecutive.
    if (!worksOn(staffId, day)) return;
    all.push(Object.assign(someOpportunity(FIRST_ID + all.length, day, staffId), fields));
  };
  const people = world.staff.filter(worksWithShops);
  const selling = sellers(world);
  const present = selling.filter(({ hasLeft }) => !hasLeft);
  const creatorId = people.find(({ level }) => level === LEVEL.operator)?.staffId;
  // Empty rather than `{ creatorId: undefined }` when there is no operator: `Object.assign` copies
  // undefined values too, and would wipe out the follower as creator.
  const shared = creatorId === undefined ? {} : { creatorId };

  days.forEach((day, n) => {
    const ago = days.length - 1 - n;
    for (const { staffId } of people) {
      // Every third person finds a shop only now and then, the last one two to four days ago.
      if (staffId % 3 !== 2 || ago % 5 === pick([4, 2, 3], Math.floor(staffId / 3)))
        add(day, staffId);
      // Adding the staff id spreads these over the days. Staff id 4 gets an extra one 5, 14 and 23
      // days ago, and a void one 13 and 30 days ago.
      if ((ago + staffId) % 9 === 0) add(day, staffId);
      if ((ago + staffId) % 17 === 0) add(day, staffId, { outcome: "void" });
    }
    add(day, pick(selling, ago + 1).staffId, shared);
  });

  dealsOf(world).forEach((deal, n) => {
    const closedOn = days.indexOf(deal.day);
    // Days from opening to closing. A deal of the last day was also opened that day, and the
    // fourth deal (n = 3) 11 days before it closed. If that falls before the first sample day,
    // `Math.max` below moves it there.
    const wait = closedOn === days.length - 1 ? 0 : pick([0, 2, 5, 11, 40], n);
    // Now and then somebody still employed follows the shop while the deal belongs to a colleague,
    // which gives the outcome "closedByOther". If the pick happens to be the seller, it is an
    // ordinary "closed".
    const follower = n % 7 === 3 ? pick(present, n).staffId : deal.staffId;
    add(pick(days, Math.max(0, closedOn - wait)), follower, {
      ...asClosed(deal),
      ...(n % 4 === 2 && shared),
      outcome: follower === deal.staffId ? "closed" : "closedByOther",
    });
  });
  return all;
}
