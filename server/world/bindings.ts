import { type Contact, type Contacts, findContact } from "./contacts";
import { type Customer, type Customers, findCustomer } from "./customers";

/** Links a contact to a customer. A contact can have several customers, a customer one contact. */
export interface Binding {
  customerWxBindId: number;
  wxContactId: string;
  customerId: number;
  boundAt: number;
}

export interface Bindings extends Contacts, Customers {
  bindings: Binding[];
}

export const bindingsOf = (world: Bindings, contact: Contact): Binding[] =>
  world.bindings.filter((one) => one.wxContactId === contact.wxContactId);

export const isBound = (world: Bindings, contact: Contact): boolean =>
  world.bindings.some((one) => one.wxContactId === contact.wxContactId);

export const isTaken = (world: Bindings, customer: Customer): boolean =>
  world.bindings.some((one) => one.customerId === customer.customerId);

export const boundCustomers = (world: Bindings, contact: Contact): Customer[] =>
  bindingsOf(world, contact).flatMap(({ customerId }) => findCustomer(world, customerId) ?? []);

export function boundContact(world: Bindings, customer: Customer): Contact | undefined {
  const binding = world.bindings.find((one) => one.customerId === customer.customerId);
  return binding && findContact(world, binding.wxContactId);
}

/** Throws if the customer is taken: handlers check that first, and refuse in their own words. */
export function bind(
  world: Bindings,
  { wxContactId }: Contact,
  customer: Customer,
  boundAt = world.now(),
): Binding {
  if (isTaken(world, customer)) throw new Error(`${customer.name} is bound already`);
  world.issued.bindings += 1;
  const customerWxBindId = 91_000 + world.issued.bindings;
  const binding = { customerWxBindId, wxContactId, customerId: customer.customerId, boundAt };
  world.bindings.push(binding);
  return binding;
}

export function unbind(world: Bindings, { customerWxBindId }: Binding): void {
  world.bindings = world.bindings.filter((one) => one.customerWxBindId !== customerWxBindId);
}

/** Colleagues buy nothing, so this also removes the friend's bindings. */
export function markColleague(world: Bindings, friend: Contact): void {
  for (const binding of bindingsOf(world, friend)) unbind(world, binding);
  friend.identityKind = "COLLEAGUE";
}
