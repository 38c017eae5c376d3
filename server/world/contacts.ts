import { DAY } from "../businessTime";
import type { Base } from "./base";
import { company, type People, staffOf } from "./people";

export const CONTACT = { person: 1, group: 2 } as const;

/** The labels that suppliers can have, used or not. */
export const SUPPLIER_LABELS = ["面料", "辅料", "加工厂", "物流"];

/** A friend or a group chat on one of a work phone's two WeChat accounts. */
export interface Contact {
  /** The id of this entry: the same person or group has another one on each phone. */
  wxContactId: string;
  /** The person or group in WeChat: the same on every phone that holds them. */
  wxUserId: string;
  contactType: (typeof CONTACT)[keyof typeof CONTACT];
  /** Whose work phone the contact is on. */
  staffId: number;
  accountSlot: "MAIN" | "SECONDARY";
  nickname: string;
  /** The name that the employee gave, or empty. */
  alias: string;
  wxAccount: string;
  /** Empty when WeChat doesn't know it. */
  mobile: string;
  /** Document id of the picture, or empty. */
  avatar: string;
  /** Set in WeChat itself. */
  wxLabels: string[];
  /** For a person who isn't a buyer. */
  identityKind?: "COLLEAGUE" | "SUPPLIER" | "PEER";
  /** A supplier's are among `SUPPLIER_LABELS`. */
  identityLabels: string[];
  /** The `wxUserId`s of a group's members. */
  members: string[];
  addedAt: number;
  /** The last message either way. */
  lastContactAt: number;
}

export interface Contacts extends Base, People {
  contacts: Contact[];
}

export type NewContact = Pick<Contact, "staffId" | "nickname"> & Partial<Contact>;

export function addContact(world: Contacts, contact: NewContact): Contact {
  world.issued.contacts += 1;
  const n = world.issued.contacts;
  const added: Contact = {
    wxContactId: String(7_300_000 + n),
    wxUserId: String(8_600_000 + n),
    contactType: CONTACT.person,
    accountSlot: "MAIN",
    alias: "",
    wxAccount:
      contact.contactType === CONTACT.group
        ? ""
        : `wxid_${(36 ** 6 + n * 76_543_217).toString(36)}`,
    mobile: "",
    avatar: "",
    wxLabels: [],
    identityLabels: [],
    members: [],
    addedAt: world.now(),
    lastContactAt: world.now(),
    ...contact,
  };
  world.contacts.push(added);
  return added;
}

/** Adds friends without contact for over a month, to test long lists. */
export function addInactiveFriends(world: Contacts, staffId: number, count: number): void {
  for (let n = 1; n <= count; n += 1) {
    const lastContactAt = world.now() - (40 + (n % 300)) * DAY;
    addContact(world, {
      staffId,
      nickname: `老客户${n}`,
      addedAt: lastContactAt - 90 * DAY,
      lastContactAt,
    });
  }
}

/** The id may be a number or a string. */
export const findContact = (world: Contacts, wxContactId: string | number): Contact | undefined =>
  world.contacts.find((one) => one.wxContactId === String(wxContactId));

/** An id as answers carry it: a number, unless a number would lose digits. */
export const wireId = (id: string): number | string =>
  Number.isSafeInteger(Number(id)) ? Number(id) : id;

/** The persons on an employee's phone: buyers, colleagues, suppliers and peers. */
export const friendsOf = (world: Contacts, staffId: number): Contact[] =>
  world.contacts.filter((one) => one.staffId === staffId && one.contactType === CONTACT.person);

export const buyersOf = (world: Contacts, staffId: number): Contact[] =>
  friendsOf(world, staffId).filter(({ identityKind }) => !identityKind);

export const groupsOf = (world: Contacts, staffId: number): Contact[] =>
  world.contacts.filter((one) => one.staffId === staffId && one.contactType === CONTACT.group);

/** The groups that a friend is in, also those that only another employee's phone holds. */
export const groupsWith = (world: Contacts, friend: Contact): Contact[] =>
  world.contacts.filter(({ members }) => members.includes(friend.wxUserId));

/** Returns a filter for contacts whose alias, nickname or account contains the keyword. */
export function isFoundBy(keyword: unknown): (contact: Contact) => boolean {
  const sought = String(keyword ?? "").toLowerCase();
  return ({ alias, nickname, wxAccount }) =>
    [alias, nickname, wxAccount].some((name) => name.toLowerCase().includes(sought));
}

export const displayName = ({ alias, nickname }: Contact): string => alias || nickname;

export const avatarUrl = (world: Contacts, { avatar }: Contact): string =>
  avatar ? `${world.origin}/doc/stream/${avatar}` : "";

/** The name of the employee's WeChat account that holds the contact. */
export function accountName(world: Contacts, { staffId, accountSlot }: Contact): string {
  const { name } = staffOf(world, staffId);
  return accountSlot === "MAIN" ? `${company.name} ${name}` : `${name} 新款号`;
}
