/*
 * Serves the lists of customers waiting for a service, for joining or for a review, the log of
 * services given, and the two calls that record such work. The lists start from the customers the
 * caller sees, except for the log, which starts from the follow-ups of the staff it covers. Rows
 * share one card, to which each list adds its own fields. Recording work also removes the customer
 * from the waiting work, so a later read of that list no longer finds him there.
 */
import { DAY, dateTimeOf } from "../../businessTime";
import {
  type Call,
  type Fields,
  type Handlers,
  jsonParam,
  Malformed,
  Refusal,
  text,
} from "../../call";
import { type Due, workOf } from "../../world/crm/customerWork";
import { addFollowUp, factsOf } from "../../world/crm/facts";
import { type Profile, profilesOf } from "../../world/crm/profiles";
import type { FollowUp } from "../../world/crm/records";
import { chosenId, select, whoseOf } from "../../world/crm/select";
import { staffOf } from "../../world/people";
import type { World } from "../../world/world";
import { customerRow, customerTests } from "./customerFields";
import { seenCustomers } from "./customerList";
import { filtersOf, pageOf, passing, sorted } from "./listQuery";

type Waiting = Profile & Due;

/** The caller's customers on a waiting list, the most urgent first. */
export function waitingOn(call: Call, list: "toServe" | "toJoin"): Waiting[] {
  const waiting = seenCustomers(call).flatMap((one) => {
    // A customer without an entry in this list yields nothing and drops out; the others gain the
    // fields of their entry, among them the due day used for sorting.
    const due = workOf(call.world)[list].get(one.id);
    return due ? [{ ...one, ...due }] : [];
  });
  return waiting.sort((a, b) => a.dueDay.localeCompare(b.dueDay));
}

/**
 * Without a given service the card shows the customer's last one; the log passes the record of its
 * row instead. If there is neither, the fields about the service stay without a value.
 */
function card(world: World, one: Profile, service = one.lastService) {
  // Goes back whole days from now, so the time of day stays the same. The login lies 1 to 6 days
  // earlier still, fixed by the id: 10 leaves 4 when divided by 6, which gives 5 days.
  const lastUse = world.now() - one.inactiveDays * DAY;
  return {
    ...customerRow(world, one),
    inactiveDays: one.inactiveDays,
    addressList: [{ detailAddress: one.detailAddress }],
    // Daily users stay logged in, so the last login is some days before the last use.
    lastLoginTime: dateTimeOf(lastUse - (1 + (one.id % 6)) * DAY),
    lastUseTime: dateTimeOf(lastUse),
    serveStaffName: service && staffOf(world, service.staffId).name,
    serveDate: service && dateTimeOf(service.at),
    serveContent: service?.content,
  };
}

const waitingList = (list: "toServe" | "toJoin") => (call: Call) => {
  const fields = jsonParam(call);
  // The serveDate fields limit the day on which the service is due, not that of a past service.
  const found = passing<Waiting>(waitingOn(call, list), [
    ...customerTests(call.world, fields),
    filtersOf<Waiting>(fields).within("serveDateStart", "serveDateEnd", (one) => one.dueDay),
  ]);
  return pageOf(found, fields, (one) => ({
    ...card(call.world, one),
    nextServeDate: one.dueDay,
    canScanCode: one.canScanCode,
  }));
};

/** The `serveType` of reviewing an inactive customer. */
const REVIEW = 1;

function expectReview({ serveType }: Fields): void {
  // The comparison is strict, so the text "1" is refused like any other value.
  if (serveType !== REVIEW) throw new Malformed(`serveType: ${REVIEW} expected`);
}

function inactiveList(call: Call) {
  const fields = jsonParam(call);
  expectReview(fields);
  const { toReview, reviews } = workOf(call.world);
  const found = passing(seenCustomers(call), [
    ({ id }) => toReview.has(id),
    filtersOf<Profile>(fields).is("staffId", (one) => one.staffId),
    ...customerTests(call.world, fields),
  ]);
  // The text of the review comes after the card's fields and so replaces the content of the last
  // service, even when there is no review.
  return pageOf(found, fields, (one) => ({
    ...card(call.world, one),
    serveContent: reviews.get(one.id),
  }));
}

/** Each row is a service record, the newest first. */
function servedList(call: Call) {
  const { world } = call;
  const fields = jsonParam(call);
  const { within, contains } = filtersOf<FollowUp>(fields);
  // All customers are tested here, not just those the caller sees, because the log is limited by
  // who gave the service.
  const customers = passing(profilesOf(world), customerTests(world, fields));
  // The key may be undefined because a follow-up can lack a customer. Such a record is not found
  // in the map and drops out below, and this check is also what makes the cast to Profile in the
  // rows hold.
  const byId = new Map<number | undefined, Profile>(customers.map((one) => [one.id, one]));
  const whose = whoseOf(call, { staffId: chosenId(fields, "staffId") });
  const services = passing(select(factsOf(world).followUps, { whose }), [
    ({ customerId }) => byId.has(customerId),
    within("serveDateStart", "serveDateEnd", (one) => one.day),
    contains("serveContent", (one) => one.content),
  ]);
  return pageOf(sorted(services, {}, { time: (one) => one.at }), fields, (service) => ({
    ...card(world, byId.get(service.customerId) as Profile, service),
    id: service.id,
    formalUserId: service.customerId,
    audioId: service.recording?.documentId,
    audioDuration: service.recording?.seconds,
  }));
}

/**
 * A missing id, an unknown one and a customer the caller does not see all end in the same refusal.
 */
function seenCustomer(call: Call, id: number | undefined): Profile {
  const found = seenCustomers(call).find((one) => one.id === id);
  if (!found) throw new Refusal("客户不存在");
  return found;
}

function review(call: Call) {
  const fields = jsonParam(call);
  expectReview(fields);
  const result = text(fields, "serveContent");
  const { id } = seenCustomer(call, chosenId(fields, "id"));
  const { toReview, reviews } = workOf(call.world);
  // Deleting tells whether the customer was still waiting, so one step both checks and removes. A
  // second review is refused before it can replace the first result.
  if (!toReview.delete(id)) throw new Refusal("该客户已复查");
  reviews.set(id, result);
  return null;
}

/** For the company's follow-up page. Takes the customer off the waiting list it came from. */
function saveService(call: Call) {
  const { world, body, session } = call;
  const content = text(body, "serveContent");
  const { isToJoin } = body;
  if (typeof isToJoin !== "boolean") throw new Malformed("isToJoin: flag expected");
  const { id: customerId } = seenCustomer(call, chosenId(body, "formalUserId"));
  // The changes stand inside the guarded function, so a repeated requestId does not add a second
  // follow-up. The checks above run for repeats too.
  return call.once(text(body, "requestId"), () => {
    // If the customer is not on that list, nothing is removed and the service is still recorded.
    workOf(world)[isToJoin ? "toJoin" : "toServe"].delete(customerId);
    return { id: addFollowUp(world, { staffId: session.staff.staffId, customerId, content }).id };
  });
}

export const waitService: Handlers = {
  "tq-brivo-customer-serve-staffToServeList": waitingList("toServe"),
  "tq-brivo-customer-serve-staffToJoinList": waitingList("toJoin"),
  "tq-brivo-customer-serve-list": inactiveList,
  "tq-brivo-customer-serve-staffServeLogList": servedList,
  "tq-brivo-customer-serve-serve": review,
  "/api/workphone/customerServeLog/add": saveService,
};
