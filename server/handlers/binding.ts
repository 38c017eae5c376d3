/*
 * Ties a contact on the caller's phone to a customer or to an opportunity, and lists what can be
 * tied. The two routes that bind a customer differ in how they name the contact, then meet in
 * bindTo, which holds the shared checks. Customer bindings are kept by the world's bindings
 * module, opportunities in a map per world declared here. A demo session passes the same checks as
 * others but writes nothing.
 */
import { dateTimeOf } from "../businessTime";
import { type Call, count, type Handlers, jsonParam, list, page, Refusal } from "../call";
import { bind, isBound, isTaken, unbind } from "../world/bindings";
import {
  avatarUrl,
  type Contact,
  findContact,
  friendsOf,
  isFoundBy,
  wireId,
} from "../world/contacts";
import { cityName } from "../world/crm/profiles";
import { type Customer, customersOf, findCustomer } from "../world/customers";
import { worldPart } from "../world/part";
import { salesOf } from "../world/sales";
import { choice, idText, ownContact } from "./contactFields";

/**
 * Sent as `code` beside the text when a customer already has a binding; the other refusals here
 * carry text alone.
 */
const CUSTOMER_TAKEN = -10;

/** The opportunity that a contact is bound to, by contact id. */
export const opportunityOfContact = worldPart(() => new Map<string, string>());

/** The caller's customers with what they have bought. */
function saleList({ world, body, session: { staff } }: Call) {
  // The field is required: choice throws when it is missing or has another value.
  const order = choice(body, "sort", ["lastOrderDesc", "lastOrderAsc"]).endsWith("Asc") ? 1 : -1;
  const token = String(body.searchToken ?? "");
  // An empty token matches everyone, since every string includes "". A customer without orders
  // sorts as time 0, so comes first in ascending order and last in descending.
  const found = customersOf(world, staff.staffId)
    .filter(({ name, mobile }) => name.includes(token) || mobile.includes(token))
    .map((customer) => ({ customer, ...salesOf(world, customer) }))
    .sort((a, b) => order * ((a.lastOrderAt ?? 0) - (b.lastOrderAt ?? 0)));
  const rows = page(found, count(body, "pageNo", 1), count(body, "pageSize", 20));
  return {
    total: found.length,
    rows: rows.map(({ customer, totalAmount, lastOrderAt }) => ({
      id: customer.customerId,
      customerIdText: String(customer.customerId),
      name: customer.name,
      mobile: customer.mobile,
      address: customer.address,
      sellerStaffIdText: String(staff.staffId),
      sellerName: staff.name,
      totalAmount,
      lastOrderDate: lastOrderAt === null ? "" : dateTimeOf(lastOrderAt),
      bound: isTaken(world, customer),
    })),
  };
}

/** Customers in the business system Pelmar, found only by their full phone number. */
function pelmarList({ world, body, session }: Call) {
  const phones = list(body, "customerPhones");
  // Numbers must match in full. Customers without a mobile are dropped first, so an empty string
  // among the asked phones finds nobody.
  const found = customersOf(world, session.staff.staffId).filter(
    ({ mobile }) => mobile && phones.includes(mobile),
  );
  return {
    items: found.map(({ customerId, name, mobile, cityId }) => ({
      customerId: String(customerId),
      customerName: name,
      customerPhone: mobile,
      categoryLine: `上海—${cityName(cityId)}`,
    })),
  };
}

/**
 * Returns a customer that exists and has no binding yet, which bindTo relies on before it calls
 * bind.
 */
function freeCustomer({ world, body }: Call): Customer {
  const customer = findCustomer(world, idText(body.customerId));
  if (!customer) throw new Refusal("客户不存在");
  if (isTaken(world, customer)) throw new Refusal("该客户已被绑定", { code: CUSTOMER_TAKEN });
  return customer;
}

/** The demo's visitors share one company: the app itself remembers what they bind. */
function bindTo(call: Call, contact: Contact) {
  if (contact.identityKind) throw new Refusal("同事、供应商和同行不能绑定客户");
  // Looked up before the demo exit, so that a demo visitor meets the same refusals. The id 0 then
  // stands for a binding that was not stored.
  const customer = freeCustomer(call);
  if (call.session.isDemo) return { customerWxBindId: 0 };
  return { customerWxBindId: bind(call.world, contact, customer).customerWxBindId };
}

function unbindOne({ world, body, session }: Call) {
  const id = idText(body.customerWxBindId);
  const binding = world.bindings.find((one) => String(one.customerWxBindId) === id);
  // A binding belongs to whoever has its contact on their phone. An unknown binding and another
  // employee's get the same answer, and so does one whose contact is not found.
  if (!binding || findContact(world, binding.wxContactId)?.staffId !== session.staff.staffId) {
    throw new Refusal("绑定关系不存在");
  }
  if (!session.isDemo) unbind(world, binding);
  return null;
}

/** For a company page's sheet. Only friends without an opportunity can be bound to one. */
function unboundContacts({ world, body, session }: Call) {
  // A contact with an identityKind is left out because bindTo would refuse it. The rule about
  // opportunities applies when customerType is the number 0; the string "0" does not switch it on.
  const isOffered = (friend: Contact) =>
    !friend.identityKind &&
    !isBound(world, friend) &&
    !(body.customerType === 0 && opportunityOfContact(world).has(friend.wxContactId));
  // The most recently contacted friend comes first, and the total is taken after both filters but
  // before paging.
  const found = friendsOf(world, session.staff.staffId)
    .filter(isFoundBy(body.keyword))
    .filter(isOffered)
    .sort((a, b) => b.lastContactAt - a.lastContactAt);
  return {
    total: found.length,
    rows: page(found, count(body, "pageNo", 1), count(body, "pageSize", 20)).map((one) => ({
      id: wireId(one.wxContactId),
      wxUserId: wireId(one.wxUserId),
      nickName: one.nickname,
      name: one.alias,
      wxUserName: one.wxAccount,
      avatar: avatarUrl(world, one),
      contactDate: dateTimeOf(one.lastContactAt),
    })),
  };
}

/**
 * Several employees can have the same person as a contact under one wxUserId, so the search is
 * limited to the caller's friends and finds the caller's own entry.
 */
function bindWxUser(call: Call) {
  const wxUserId = idText(call.body.wxUserId);
  const friends = friendsOf(call.world, call.session.staff.staffId);
  const friend = friends.find((one) => one.wxUserId === wxUserId);
  if (!friend) throw new Refusal("联系人不存在");
  return bindTo(call, friend);
}

function bindOpportunity(call: Call) {
  const { contactId, potentialUserId } = jsonParam(call);
  const opportunity = idText(potentialUserId);
  const { wxContactId } = ownContact(call, contactId);
  // The map is keyed by contact: a contact has at most one opportunity, while several contacts may
  // share one. Without this check, set would silently replace the earlier one.
  if (opportunityOfContact(call.world).has(wxContactId)) throw new Refusal("该微信已绑定商机");
  if (!call.session.isDemo) opportunityOfContact(call.world).set(wxContactId, opportunity);
  return null;
}

export const binding: Handlers = {
  "/api/workphone/customer/sale-list": saleList,
  "/api/workphone/customer/pelmar/list": pelmarList,
  "/api/workphone/contact-bind/create": (call) =>
    bindTo(call, ownContact(call, call.body.wxContactId)),
  "/api/workphone/contact-bind/unbind": unbindOne,
  "/api/workphone/customer/unbound-contacts": unboundContacts,
  "/api/workphone/customer/bind": bindWxUser,
  "tq-brivo-potentialUser-bindContact": bindOpportunity,
};
