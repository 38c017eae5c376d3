/*
 * Builds the sample records of a world's sales staff: their terms of employment, opportunities,
 * follow-ups, orders, renewals and recommendations. One list of days and one `worksOn` check are
 * made first and handed to the generators, so that they agree on the dates and on who had left by
 * then. Opportunities are made before follow-ups, which refer to them by id.
 */
import { DAY, dayOf } from "../../businessTime";
import { customersOf } from "../customers";
import { LEVEL, type Staff, worksWithShops } from "../people";
import { pick } from "../pick";
import type { World } from "../world";
import type { Facts, Terms } from "./records";
import { sampleDays } from "./sampleDays";
import { sampleFollowUps } from "./sampleFollowUps";
import { sampleOpportunities } from "./sampleOpportunities";
import { sampleSales } from "./sampleSales";

const WITHOUT_TARGET = "曾小梅";
const DAYS_SINCE_LEAVING = 12;

function sampleTerms(world: World, { staffId, name, level, hasLeft }: Staff): Terms {
  // In 2026, staff id 12 gets 2026 - 2 - 2 = 2022 and starts on 2022-04-12. The month stays within
  // 1 to 9 and the day within 10 to 19, so the fixed digits below give a valid date.
  const year = Number(dayOf(world.now()).slice(0, 4)) - 2 - (staffId % 5);
  const hasTarget = level !== LEVEL.operator && name !== WITHOUT_TARGET;
  const perCustomer = pick([2000, 3000, 3500, 4500], staffId);
  return {
    enterDay: `${year}-0${1 + (staffId % 9)}-1${staffId % 10}`,
    ...(hasLeft && { leftDay: dayOf(world.now() - DAYS_SINCE_LEAVING * DAY) }),
    monthTarget: hasTarget ? customersOf(world, staffId).length * perCustomer : 0,
    ownStandard: 1,
    deepStandard: staffId % 4 === 0 ? 2 : 1,
  };
}

export function sampleFacts(world: World): Facts {
  const days = sampleDays(world);
  const terms = new Map(
    world.staff.filter(worksWithShops).map((one) => [one.staffId, sampleTerms(world, one)]),
  );
  // Days compare as strings because the year comes first and the parts are padded. The day of
  // leaving still counts; without a `leftDay` the day is compared with itself, which is true.
  const worksOn = (staffId: number, day: string) => day <= (terms.get(staffId)?.leftDay ?? day);
  const opportunities = sampleOpportunities(world, days, worksOn);
  return {
    terms,
    opportunities,
    followUps: sampleFollowUps(world, days, opportunities, worksOn),
    ...sampleSales(world, days, worksOn),
  };
}
