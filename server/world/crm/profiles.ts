import type { Customer } from "../customers";
import { cities, markets, nameIn, type Product } from "../dictionaries";
import type { World } from "../world";
import { dealOf } from "./deals";
import { factsOf } from "./facts";
import type { Deal, FollowUp, Order } from "./records";
import { scatter } from "./sampleDays";

/** What the CRM knows of a customer: its deal, what it has bought, and how it uses that. */
export interface Profile extends Deal {
  id: number;
  /** The customer's number, which is also the patrol code at its shop. */
  sn: string;
  city: string;
  detailAddress: string;
  products: Product[];
  deviceNum: number;
  activeDeviceNum: number;
  /** Days since it last used a device. */
  inactiveDays: number;
  clerkNum: number;
  revenueLevel: number;
  receiptActiveLevel: number;
  /** 0: none of its shops takes orders for goods that it still owes, 1: some do, 2: all. */
  owingGoods: number;
  lastService: FollowUp | undefined;
}

const CITIES = cities();
const MARKETS = Object.values(markets()).flat();

export const cityName = (cityId: number): string => nameIn(CITIES, cityId);
export const marketName = (marketId: number): string => nameIn(MARKETS, marketId);

export const isInactive = ({ customerId }: Customer): boolean => scatter(customerId, 20) % 3 === 0;

/** The latest follow-up of each customer or opportunity. */
export function lastFollowUps(world: World, of: "customerId" | "opportunityId") {
  const last = new Map<number | undefined, FollowUp>();
  for (const one of factsOf(world).followUps) {
    if (one.at >= (last.get(one[of])?.at ?? 0)) last.set(one[of], one);
  }
  return last;
}

export function profilesOf(world: World, customers = world.customers): Profile[] {
  const services = lastFollowUps(world, "customerId");
  const bought = new Map<number, Order[]>();
  for (const order of factsOf(world).orders) {
    if (order.kind === "renewal") continue;
    bought.set(order.customerId, [...(bought.get(order.customerId) ?? []), order]);
  }
  return customers.map((customer) =>
    profile(customer, bought.get(customer.customerId) ?? [], services.get(customer.customerId)),
  );
}

export const profileOf = (world: World, customer: Customer): Profile =>
  profilesOf(world, [customer])[0] as Profile;

function profile(customer: Customer, orders: Order[], lastService: FollowUp | undefined): Profile {
  const id = customer.customerId;
  const below = (limit: number, salt: number) => scatter(id, salt) % limit;
  const deal = dealOf(customer);
  // Devices from earlier orders have been replaced.
  const deviceNum = orders.slice(-3).reduce((sum, { devices }) => sum + devices, 0);
  const isIdle = isInactive(customer);
  return {
    ...deal,
    id,
    sn: `KH${id}`,
    city: cityName(customer.cityId),
    detailAddress: `${customer.address} ${marketName(deal.marketId)}${1 + below(4, 21)}楼${101 + below(80, 22)}档`,
    products: orders.map(({ product }) => product),
    deviceNum,
    activeDeviceNum: isIdle || deviceNum === 0 ? 0 : 1 + below(deviceNum, 23),
    inactiveDays: isIdle ? 31 + below(90, 24) : below(8, 24),
    clerkNum: below(12, 25),
    revenueLevel: below(4, 26),
    receiptActiveLevel: isIdle ? 4 : below(4, 27),
    owingGoods: below(3, 28),
    lastService,
  };
}
