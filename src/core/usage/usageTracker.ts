import { randomUUID } from "../platform/random";
import { loginCount } from "../storage/login";
import { uploadTaskLoadReceipts } from "./taskLoadReceipts";
import type { UsageFeature } from "./usageFeature";
import { SOURCE_APP, type UsageNeeds, usageNeeds, usageStep } from "./usageIdentity";
import {
  isCompleteUsageAck,
  nextBatch,
  readQueue,
  type UsageEvent,
  writeQueue,
} from "./usageQueue";

const MINUTE_MS = 60_000;
const RETRY_DELAYS_MS = [MINUTE_MS, 5 * MINUTE_MS, 30 * MINUTE_MS, 120 * MINUTE_MS];
const NEXT_BATCH_MS = 1000;

type Timer = ReturnType<typeof setTimeout> | undefined;
type Use = Pick<UsageEvent, "featureCode" | "operationId" | "eventStage" | "result">;

/**
 * Counts which features are used. Events are stored first and uploaded in the background; callers
 * neither wait nor learn of a failure. An upload whose answer got lost is sent again with the same
 * event ids, so the server counts nothing twice.
 */
export function createUsageTracker({ storage, post }: UsageNeeds = usageNeeds) {
  let uploading = false;
  let retries = 0;
  let retryTimer: Timer;
  let nextBatchTimer: Timer;

  function record(use: Use): void {
    const login = loginCount();
    const queued = usageStep(async (identity) => {
      // What was used under one login is never counted for the next.
      if (!identity || login !== loginCount()) return;
      const now = new Date();
      const event: UsageEvent = {
        ...use,
        eventId: randomUUID(),
        occurredAt: now.toISOString(),
        queuedAt: now.getTime(),
      };
      const events = await readQueue(storage, identity.namespace);
      await writeQueue(storage, identity.namespace, [...events, event]);
    });
    queued.then(upload, () => {});
  }

  async function upload(): Promise<void> {
    if (uploading) return;
    uploading = true;
    let goesOn = false;
    try {
      goesOn = await uploadBatch();
    } catch {
      scheduleRetry();
    } finally {
      uploading = false;
    }
    if (!goesOn) return;
    clearTimeout(nextBatchTimer);
    nextBatchTimer = setTimeout(upload, NEXT_BATCH_MS);
  }

  /** Whether there is more to upload. Fails unless the server accounted for the whole batch. */
  async function uploadBatch(): Promise<boolean> {
    const next = await usageStep(async (identity) => {
      const events = identity ? await readQueue(storage, identity.namespace) : [];
      return identity && events.length > 0 ? { identity, batch: nextBatch(events) } : undefined;
    });
    if (!next) return false;

    const { identity, batch } = next;
    const answer = await post(
      identity,
      "/api/workphone/usage/event/batch",
      { sessionId: identity.sessionId },
      {
        schemaVersion: 1,
        sourceApp: SOURCE_APP,
        appVersion: identity.version,
        events: batch.map(({ queuedAt, ...event }) => event),
      },
    );
    if (!isCompleteUsageAck(answer, batch)) throw new Error("The batch is not acknowledged");

    const goesOn = await usageStep(async (present) => {
      if (present?.namespace !== identity.namespace) return true;
      const sent = new Set(batch.map((event) => event.eventId));
      const events = await readQueue(storage, identity.namespace);
      const left = events.filter((event) => !sent.has(event.eventId));
      await writeQueue(storage, identity.namespace, left);
      return left.length > 0;
    });
    retries = 0;
    cancelRetry();
    return goesOn;
  }

  function scheduleRetry(): void {
    if (retryTimer) return;
    retryTimer = setTimeout(() => {
      retryTimer = undefined;
      upload();
    }, RETRY_DELAYS_MS[retries]);
    retries = Math.min(retries + 1, RETRY_DELAYS_MS.length - 1);
  }

  function cancelRetry(): void {
    clearTimeout(retryTimer);
    retryTimer = undefined;
  }

  return {
    trackUse(featureCode: UsageFeature): void {
      record({ featureCode, eventStage: "USE", result: "NONE" });
    },

    /** Gives the operation id with which `trackResult` later tells the outcome. */
    trackResultUse(featureCode: UsageFeature): string {
      const operationId = randomUUID();
      record({ featureCode, operationId, eventStage: "USE", result: "NONE" });
      return operationId;
    },

    trackResult(featureCode: UsageFeature, operationId: string, success: boolean): void {
      if (!operationId) return;
      const result = success ? "SUCCESS" : "FAILURE";
      record({ featureCode, operationId, eventStage: "RESULT", result });
    },

    /** Starts the uploads now, because the app came to the foreground or the network is back. */
    kickUsageUpload(): void {
      uploadTaskLoadReceipts();
      cancelRetry();
      clearTimeout(nextBatchTimer);
      upload();
    },
  };
}

export const { trackUse, trackResultUse, trackResult, kickUsageUpload } = createUsageTracker();
