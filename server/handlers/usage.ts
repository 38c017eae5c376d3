/*
 * Stores batches of usage events from the employee app, and checks receipts for pages of tasks
 * that were loaded. Events are kept in `world.usage` by their id, which is how a repeated one is
 * recognised. For the receipts, `taskLoadProof` must have run first: it remembers the phone and
 * the ids under a new token, and `loadReceipt` compares the answer with that entry.
 */
import { randomUUID } from "node:crypto";
import { type Call, type Handlers, isFields, list, Malformed, text } from "../call";
import { worldPart } from "../world/part";
import type { UsageEvent, World } from "../world/world";

const MOST_EVENTS = 100;

function isEvent(event: unknown): event is UsageEvent {
  if (!isFields(event)) return false;
  const { featureCode, eventStage, result, occurredAt } = event;
  // The stage USE goes with the result NONE, and other stages need SUCCESS or FAILURE. A feature
  // code such as "employee.open_chat" passes, "employee.Chat" doesn't.
  return (
    /^employee\.[a-z_]+$/.test(String(featureCode)) &&
    (eventStage === "USE" ? result === "NONE" : /^(SUCCESS|FAILURE)$/.test(String(result))) &&
    !Number.isNaN(Date.parse(String(occurredAt)))
  );
}

/** Takes each event once: an id that is known already is a duplicate, whatever else it says. */
function eventBatch({ world, session, body }: Call) {
  const events = list(body, "events");
  if (body.schemaVersion !== 1 || body.sourceApp !== "EMPLOYEE_APP") {
    throw new Malformed("schemaVersion or sourceApp: unknown");
  }
  text(body, "appVersion");
  if (events.length === 0 || events.length > MOST_EVENTS) throw new Malformed("events: 1 to 100");
  const rejected: { eventId: string; reason: string }[] = [];
  let duplicateCount = 0;
  for (const event of events) {
    if (!isFields(event)) throw new Malformed("events: objects expected");
    const eventId = text(event, "eventId");
    // An accepted id is stored at once, so a repeat within the same batch is a duplicate too. A
    // rejected event isn't stored, so its id can be sent again with valid fields.
    if (world.usage.has(eventId)) duplicateCount += 1;
    else if (!isEvent(event)) rejected.push({ eventId, reason: "EVENT_INVALID" });
    else world.usage.set(eventId, { ...event, staffId: session.staff.staffId });
  }
  // Ten events with two duplicates and one rejected leave seven accepted.
  const acceptedCount = events.length - duplicateCount - rejected.length;
  return { acceptedCount, duplicateCount, rejected };
}

/** Pages of tasks that were sent and can be confirmed as loaded, by the token of their proof. */
const taskLoadsOf = worldPart(() => new Map<string, { phoneSn: string; ids: string[] }>());

/** The proof that goes out with a page of tasks. */
export function taskLoadProof(world: World, phoneSn: string, ids: string[]) {
  const token = randomUUID();
  taskLoadsOf(world).set(token, { phoneSn, ids });
  return { phoneSn, token, ids };
}

function loadReceipt({ world, query, body }: Call) {
  const load = taskLoadsOf(world).get(text(body, "proof"));
  const ids = list(body, "opportunityIds").map(String);
  text(body, "appVersion");
  // A receipt may name just some of the page's ids, but none from outside it. The token stays in
  // the map, so the same receipt can be repeated.
  if (load?.phoneSn !== query.phoneSn || !ids.every((id) => load?.ids.includes(id))) {
    return { accepted: false, reasonCode: "TASK_LOAD_OBSERVATION_INVALID" };
  }
  return { accepted: true, reasonCode: null };
}

export const usage: Handlers = {
  "/api/workphone/usage/event/batch": eventBatch,
  "/api/workphone/tab/task/plan/load-receipt": loadReceipt,
};
