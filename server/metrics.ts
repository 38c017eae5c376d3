/*
 * Turns conversations into service figures. `activityOf` walks through one conversation and
 * gathers counts, active time and response times; `sumOf` adds these up over friends, and averages
 * are formed only from the sums. `metricOf` picks the friends and the day for a metric and
 * `displayValue` chooses the number to show. The same steps serve the chat statistics through
 * `responseSecondsOf` and a single contact through `serviceDataOf`.
 */
import { DAY, dateTimeOf, dayOf, dayStart } from "./businessTime";
import { avatarUrl, type Contact, friendsOf } from "./world/contacts";
import { type Message, messagesOf } from "./world/messages";
import type { World } from "./world/world";

/** The service figures of the data tab, worked out from the conversations each time. */
export const METRICS = {
  NEW_FRIENDS: { unit: "人", chats: false },
  TOTAL_FRIENDS: { unit: "人", chats: false },
  YESTERDAY_CHAT_FRIENDS: { unit: "人", chats: true },
  TODAY_COMMUNICATED_FRIENDS: { unit: "人", chats: true },
  TODAY_MESSAGE_COUNT: { unit: "条", chats: true },
  TODAY_TOTAL_DURATION: { unit: "分钟", chats: true },
  TODAY_AVG_DURATION_PER_FRIEND: { unit: "分钟", chats: true },
  TODAY_AVG_RESPONSE: { unit: "秒", chats: true },
} as const;

export type Metric = keyof typeof METRICS;

/**
 * A pause of up to ten minutes counts as active time in full; a longer one adds nothing.
 */
const ACTIVE_GAP = 10 * 60_000;
/**
 * An answer after more than half an hour is left out of the average, not capped.
 */
const RESPONSE_LIMIT = 30 * 60_000;

/**
 * The starting point of each count, and also the list of fields that `sumOf` adds up: a new figure
 * must be set here to be summed.
 */
const nothing = {
  sendCount: 0,
  receiveCount: 0,
  totalMsgCount: 0,
  activeDurationSeconds: 0,
  responseTimeSumMillis: 0,
  responseCount: 0,
};
type Activity = typeof nothing;

const round = (value: number) => Math.round(value * 10) / 10;
/**
 * Null means that no answer was counted, which differs from an average of 0 seconds. Four answers
 * with 90,000 ms in total give 22.5.
 */
const average = ({ responseTimeSumMillis, responseCount }: Activity) =>
  responseCount === 0 ? null : round(responseTimeSumMillis / responseCount / 1000);

const saidOnDay = (world: World, contact: Contact, from: number) =>
  messagesOf(world, contact).filter(({ at }) => at >= from && at < from + DAY);

/** The figures of what one friend and the employee wrote. */
function activityOf(said: Message[]): Activity & { last: number } {
  // `last` stays 0 for an empty conversation, which `contribution` turns into null.
  const activity = { ...nothing, last: said.at(-1)?.at ?? 0 };
  let activeMillis = 0;
  let asked: number | undefined;
  for (const [index, { at, sent }] of said.entries()) {
    // The first message is compared with itself and adds no time. Messages at minutes 0, 4 and 20
    // have gaps of 4 and 16, so 240 seconds are active.
    const gap = at - (said[index - 1]?.at ?? at);
    if (gap <= ACTIVE_GAP) activeMillis += gap;
    if (!sent) {
      activity.receiveCount += 1;
      // Keeps the first unanswered message: if the customer writes at 10:00 and 10:05 and the
      // answer comes at 10:06, the response took six minutes.
      asked ??= at;
      continue;
    }
    activity.sendCount += 1;
    if (asked !== undefined && at - asked <= RESPONSE_LIMIT) {
      activity.responseCount += 1;
      activity.responseTimeSumMillis += at - asked;
    }
    // Cleared by a late answer too, so a run of sent messages counts as one response at most.
    asked = undefined;
  }
  activity.totalMsgCount = said.length;
  activity.activeDurationSeconds = Math.round(activeMillis / 1000);
  return activity;
}

