import { randomUUID } from "node:crypto";
import type { World } from "./world";

/** What a work phone reported about its use, once for each event id. */
export interface UsageEvent {
  eventId: string;
  featureCode: string;
  eventStage: string;
  result: string;
  operationId?: string;
  occurredAt: string;
  staffId: number;
}

/** A page of tasks that was handed out and may be confirmed as loaded. */
export interface TaskLoad {
  phoneSn: string;
  ids: string[];
  /** The tasks that the phone says it shows. */
  loaded?: string[];
}

/** The proof that goes out with a page of tasks. */
export function taskLoadProof(world: World, phoneSn: string, ids: string[]) {
  const token = randomUUID();
  world.taskLoads.set(token, { phoneSn, ids });
  return { phoneSn, token, ids };
}
