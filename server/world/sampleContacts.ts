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

/** Days since the last message: some today, some lately, some over a month ago. */
const SILENCES = [0, 1, 2, 5, 38, 0, 8, 12, 64, 3, 19, 26, 120];

const LONG_IDS = 9_100_000_000_000_000_000n;

/** A contact last heard of so many days ago, with a picture, or now and then without. */
function known(world: Records, days: number, contact: NewContact): Contact {
  const n = world.issued.contacts;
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

/** The friends with a name of their own: the regulars among them are bound, the others not. */
function namedFriends(world: Records, staffId: number): void {
  for (const [nickname, alias, days] of FRIENDS) {
    const shops = world.customers.filter((_, n) => REGULARS[n]?.[4] === nickname);
    const friend = known(world, days, {
      staffId,
      nickname,
      alias,
      mobile: shops[0]?.mobile ?? "",
      wxLabels: shops.length > 0 ? ["老客户", "拿货"] : [],
    });
    for (const shop of shops) bindFromTheStart(world, friend, shop);
  }
}

function boundFriends(world: Records, staffId: number, count: number): void {
  for (const [n, customer] of freeCustomers(world, staffId).slice(0, count).entries()) {
    const friend = known(world, pick(SILENCES, n), {
      staffId,
      nickname: pick(NICKNAMES, world.issued.contacts),
      alias: `${customer.name} ${customer.ownerName}`,
      mobile: n % 3 === 2 ? "" : customer.mobile,
      wxLabels: n % 2 ? ["拿货"] : [],
    });
    bindFromTheStart(world, friend, customer);
  }
}

/** Two came today, whatever the hour; the last has ids that no number can hold. */
function unboundFriends(world: Records, staffId: number): void {
  const nickname = () => pick(NICKNAMES, world.issued.contacts);
  const addedAt = Math.min(world.now(), startOfDay(world.now()) + OPENING);
  for (const days of [0, 0]) known(world, days, { staffId, nickname: nickname(), addedAt });
  for (const days of [1, 6, 44]) known(world, days, { staffId, nickname: nickname() });
  const id = LONG_IDS + BigInt(world.issued.contacts * 2);
  known(world, 17, {
    staffId,
    nickname: nickname(),
    wxContactId: String(id),
    wxUserId: String(id + 1n),
  });
}

function nonBuyers(world: Records, staffId: number): void {
  const colleagues = presentStaff(world).filter((one) => one.staffId !== staffId);
  for (const [n, { name, mobile }] of colleagues.slice(0, 5).entries()) {
    known(world, n, { staffId, nickname: name, mobile, identityKind: "COLLEAGUE" });
  }
  for (const [n, [nickname, labels]] of SUPPLIERS.entries()) {
    known(world, 2 + n * 3, {
      staffId,
      nickname,
      identityKind: "SUPPLIER",
      identityLabels: [...labels],
    });
  }
  for (const [n, nickname] of PEERS.entries()) {
    known(world, 4 + n * 9, { staffId, nickname, identityKind: "PEER" });
  }
}

function group(world: Records, staffId: number, n: number, nickname: string, members: Contact[]) {
  return known(world, n % 29, {
    staffId,
    nickname,
    contactType: CONTACT.group,
    members: members.map(({ wxUserId }) => wxUserId),
  });
}

/** Open groups, all with the phone's first friend, and one for each of some shops, which are bound. */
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

/** The first friend is on two more phones; the second is in a group that only another phone holds. */
function acrossPhones(world: Records): void {
  const seller = deviceOf(world, PHONES.seller).staffId;
  const { nickname, wxUserId, wxAccount, avatar, mobile } = pick(world.contacts, 0);
  for (const [n, staffId] of [seller, deviceOf(world, PHONES.secondSeller).staffId].entries()) {
    known(world, n + 1, { staffId, nickname, wxUserId, wxAccount, avatar, mobile });
  }
  group(world, seller, 1, "佛山女装交流群", [pick(world.contacts, 1)]);
}

/** The first phone has every kind of contact and pages of them, the others a few. */
export function sampleContacts(world: Records): void {
  for (const { phoneSn, staffId } of world.devices) {
    const isFirst = phoneSn === PHONES.first;
    if (isFirst) namedFriends(world, staffId);
    boundFriends(world, staffId, isFirst ? 40 : 16);
    unboundFriends(world, staffId);
    if (isFirst) nonBuyers(world, staffId);
    groups(world, staffId, isFirst ? 24 : 2, isFirst ? 4 : 1);
  }
  acrossPhones(world);
}
