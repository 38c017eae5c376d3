import type { Base } from "./base";

/** A customer in the business system: a shop that buys from the company. */
export interface Customer {
  customerId: number;
  name: string;
  /** The person to speak to there. */
  ownerName: string;
  /** Empty when the shop left none. */
  mobile: string;
  /** Province and city in words. */
  address: string;
  /** Codes of the dictionaries. */
  provinceId: number;
  cityId: number;
  industryId: number;
  /** Groups of labels, as the business system keeps them. */
  tags: string[][];
  /** The staff member who sells to it. */
  staffId: number;
  /** When it became a customer: nothing was sold to it before. */
  since: number;
}

export interface Customers extends Base {
  customers: Customer[];
}

export type NewCustomer = Pick<Customer, "staffId" | "name"> & Partial<Customer>;

export function addCustomer(world: Customers, customer: NewCustomer): Customer {
  world.issued.customers += 1;
  const n = world.issued.customers;
  const added: Customer = {
    customerId: 40_000 + n,
    ownerName: "老板",
    mobile: String(13_900_003_000 + n),
    address: "广东广州",
    provinceId: 44,
    cityId: 4401,
    industryId: 1,
    tags: [],
    since: world.now(),
    ...customer,
  };
  world.customers.push(added);
  return added;
}

/** The id may be a number or a string. */
export const findCustomer = (world: Customers, customerId: string | number): Customer | undefined =>
  world.customers.find((one) => String(one.customerId) === String(customerId));

export const customersOf = (world: Customers, staffId: number): Customer[] =>
  world.customers.filter((one) => one.staffId === staffId);
