/*
 * Builds what the app shows about one WeChat friend: the profile with sales and service figures,
 * the portrait, and the groups shared with the friend. Each request first resolves the contact
 * through `ownContact` and then derives its rows from the world without changing it. Sales figures
 * flow from the contact's bindings to customer rows, and from those rows to the totals and the
 * big-customer mark. The detail and portrait answers share one rule for whether a portrait is
 * shown, so they agree on it.
 */
import { dateTimeOf, dayOf, daysBetween } from "../businessTime";
import { type Call, count, type Handlers, page, Refusal, text } from "../call";
import { serviceDataOf } from "../metrics";
import { bindingsOf, isBound } from "../world/bindings";
import {
  accountName,
  avatarUrl,
  type Contact,
  displayName,
  groupsWith,
  wireId,
} from "../world/contacts";
import { findCustomer } from "../world/customers";
import { company } from "../world/people";
import { isBuyer, portraitOf, preferencesOf } from "../world/portraits";
import { salesOf } from "../world/sales";
import type { World } from "../world/world";
import { isOwnPhone, ownContact } from "./contactFields";

/**
 * The limit is inclusive and applies to the sum over all bound customers: two customers with
 * 120,000 and 80,000 make a big customer together.
 */
const BIG_CUSTOMER_FROM = 200_000;

function boundCustomerRows(world: World, contact: Contact) {
  // A binding whose customer is not found yields no row. It therefore counts neither in the totals
  // nor towards `bound` in the detail answer.
  return bindingsOf(world, contact).flatMap(({ customerWxBindId, customerId }) => {
    const customer = findCustomer(world, customerId);
    if (!customer) return [];
    // `lastOrderAt` is taken out so that the raw time stays out of the row. The other figures are
    // spread into it, and `addedUp` reads `totalOrderCount` and `totalAmount` from there.
    const { lastOrderAt, ...figures } = salesOf(world, customer);
    return {
      customerWxBindId,
      customerId,
      customerName: customer.name,
      mobile: customer.mobile,
      ...figures,
      lastOrderDaysAgo: lastOrderAt && daysBetween(lastOrderAt, world.now()),
      lastOrderDate: lastOrderAt ? dayOf(lastOrderAt) : "",
    };
  });
}

function addedUp(customers: ReturnType<typeof boundCustomerRows>) {
  const totalOrderCount = customers.reduce((sum, one) => sum + one.totalOrderCount, 0);
  const totalAmount = customers.reduce((sum, one) => sum + one.totalAmount, 0);
  // The average is per order, not per customer: 300 from two orders and 100 from one give 400 / 3
  // = 133.33. Without orders it is null, which also avoids a division by zero. `toFixed` returns
  // text, so `Number` turns it back.
  const avgAmount = totalOrderCount ? Number((totalAmount / totalOrderCount).toFixed(2)) : null;
  return { totalOrderCount, totalAmount, avgAmount };
}

/** A group that is only on another employee's phone has no `wxContactId` here. */
const groupRows = (world: World, friend: Contact) =>
  groupsWith(world, friend).map((group) => ({
    wxUserId: wireId(group.wxUserId),
    wxContactId: group.staffId === friend.staffId ? wireId(group.wxContactId) : null,
    nickName: group.nickname,
    avatar: avatarUrl(world, group),
  }));

/** The demo shows a portrait of every buyer, bound or not. */
const hasPortrait = ({ world, session }: Call, contact: Contact) =>
  isBuyer(contact) && (isBound(world, contact) || session.isDemo === true);

function detail(call: Call) {
  const { world } = call;
  const contact = ownContact(call, call.body.wxContactId);
  const customers = boundCustomerRows(world, contact);
  // No customer rows means null and not a set of zeros, so the app can tell an unbound friend from
  // a bound one who has not ordered. The big-customer test then falls back to 0.
  const sales = customers.length > 0 ? addedUp(customers) : null;
  // All rows are built although the answer carries the first three, because `groupTotal` needs
  // their number. The related-groups request pages through the full list.
  const groups = groupRows(world, contact);
  return {
    contactType: contact.contactType,
    wxFriend: {
      nickname: displayName(contact),
      avatar: avatarUrl(world, contact),
      wxAccount: contact.wxAccount,
      mobile: contact.mobile,
      accountSlot: contact.accountSlot,
      accountName: accountName(world, contact),
      lastContactDate: dateTimeOf(contact.lastContactAt),
    },
    bindingStatus: { bound: customers.length > 0 },
    colleague: contact.identityKind === "COLLEAGUE",
    identityKind: contact.identityKind,
    identityLabels: contact.identityLabels,
    bigCustomer: (sales?.totalAmount ?? 0) >= BIG_CUSTOMER_FROM,
    salesData: sales,
    serviceData: serviceDataOf(world, contact),
    wxLabels: contact.wxLabels,
    portrait: hasPortrait(call, contact) ? portraitOf(world, contact) : null,
    preference: preferencesOf(world, contact),
    boundCustomers: customers,
    boundCustomerCount: customers.length,
    groups: groups.slice(0, 3),
    groupTotal: groups.length,
  };
}

function portrait(call: Call) {
  const { world, session, body } = call;
  // The phone is checked before the contact is looked up, so a wrong phone gets this refusal
  // whatever id the body names.
  if (!isOwnPhone(call)) throw new Refusal("CONSOLE_PHONE_ASSIGNMENT_INVALID");
  const contact = ownContact(call, text(body, "wxContactId"));
  // Null here means that a portrait does not apply, which gives `visible` false and
  // "not_applicable". A portrait with status 1 is "present"; one with another status is "missing"
  // but still visible.
  const shown = hasPortrait(call, contact) ? portraitOf(world, contact) : null;
  return {
    wxContactId: contact.wxContactId,
    unitId: String(company.cid),
    staffId: String(contact.staffId),
    ownerWxUserId: String(8_000_000 + contact.staffId),
    phoneSn: session.phoneSn,
    scopeVersion: "1",
    visible: shown !== null,
    portraitStatus: shown ? (shown.status === 1 ? "present" : "missing") : "not_applicable",
    portrait: shown,
  };
}

function relatedGroups(call: Call) {
  // The groups come before the page fields are read, so a refused contact is reported ahead of a
  // malformed page.
  const groups = groupRows(call.world, ownContact(call, call.body.wxContactId));
  const pageIndex = count(call.body, "pageIndex", 1);
  const pageSize = count(call.body, "pageSize", 20);
  return {
    list: page(groups, pageIndex, pageSize),
    total: groups.length,
    hasMore: pageIndex * pageSize < groups.length,
  };
}

export const friendDetail: Handlers = {
  "/api/workphone/wx-friend/detail": detail,
  "/api/workphone/wx-friend/portrait": portrait,
  "/api/workphone/wx-friend/related-groups": relatedGroups,
};
