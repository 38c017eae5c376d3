/*
 * Works out chat statistics for one employee over a period of days. The handlers for figures and
 * customers start from `talksOf`, which settles whose friends are meant, cuts their messages to
 * the period and drops friends without any. The rest is counting by topic, either messages,
 * distinct products or customers. `teamOf` decides both whom a manager may ask about and what the
 * staff list shows.
 */
import { DAY, dayStart } from "../businessTime";
import {
  type Call,
  count,
  type Fields,
  type Handlers,
  Malformed,
  page,
  Refusal,
  text,
} from "../call";
import { responseSecondsOf } from "../metrics";
import { avatarUrl, type Contact, displayName, friendsOf, wireId } from "../world/contacts";
import { type Message, messagesOf, type Topic } from "../world/messages";
import { departmentIds, LEVEL, presentStaff } from "../world/people";

/** What a friend and the employee wrote in the period: at least one message. */
interface Talk {
  /**
   * Carried along with the messages because the customer list needs the friend's name and picture.
   */
  friend: Contact;
  said: Message[];
  isNew: boolean;
}

const LEADING: number[] = [LEVEL.operatorManager, LEVEL.manager, LEVEL.boss];

/** Those below the caller who have a work phone. */
function teamOf({ world, session: { staff: caller } }: Call) {
  // Callers of other levels have an empty team: their staff list is empty, and naming a `staffId`
  // is refused.
  if (!LEADING.includes(caller.level)) return [];
  const below = departmentIds(world.departments, caller.depId);
  // The level must be strictly lower, which leaves out peers and the caller.
  return presentStaff(world)
    .filter(({ depId, level }) => below.has(depId) && level < caller.level)
    .filter(({ staffId }) => world.devices.some((device) => device.staffId === staffId));
}

function chosenStaffId(call: Call): number {
  // Own figures are asked for by leaving `staffId` out. Sending it, even the caller's own, leads
  // to the team check.
  if (!("staffId" in call.body)) return call.session.staff.staffId;
  const member = teamOf(call).find(({ staffId }) => String(staffId) === String(call.body.staffId));
  if (!member) throw new Refusal("无权查看该员工的统计");
  return member.staffId;
}

function talksOf(call: Call): Talk[] {
  const { world, body } = call;
  const from = dayStart(text(body, "startDate"));
  // The end date is included: the same start and end date cover one full day.
  const until = dayStart(text(body, "endDate")) + DAY;
  // Written as a negation so that a bound that is NaN is refused as well as a reversed period.
  if (!(from < until)) throw new Malformed("startDate, endDate: no such period");
  return friendsOf(world, chosenStaffId(call))
    .map((friend) => ({
      friend,
      said: messagesOf(world, friend).filter(({ at }) => at >= from && at < until),
      isNew: friend.addedAt >= from,
    }))
    .filter(({ said }) => said.length > 0);
}

const allOf = (talks: Talk[]) => talks.flatMap(({ said }) => said);
const about = (talks: Talk[], topic: Topic) => allOf(talks).filter((one) => one.topic === topic);
/**
 * Counts talks, not messages: a customer with three inquiries adds one here and three to `about`.
 */
const customersAbout = (talks: Talk[], topic: Topic) =>
  talks.filter((talk) => about([talk], topic).length > 0).length;
const productsOf = (messages: Message[]) => new Set(messages.map(({ product }) => product)).size;

function overview(call: Call) {
  const talks = talksOf(call);
  const all = allOf(talks);
  // The customers' share is the remainder, so the two always add up to `msgCount`: ten messages
  // with four sent leave six received.
  const staffSendCount = all.filter(({ sent }) => sent).length;
  return {
    msgCount: all.length,
    customerSendCount: all.length - staffSendCount,
    staffSendCount,
    avgResponseTime: responseSecondsOf(talks.map(({ said }) => said)),
    customerCount: talks.length,
    productCount: productsOf(about(talks, "inquiry")),
    orderCount: about(talks, "order").length,
    afterSaleCount: about(talks, "complaint").length,
  };
}

const DIMENSIONS: Record<string, (talks: Talk[]) => Fields> = {
  // Who initiated is judged by the first message within the period, not of the whole conversation.
  // Talks are never empty, so both counts add up to the number of talks.
  customer: (talks) => ({
    newCustomerCount: talks.filter(({ isNew }) => isNew).length,
    staffInitiatedCount: talks.filter(({ said }) => said[0]?.sent).length,
    customerInitiatedCount: talks.filter(({ said }) => !said[0]?.sent).length,
    productCustomerCount: customersAbout(talks, "inquiry"),
    orderCustomerCount: customersAbout(talks, "order"),
    afterSaleCustomerCount: customersAbout(talks, "complaint"),
  }),
  // Three inquiries about two products give a `totalProductCount` of 2 and a
  // `customerInquiryCount` of 3.
  product: (talks) => ({
    productCustomerCount: customersAbout(talks, "inquiry"),
    totalProductCount: productsOf(about(talks, "inquiry")),
    staffRecommendCount: productsOf(about(talks, "offer")),
    customerInquiryCount: about(talks, "inquiry").length,
  }),
  order: (talks) => ({
    orderCount: about(talks, "order").length,
    logisticsCount: about(talks, "delivery").length,
    returnCount: about(talks, "complaint").length,
    orderCustomerCount: customersAbout(talks, "order"),
  }),
};

function dimension(call: Call) {
  const figuresOf = DIMENSIONS[text(call.body, "tab")];
  if (!figuresOf) throw new Malformed("tab: unknown");
  return figuresOf(talksOf(call));
}

const lastAt = ({ said }: Talk) => said.at(-1)?.at ?? 0;

function customerList(call: Call) {
  const { world, body } = call;
  // Sorted before paging, so the first page has the latest talks.
  const talks = talksOf(call).sort((a, b) => lastAt(b) - lastAt(a));
  // In these rows `orderCount` counts messages about delivery, and those about orders are in
  // `placeOrderCount`.
  const rows = page(talks, count(body, "pageNo", 1), count(body, "pageSize", 20)).map((talk) => ({
    customerId: wireId(talk.friend.wxContactId),
    customerName: displayName(talk.friend),
    customerAvatar: avatarUrl(world, talk.friend),
    lastMsgTime: lastAt(talk),
    sendCount: talk.said.length,
    productCount: about([talk], "inquiry").length,
    orderCount: about([talk], "delivery").length,
    afterSaleCount: about([talk], "complaint").length,
    placeOrderCount: about([talk], "order").length,
  }));
  // The total is taken before paging, so it doesn't depend on the page asked for.
  return { total: talks.length, rows, sum: {} };
}

export const wxStats: Handlers = {
  "/api/workphone/stats/overview": overview,
  "/api/workphone/stats/dimension": dimension,
  "/api/workphone/stats/customerList": customerList,
  "/api/workphone/stats/staffList": (call) =>
    teamOf(call).map(({ staffId, name }) => ({ staffId, staffName: name })),
};
