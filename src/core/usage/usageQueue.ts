import { isCount } from "../reading/answer";
import type { UsageFeature } from "./usageFeature";
import type { UsageNeeds } from "./usageIdentity";

const KEY = "employee_usage_queue_v1";
const MAX_AGE_MS = 86_400_000;
const MAX_EVENTS = 1000;
const MAX_BATCH_EVENTS = 100;
const MAX_BATCH_CHARACTERS = 240 * 1024;

export interface UsageEvent {
  featureCode: UsageFeature;
  /** Ties the outcome of a load or an action to its start. */
  operationId?: string;
  eventStage: "USE" | "RESULT";
  result: "NONE" | "SUCCESS" | "FAILURE";
  eventId: string;
  occurredAt: string;
  /** Stays on the phone. */
  queuedAt: number;
}

type Storage = UsageNeeds["storage"];

/** The stored events, or none if they are unreadable or of another namespace. */
export async function readQueue(storage: Storage, namespace: string): Promise<UsageEvent[]> {
  const text = await storage.getItem(KEY);
  try {
    const stored = JSON.parse(text ?? "{}");
    if (stored.namespace !== namespace || !Array.isArray(stored.events)) return [];
    const oldest = Date.now() - MAX_AGE_MS;
    return stored.events.filter((event: UsageEvent | null) => Number(event?.queuedAt) >= oldest);
  } catch {
    return [];
  }
}

export function writeQueue(
  storage: Storage,
  namespace: string,
  events: UsageEvent[],
): Promise<void> {
  return storage.setItem(KEY, JSON.stringify({ namespace, events: events.slice(-MAX_EVENTS) }));
}

/** The oldest events that fit into one upload, but at least one. */
export function nextBatch(events: UsageEvent[]): UsageEvent[] {
  let characters = 0;
  const candidates = events.slice(0, MAX_BATCH_EVENTS);
  const end = candidates.findIndex((event, index) => {
    characters += JSON.stringify(event).length;
    return index > 0 && characters > MAX_BATCH_CHARACTERS;
  });
  return end < 0 ? candidates : candidates.slice(0, end);
}

/** Whether the server's answer accounts for every event of the batch. */
export function isCompleteUsageAck(answer: unknown, batch: Pick<UsageEvent, "eventId">[]): boolean {
  const { code, data } = (answer ?? {}) as {
    code?: unknown;
    data?: Record<string, unknown> | null;
  };
  const { acceptedCount, duplicateCount, rejected } = data ?? {};
  if (code !== 0 || !isCount(acceptedCount) || !isCount(duplicateCount)) return false;
  if (!Array.isArray(rejected)) return false;

  const sent = new Set<unknown>(batch.map((event) => event.eventId));
  const refused = new Set(rejected.map((entry) => entry?.eventId));
  return (
    acceptedCount + duplicateCount + rejected.length === batch.length &&
    sent.size === batch.length &&
    refused.size === rejected.length &&
    [...refused].every((id) => typeof id === "string" && sent.has(id))
  );
}