function sumOf(activities: Activity[]): Activity {
  const sum = { ...nothing };
  for (const activity of activities) {
    // Goes by the keys of `sum`, not of the activity, whose additional `last` would make no sense
    // as a sum.
    for (const name of Object.keys(sum) as (keyof Activity)[]) sum[name] += activity[name];
  }
  return sum;
}

/** How long the employee took to answer, on average over some conversations. */
export const responseSecondsOf = (talks: Message[][]) => average(sumOf(talks.map(activityOf)));

/**
 * The four metrics that count friends fall through to the last line.
 */
function displayValue(metric: Metric, friendCount: number, sum: Activity): number | null {
  const minutes = sum.activeDurationSeconds / 60;
  if (metric === "TODAY_MESSAGE_COUNT") return sum.totalMsgCount;
  if (metric === "TODAY_TOTAL_DURATION") return round(minutes);
  // Without friends this returns 0 and avoids dividing by zero.
  if (metric === "TODAY_AVG_DURATION_PER_FRIEND")
    return friendCount && round(minutes / friendCount);
  if (metric === "TODAY_AVG_RESPONSE") return average(sum);
  return friendCount;
}

/** One metric of a day with the friends who make it up; card and detail both read this. */
export function metricOf(world: World, staffId: number, metric: Metric, baseDate: string) {
  const base = dayStart(baseDate);
  // Yesterday's metric reads the messages of the day before: for a base date of May 2 it covers
  // May 1, and `statDate` says so. The filters on `addedAt` still go by the base date.
  const from = metric === "YESTERDAY_CHAT_FRIENDS" ? base - DAY : base;
  // Friends added after the base date are left out, so a past day isn't changed by later
  // additions. Metrics without `chats` keep friends who wrote nothing that day.
  const hits = friendsOf(world, staffId)
    .filter(({ addedAt }) => addedAt < base + DAY)
    .filter(({ addedAt }) => metric !== "NEW_FRIENDS" || addedAt >= base)
    .map((contact) => ({ contact, activity: activityOf(saidOnDay(world, contact, from)) }))
    .filter(({ activity }) => !METRICS[metric].chats || activity.totalMsgCount > 0);
  const sum = sumOf(hits.map(({ activity }) => activity));
  return {
    statDate: dayOf(from),
    summary: {
      displayValue: displayValue(metric, hits.length, sum),
      unit: METRICS[metric].unit,
      friendCount: hits.length,
      ...sum,
    },
    hits,
  };
}

/** A friend's share in a metric. */
export const contribution = (
  world: World,
  { contact, activity: { last, ...activity } }: ReturnType<typeof metricOf>["hits"][number],
) => ({
  wxContactId: contact.wxContactId,
  wxUserId: contact.wxUserId,
  nickname: contact.nickname,
  alias: contact.alias || null,
  avatar: avatarUrl(world, contact) || null,
  wxAccount: contact.wxAccount || null,
  contactDate: dateTimeOf(contact.addedAt),
  lastContactDate: dateTimeOf(contact.lastContactAt),
  lastMsgTime: last ? dateTimeOf(last) : null,
  ...activity,
  avgResponseSeconds: average(activity),
});

/** How one contact has been served, over the whole conversation. */
export function serviceDataOf(world: World, contact: Contact) {
  // Takes the conversation as a whole, without a day's limits. `conversationCount` is therefore
  // its number of messages.
  const activity = activityOf(messagesOf(world, contact));
  return {
    conversationCount: activity.totalMsgCount,
    totalDurationMinutes: round(activity.activeDurationSeconds / 60),
    avgResponseSeconds: average(activity),
  };
}

/** Friends without contact for over a month, the latest contact first. */
export const inactiveFriends = (world: World, staffId: number) =>
  friendsOf(world, staffId)
    .filter(({ lastContactAt }) => world.now() - lastContactAt > 30 * DAY)
    .sort((a, b) => b.lastContactAt - a.lastContactAt)
    .map((contact) => ({
      wxContactId: contact.wxContactId,
      avatar: avatarUrl(world, contact),
      alias: contact.alias,
      nickname: contact.nickname,
      lastContactDate: dateTimeOf(contact.lastContactAt),
    }));
