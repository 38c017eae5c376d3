/*
 * Answers the request for one customer's detail. The id in the parameters leads to the customer,
 * the customer to its profile and bound contact, and the reply joins these with the caller's own
 * stars and the dictionary names. The products are first reduced to one per line, and both the
 * serial numbers and the shops are built from that reduced list. The handler stores nothing
 * itself.
 */
import { dateTimeOf } from "../../businessTime";
import { type Call, type Handlers, jsonParam } from "../../call";
import { boundContact } from "../../world/bindings";
import { avatarUrl } from "../../world/contacts";
import { starsOf } from "../../world/crm/customerWork";
import { type Profile, profileOf } from "../../world/crm/profiles";
import { whoseOf } from "../../world/crm/select";
import { nameIn, sources } from "../../world/dictionaries";
import { staffOf } from "../../world/people";
import { nameWithoutCity } from "./customerFields";
import { customerNamed } from "./followRecords";

/** Each product line that the customer holds, once. */
const linesOf = ({ products }: Profile) => [
  ...new Map(products.map((one) => [one.sysTypeBit, one])).values(),
];

/** Each product line has its own shop. Some customers haven't registered a shop yet. */
function shopsOf(one: Profile) {
  // An id that 9 divides stands for a customer without a shop: 40005 = 9 × 4445 gives an empty
  // list, while 40001 gets one shop per product line.
  if (one.id % 9 === 0) return [];
  // The first line's shop has the customer's plain name, address and clerk number; the second is
  // called "…（2店）" and has an empty address. With `owingGoods` 1 the first shop owes (1 > 0) and
  // later ones don't (1 > 1 fails); with 2 they all do.
  return linesOf(one).map(({ sysTypeBit }, n) => ({
    sysType: sysTypeBit,
    shopName: n === 0 ? one.customer.name : `${one.customer.name}（${n + 1}店）`,
    address: n === 0 ? one.detailAddress : "",
    revenueLevel: one.revenueLevel,
    receiptActiveLevel: one.receiptActiveLevel,
    ...(n === 0 && { clerkNum: one.clerkNum }),
    owingGoods: one.owingGoods > Math.min(n, 1) ? 1 : 0,
  }));
}

/** Anybody may look up and call a customer; with `hasPermission` they may also read the number. */
function customerInfo(call: Call) {
  const { world, session } = call;
  // This throws when the id is missing or unknown, so the lines below can rely on a customer.
  const customer = customerNamed(world, jsonParam(call), "id");
  const one = profileOf(world, customer);
  const contact = boundContact(world, customer);
  // Without a bound contact `wxContactInfo` has no value, but `wxContacts` is still a list, an
  // empty one. A customer who was never served has no `lastServeDate`.
  return {
    id: one.id,
    name: nameWithoutCity(one),
    city: one.city,
    lastServeDate: one.lastService && dateTimeOf(one.lastService.at),
    isCollected: starsOf(world, session.staff.staffId).has(one.id),
    wxContactInfo: contact && { avatar: avatarUrl(world, contact) },
    customerInfo: { tags: customer.tags },
    realMobile: customer.mobile,
    mobile: customer.mobile.replace(/^(\d{3})\d{4}/, "$1****"),
    hasPermission: whoseOf(call).has(customer.staffId),
    bindWeComUsers: one.id % 2 ? [{ roleName: "老板", userName: customer.ownerName }] : [],
    wxContacts: contact ? [{ nickName: contact.nickname, bindTag: "已绑定" }] : [],
    snAndSysTypes: linesOf(one).map(({ sysTypeName }) => ({ sysTypeName, snShort: one.sn })),
    shopInfos: shopsOf(one),
    addressList: [{ addressType: "档口", detailAddress: one.detailAddress }],
    belongName: staffOf(world, customer.staffId).name,
    formalDate: dateTimeOf(customer.since),
    sourceName: nameIn(sources, one.sourceId),
  };
}

export const customerDetail: Handlers = { "tq-brivo-customer-info": customerInfo };
