import { DAY, OPENING, startOfDay } from "../businessTime";
import { bind, isTaken } from "./bindings";
import { addContact, CONTACT, type Contact, friendsOf, type NewContact } from "./contacts";
import { type Customer, customersOf } from "./customers";
import { storeAvatar } from "./documents";
import { presentStaff } from "./people";
import { pick } from "./pick";
import type { Records } from "./records";
import { REGULARS } from "./sampleCustomers";
import { tradeOf } from "./sampleGoods";
import { FRIENDS, NICKNAMES } from "./sampleNames";
import { deviceOf, PHONES } from "./sessions";

const SUPPLIERS: [nickname: string, labels: string[]][] = [
  ["锦程纺织 老赵", ["面料"]],
  ["华兴布行", ["面料"]],
  ["顺达布业 阿敏", ["面料", "辅料"]],
  ["永发拉链纽扣", ["辅料"]],
  ["宏昌制衣厂 刘厂长", ["加工厂"]],
];
const PEERS = ["东门三楼 丽姐女装", "西城 阿辉牛仔", "北站 童趣童装"];
const GROUP_KINDS = ["新款群", "拿货群", "补单群", "清仓特价群", "直播选品群"];
const GROUP_TRADES = ["女装", "童装", "牛仔", "针织", "外套", "男装"];

/** The fractional parts of its multiples are spread evenly between 0 and 1. */
const GOLDEN = 0.618034;

/** Days since the n-th contact's last message: up to ten for half, over thirty for a third. */
const silenceOf = (n: number): number => Math.floor(180 ** ((n * GOLDEN) % 1)) - 1;

const LONG_IDS = 9_100_000_000_000_000_000n;

/** Adds a contact last in touch `heardOf` days ago, by default varied; most have a picture. */
function known(world: Records, contact: NewContact, heardOf?: number): Contact {
  const n = world.issued.contacts;
  const days = heardOf ?? silenceOf(n);
  const inOpeningHours = startOfDay(world.now()) - days * DAY + OPENING + (n % 45) * 960_000;
  const lastContactAt = Math.min(world.now(), inOpeningHours);
  return addContact(world, {
    avatar: n % 7 === 6 ? "" : storeAvatar(world, n),
    accountSlot: n % 5 === 4 ? "SECONDARY" : "MAIN",
    addedAt: lastContactAt - (200 + (n % 45) * 9) * DAY,
    lastContactAt,
    ...contact,
  });
}

const bindFromTheStart = (world: Records, contact: Contact, customer: Customer) =>
  bind(world, contact, customer, Math.max(contact.addedAt, customer.since));

const freeCustomers = (world: Records, staffId: number) =>
  customersOf(world, staffId).filter((one) => !isTaken(world, one));

/** Adds the friends of `FRIENDS`: first the regulars, who are bound, then the others. */
function namedFriends(world: Records, staffId: number): void {
  const regulars = new Set(REGULARS.map((shop) => shop[4]));
  const isOther = ([nickname]: (typeof FRIENDS)[number]) => Number(!regulars.has(nickname));
  const friends = FRIENDS.toSorted((one, other) => isOther(one) - isOther(other));
  for (const [nickname, alias, days] of friends) {
    const shops = world.customers.filter((_, n) => REGULARS[n]?.[4] === nickname);
    const mobile = shops[0]?.mobile ?? "";
    const wxLabels = shops.length > 0 ? ["老客户", "拿货"] : [];
    const friend = known(world, { staffId, nickname, alias, mobile, wxLabels }, days);
    for (const shop of shops) bindFromTheStart(world, friend, shop);
  }
}

/** Adds a friend for each of the oldest 70% of the customers that aren't bound yet. */
function boundFriends(world: Records, staffId: number): void {
  const customers = freeCustomers(world, staffId);
  const friends = customers.slice(0, Math.ceil(0.7 * customers.length));
  for (const [n, customer] of friends.entries()) {
    const friend = known(world, {
      staffId,
      nickname: pick(NICKNAMES, world.issued.contacts),
      alias: `${customer.name} ${customer.ownerName}`,
      mobile: n % 3 === 2 ? "" : customer.mobile,
      wxLabels: n % 2 ? ["拿货"] : [],
    });
    bindFromTheStart(world, friend, customer);
  }
}

