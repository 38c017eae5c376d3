/*
 * Keeps receipts in a stored journal for at most a day and posts each until the server has settled
 * it. Recording appends a receipt and then starts the uploader, which takes the oldest one of the
 * present namespace, posts it, removes it once settled and plans its own next run by timer. Each
 * access to the journal happens inside a `usageStep`, so no other step comes between a read and
 * the write based on it. The request runs outside the steps, so recording goes on meanwhile.
 */
import { openJournal } from "../storage/journal";
import { type UsageNeeds, usageNeeds, usageStep } from "./usageIdentity";

const KEY = "employee_task_load_receipts_v1";
const MAX_AGE_MS = 86_400_000;
const MAX_PROOF_LENGTH = 8192;
const MAX_PER_NAMESPACE = 100;
const MAX_RECEIPTS = 200;
const RETRY_MS = 60_000;

/** What the server attaches to a page of tasks. */
export interface TaskLoadProof {
  phoneSn: string;
  token: string;
  ids: string[];
}

export interface TaskLoadReceipt {
  phoneSn: string;
  proof: string;
  opportunityIds: string[];
  appVersion: string;
  queuedAt: number;
}

interface StoredReceipt {
  namespace: string;
  event: TaskLoadReceipt;
}

type ShownId = string | number | null | undefined;

/** Those of the proof's ids whose rows are shown now, in the proof's order. */
export function acceptedTaskIds(
  proofIds: readonly unknown[],
  acceptedIds: readonly ShownId[],
): string[] {
  // Null and undefined go first, as `String` would turn them into the ids "null" and "undefined".
  const accepted = new Set<unknown>(acceptedIds.filter((id) => id != null).map(String));
  return proofIds.filter((id): id is string => accepted.has(id));
}

/**
 * Tells the server which lists of tasks really reached the phone. Receipts of every namespace lie
 * side by side, and only those of the present one are uploaded, one after another.
 */
export function createTaskLoadReceipts({ storage, post }: UsageNeeds = usageNeeds) {
  const journal = openJournal<StoredReceipt>(KEY, { storage, damaged: () => [] });
  let uploading = false;
  // Remembers a call that came while an upload was running.
  let startPending = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function readReceipts(): Promise<StoredReceipt[]> {
    const youngest = Date.now() - MAX_AGE_MS;
    // An entry without a usable `queuedAt` gives NaN, which fails the comparison, so it is dropped
    // like an expired one.
    return (await journal.read()).filter((stored) => Number(stored?.event?.queuedAt) > youngest);
  }

  function recordTaskLoad(
    sessionId: string,
    proof: TaskLoadProof | null | undefined,
    acceptedIds: readonly ShownId[],
  ): void {
    if (!proof?.phoneSn || !proof.token || proof.token.length > MAX_PROOF_LENGTH) return;
    if (!Array.isArray(proof.ids)) return;
    const { phoneSn, token } = proof;
    // Matched before the step waits its turn, so it reflects the rows at the time of the call; an
    // empty result is still recorded.
    const opportunityIds = acceptedTaskIds(proof.ids, acceptedIds);

    const stored = usageStep(async (identity) => {
      if (!identity || identity.sessionId !== sessionId) return;
      const { namespace, version: appVersion } = identity;
      const receipts = await readReceipts();
      const own = receipts.filter((receipt) => receipt.namespace === namespace);
      if (own.some((receipt) => receipt.event.proof === token)) return;
      const event = { phoneSn, proof: token, opportunityIds, appVersion, queuedAt: Date.now() };
      // The present namespace goes last and holds at most 100, so the cut to 200 takes the others
      // first: 150 others and 100 own make 250, of which the 50 oldest others go.
      await journal.write(
        [
          ...receipts.filter((receipt) => receipt.namespace !== namespace),
          ...[...own, { namespace, event }].slice(-MAX_PER_NAMESPACE),
        ].slice(-MAX_RECEIPTS),
      );
    });
    stored.then(uploadTaskLoadReceipts, () => {});
  }

  async function uploadTaskLoadReceipts(): Promise<void> {
    if (uploading) {
      startPending = true;
      return;
    }
    uploading = true;
    startPending = false;
    // A direct call replaces the planned run, so no second timer is left behind.
    clearTimeout(timer);

    let nextIn: number | undefined;
    try {
      const next = await usageStep(async (identity) => {
        const receipts = identity ? await readReceipts() : [];
        const oldest = receipts.find((receipt) => receipt.namespace === identity?.namespace);
        return identity && oldest && { identity, receipt: oldest.event };
      });
      if (next) {
        nextIn = RETRY_MS;
        const { identity, receipt } = next;
        // `queuedAt` stays on the phone and `phoneSn` moves to the query; the rest is the body.
        const { phoneSn, queuedAt, ...body } = receipt;
        const answer = await post(
          identity,
          "/api/workphone/tab/task/plan/load-receipt",
          { sessionId: identity.sessionId, phoneSn },
          body,
        );
        if (isSettled(answer)) nextIn = await remove(identity.namespace, receipt.proof);
      }
    } catch {
      // If a receipt was sent, `nextIn` already plans its retry.
    }
    uploading = false;
    // A planned wait wins over a pending start, so a new receipt doesn't hurry a refused one; the
    // pending start counts when `nextIn` is undefined.
    if (nextIn !== undefined || startPending) {
      timer = setTimeout(uploadTaskLoadReceipts, nextIn ?? 0);
    }
  }

  /** Gives the delay until the next receipt, or nothing when none is left. */
  const remove = (namespace: string, proof: string): Promise<number | undefined> =>
    usageStep(async (identity) => {
      // The login changed during the request: the journal stays as it is, and the run a minute
      // later looks for receipts of the namespace then present.
      if (identity?.namespace !== namespace) return RETRY_MS;
      const isOwn = (receipt: StoredReceipt) => receipt.namespace === namespace;
      const receipts = await readReceipts();
      const left = receipts.filter((receipt) => !isOwn(receipt) || receipt.event.proof !== proof);
      await journal.write(left);
      return left.some(isOwn) ? 0 : undefined;
    });

  return { recordTaskLoad, uploadTaskLoadReceipts };
}

/** Accepted, or refused in a way that no repetition changes. */
function isSettled(answer: unknown): boolean {
  const { code, data } = (answer ?? {}) as {
    code?: unknown;
    data?: { accepted?: unknown; reasonCode?: unknown } | null;
  };
  // The reason code settles a receipt whatever `code` says; other refusals, such as "BUSY", are
  // repeated.
  return (
    (code === 0 && data?.accepted === true) || data?.reasonCode === "TASK_LOAD_OBSERVATION_INVALID"
  );
}

export const { recordTaskLoad, uploadTaskLoadReceipts } = createTaskLoadReceipts();
