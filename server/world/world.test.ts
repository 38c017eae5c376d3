/*
 * Checks that a new world's samples are varied enough to exercise lists and bindings, and that its
 * records keep their rules. Each test makes its own world through `fresh`, changes or reads it
 * with the functions that stand beside each kind of data, and compares the outcome. The last two
 * tests cover `worldPart`, whose parts are made from the world's frozen twin and not from its live
 * records.
 */
import { expect, test } from "vitest";
import { DAY, dayStart } from "../businessTime";
import { metricOf } from "../metrics";
import { bind, boundContact, boundCustomers, isBound, markColleague } from "./bindings";
import { addContact, CONTACT, friendsOf, groupsOf, groupsWith, wireId } from "./contacts";
import { addCustomer, customersOf } from "./customers";
import { storeAvatar } from "./documents";
import { messagesOf, say } from "./messages";
import { worldPart } from "./part";
import { sellers } from "./people";
import { pick } from "./pick";
import { deviceOf, PHONES } from "./sessions";
import { createWorld } from "./world";

const PAGE = 20;
const TODAY = "2026-03-05";

/**
 * The clock is constant, so the samples' time and `world.now()` agree until a test replaces the
 * clock.
 */
function fresh(now = dayStart(TODAY) + DAY / 2) {
  const world = createWorld(() => now);
  const { staffId } = deviceOf(world, PHONES.first);
  return { world, staffId, friend: pick(friendsOf(world, staffId), 0) };
}

test("the first phone has every kind of contact, and every seller customers", () => {
  const { world, staffId, friend } = fresh();
  const friends = friendsOf(world, staffId);
  const buyers = friends.filter(({ identityKind }) => !identityKind);
  expect(buyers.filter((one) => isBound(world, one)).length).toBeGreaterThan(PAGE);
  expect(buyers.filter((one) => !isBound(world, one)).length).toBeGreaterThan(PAGE);
  // Buyers have no kind, and that absence counts as one of the four.
  expect(new Set(friends.map((one) => one.identityKind)).size).toBe(4);
  expect(new Set(friends.map((one) => typeof wireId(one.wxContactId))).size).toBe(2);
  expect(new Set(groupsOf(world, staffId).map((one) => isBound(world, one))).size).toBe(2);
  expect(groupsWith(world, friend).length).toBeGreaterThan(PAGE);
  expect(sellers(world).filter((one) => customersOf(world, one.staffId).length === 0)).toEqual([]);
  expect(new Set(world.customers.map(({ name }) => name)).size).toBe(world.customers.length);
});

// The first and the last millisecond of the day. With 0 passed, a message has to be stamped at the
// day's very start to count for today without lying in the future.
test.each([0, DAY - 1])("%i ms into the day there are chats, and no future records", (passed) => {
  const { world, staffId } = fresh(dayStart(TODAY) + passed);
  expect(metricOf(world, staffId, "TODAY_MESSAGE_COUNT", TODAY).hits).not.toEqual([]);
  const moments = [
    ...world.customers.map(({ since }) => since),
    ...world.bindings.map(({ boundAt }) => boundAt),
    ...[...world.messages.values()].flat().map(({ at }) => at),
  ];
  expect(Math.max(...moments)).toBeLessThanOrEqual(world.now());
});

test("the figures don't count a group as a friend", () => {
  const { world, staffId } = fresh();
  const total = () => metricOf(world, staffId, "TOTAL_FRIENDS", TODAY).summary.displayValue;
  const before = total();
  addContact(world, { staffId, nickname: "新群", contactType: CONTACT.group });
  expect(total()).toBe(before);
});

test("a customer has one contact, and is free again when the contact becomes a colleague", () => {
  const { world, staffId, friend } = fresh();
  const shop = addCustomer(world, { staffId, name: "新店" });
  const other = addContact(world, { staffId, nickname: "店员" });
  bind(world, friend, shop);
  expect(boundCustomers(world, friend)).toContain(shop);
  // The shop refuses a second contact while `friend` holds it; the same call succeeds below, once
  // `markColleague` has released it.
  expect(() => bind(world, other, shop)).toThrow("bound already");
  markColleague(world, friend);
  expect(isBound(world, friend)).toBe(false);
  bind(world, other, shop);
  expect(boundContact(world, shop)).toBe(other);
});

test("an earlier message takes its place in the conversation", () => {
  const { world, friend } = fresh();
  // Taken out first, because `friend` is the live record and would show a changed value on both
  // sides of the check.
  const { lastContactAt } = friend;
  const old = say(world, friend, { sent: false, text: "在吗", at: world.now() - 400 * DAY });
  expect(messagesOf(world, friend)[0]).toBe(old);
  expect(friend.lastContactAt).toBe(lastContactAt);
});

test("each world has its own part, the same however late it is first asked for", () => {
  const namesOf = worldPart((sample) => sample.contacts.map(({ nickname }) => nickname));
  const reportOf = worldPart((sample) => ({
    at: sample.now(),
    names: namesOf(sample).length,
    bindings: sample.bindings.length,
  }));
  const early = reportOf(fresh().world);
  const { world, friend } = fresh();
  // The twin is made only when `reportOf(world)` is first called below, but from the time that
  // `createWorld` noted. So the new clock, the lost contact and the emptied names don't reach it.
  world.now = () => 0;
  markColleague(world, friend);
  world.contacts.pop();
  namesOf(world).length = 0;
  expect(reportOf(world)).toEqual(early);
  expect(reportOf(world)).not.toBe(early);
  expect(namesOf(world)).toEqual([]);
});

test("a part can store documents, but adding to the shared records throws", () => {
  const { world, staffId } = fresh();
  // The twin shares its `documents` map with the world, so what a part stores there is found in
  // both.
  const pictureOf = worldPart((sample) => ({ id: storeAvatar(sample, 0) }));
  expect(world.documents.has(pictureOf(world).id)).toBe(true);
  // Nothing runs yet: the write to the twin's frozen records fails when the part is first asked
  // for.
  const intruderOf = worldPart((sample) => addContact(sample, { staffId, nickname: "外人" }));
  expect(() => intruderOf(world)).toThrow(TypeError);
});