/** Two were added today, whatever the hour; the last one's ids are too long for a number. */
function unboundFriends(world: Records, staffId: number): void {
  const nickname = () => pick(NICKNAMES, world.issued.contacts);
  const addedAt = Math.min(world.now(), startOfDay(world.now()) + OPENING);
  for (let n = 0; n < 2; n += 1) known(world, { staffId, nickname: nickname(), addedAt }, 0);
  for (let n = 0; n < 3; n += 1) known(world, { staffId, nickname: nickname() });
  const id = LONG_IDS + BigInt(world.issued.contacts * 2);
  known(world, {
    staffId,
    nickname: nickname(),
    wxContactId: String(id),
    wxUserId: String(id + 1n),
  });
}

function nonBuyers(world: Records, staffId: number): void {
  const colleagues = presentStaff(world).filter((one) => one.staffId !== staffId);
  for (const [n, { name, mobile }] of colleagues.slice(0, 5).entries()) {
    known(world, { staffId, nickname: name, mobile, identityKind: "COLLEAGUE" }, n);
  }
  for (const [n, [nickname, labels]] of SUPPLIERS.entries()) {
    const identityLabels = [...labels];
    known(world, { staffId, nickname, identityKind: "SUPPLIER", identityLabels }, 2 + n * 3);
  }
  for (const [n, nickname] of PEERS.entries()) {
    known(world, { staffId, nickname, identityKind: "PEER" }, 4 + n * 9);
  }
}

function group(world: Records, staffId: number, n: number, nickname: string, members: Contact[]) {
  const wxUserIds = members.map(({ wxUserId }) => wxUserId);
  const chat = { staffId, nickname, contactType: CONTACT.group, members: wxUserIds };
  return known(world, chat, n % 29);
}

/**
 * Adds `open` unbound groups, each with the phone's first friend, and `bound` groups, each bound to
 * a shop.
 */
function groups(world: Records, staffId: number, open: number, bound: number): void {
  const friends = friendsOf(world, staffId).filter(({ identityKind }) => !identityKind);
  for (let n = 0; n < open; n += 1) {
    const trade = pick(GROUP_TRADES, n);
    const half = Math.floor(n / GROUP_TRADES.length) % 2;
    const members = friends.filter(
      (one, place) => place === 0 || (place % 2 === half && tradeOf(world, one) === trade),
    );
    group(world, staffId, n, `云禾${trade}${pick(GROUP_KINDS, n)}`, members);
  }
  for (const [n, customer] of freeCustomers(world, staffId).slice(0, bound).entries()) {
    const chat = group(world, staffId, n, `${customer.name}对接群`, []);
    bindFromTheStart(world, chat, customer);
  }
}

/** The first friend is on two more phones; the second is in a group that only another phone has. */
function acrossPhones(world: Records): void {
  const seller = deviceOf(world, PHONES.seller).staffId;
  const { nickname, wxUserId, wxAccount, avatar, mobile } = pick(world.contacts, 0);
  for (const [n, staffId] of [seller, deviceOf(world, PHONES.secondSeller).staffId].entries()) {
    known(world, { staffId, nickname, wxUserId, wxAccount, avatar, mobile }, n + 1);
  }
  group(world, seller, 1, "佛山女装交流群", [pick(world.contacts, 1)]);
}

/** The first phone has every kind of contact and pages of them, the others a few. */
export function sampleContacts(world: Records): void {
  for (const { phoneSn, staffId } of world.devices) {
    const isFirst = phoneSn === PHONES.first;
    if (isFirst) namedFriends(world, staffId);
    boundFriends(world, staffId);
    unboundFriends(world, staffId);
    if (isFirst) nonBuyers(world, staffId);
    groups(world, staffId, isFirst ? 24 : 2, isFirst ? 4 : 1);
  }
  acrossPhones(world);
}
