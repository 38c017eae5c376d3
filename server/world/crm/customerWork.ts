import { DAY, dayOf } from "../../businessTime";
import { worldPart } from "../part";
import { LEVEL, presentStaff } from "../people";
import { pick } from "../pick";
import type { World } from "../world";
import { factsOf } from "./facts";
import { isInactive } from "./profiles";
import { scatter } from "./sampleDays";
import { viewOf } from "./select";

/** Who is to follow something up, and until which day. */
export interface Assignment {
  staffId: number;
  deadLine: string;
}

export interface Due {
  dueDay: string;
  /** The visit has to be proved by scanning the shop's code. */
  canScanCode?: boolean;
}

/** What people have done, or still have to do, about customers. Keys are the records' ids. */
interface CustomerWork {
  assigned: Record<"customers" | "opportunities" | "pool", Map<number, Assignment>>;
  /** Customer ids, by who starred them. */
  stars: Map<number, Set<number>>;
  /** Customers that came to their owner by a hand-over. */
  received: Map<number, { day: string; operatorId: number }>;
  toServe: Map<number, Due>;
  /** Customers that were handed over and that the new owner hasn't visited yet. */
  toJoin: Map<number, Due>;
  /** Inactive customers whose review is open. */
  toReview: Set<number>;
  /** The result of the latest review. */
  reviews: Map<number, string>;
}

export const workOf = worldPart<CustomerWork>(sampleWork);

export function starsOf(world: World, staffId: number): Set<number> {
  const { stars } = workOf(world);
  const own = stars.get(staffId) ?? new Set();
  stars.set(staffId, own);
  return own;
}

function sampleWork(world: World): CustomerWork {
  const inDays = (days: number) => dayOf(world.now() + days * DAY);
  const followers = presentStaff(world).filter(({ level }) => level === LEVEL.staff);
  const managers = world.staff.filter(({ level }) => level === LEVEL.manager);
  const share = (ids: number[], salt: number, percent: number) =>
    ids.filter((id) => scatter(id, salt) % 100 < percent);
  const each = <T>(ids: number[], make: (n: number) => T) =>
    new Map(ids.map((id, n) => [id, make(n)]));
  const assignment = (n: number) => ({
    staffId: pick(followers, n % 3).staffId,
    deadLine: inDays(1 + (n % 14)),
  });

  const customers = world.customers.map(({ customerId }) => customerId);
  const opportunities = factsOf(world).opportunities.map(({ id }) => id);
  const inactive = world.customers.filter(isInactive).map(({ customerId }) => customerId);
  const active = customers.filter((id) => !inactive.includes(id));
  const handedOver = active.filter((_, n) => n % 2 === 1);
  const starredBy = (seen: ReadonlySet<number>) =>
    world.customers.filter(({ staffId }) => seen.has(staffId)).map(({ customerId }) => customerId);
  return {
    assigned: {
      customers: each(share(customers, 30, 45), assignment),
      opportunities: each(share(opportunities, 30, 45), assignment),
      pool: new Map(),
    },
    stars: new Map(
      world.staff.map((one) => [
        one.staffId,
        new Set(share(starredBy(viewOf(world, one)), 31, 30)),
      ]),
    ),
    received: each(handedOver, (n) => ({
      day: inDays(-(n % 20)),
      operatorId: pick(managers, n).staffId,
    })),
    toServe: each(
      active.filter((_, n) => n % 2 === 0),
      (n) => ({ dueDay: inDays((n % 7) - 1) }),
    ),
    toJoin: each(handedOver, (n) => ({ dueDay: inDays(n % 3), canScanCode: n % 4 === 1 })),
    toReview: new Set(inactive),
    reviews: each(share(inactive, 32, 25), () => "上月电话没有打通，需要到店看看。"),
  };
}
