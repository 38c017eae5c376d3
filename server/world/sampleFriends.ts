import { daysBetween } from "../businessTime";
import { boundCustomers } from "./bindings";
import type { Contact } from "./contacts";
import { messagesOf } from "./messages";
import { worldPart } from "./part";
import { salesOf } from "./sales";
import type { World } from "./world";

/** Whether what a task says of a friend is true. */
export type Suits = (friend: Contact, sample: World) => boolean;

/** Finds a friend for a task. Nobody gets two: the second could repeat or contradict the first. */
export type FindFriend = (suits: Suits) => Contact | undefined;

/** The time of the last order, by person: whoever buys from a colleague isn't new. */
const lastOrders = worldPart((sample) => {
  const orders = new Map<string, number>();
  for (const contact of sample.contacts) {
    for (const shop of boundCustomers(sample, contact)) {
      const last = Math.max(
        orders.get(contact.wxUserId) ?? 0,
        salesOf(sample, shop).lastOrderAt ?? 0,
      );
      if (last) orders.set(contact.wxUserId, last);
    }
  }
  return orders;
});

/** When a friend last bought something, for whichever shop. */
export const lastOrderOf = (friend: Contact, sample: World): number | undefined =>
  lastOrders(sample).get(friend.wxUserId);

/** Days since the last order; below 0 for a friend who never bought anything. */
export function idleDays(friend: Contact, sample: World): number {
  const last = lastOrderOf(friend, sample);
  return last ? daysBetween(last, sample.now()) : -1;
}

export const isNew: Suits = (friend, sample) => idleDays(friend, sample) < 0;
export const hasBought: Suits = (friend, sample) => !isNew(friend, sample);

/** Has bought before, but ordered nothing for `days` days, neither at the stall nor in the chat. */
export const isDue =
  (days: number): Suits =>
  (friend, sample) =>
    idleDays(friend, sample) >= days &&
    !messagesOf(sample, friend).some(
      ({ topic, at }) =>
        (topic === "order" || topic === "delivery") && daysBetween(at, sample.now()) < days,
    );

export const hasSaid =
  (words: string): Suits =>
  (friend, sample) =>
    messagesOf(sample, friend).some(({ sent, text }) => !sent && text.includes(words));
