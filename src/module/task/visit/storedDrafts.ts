import { inTurn } from "@/core/async/inTurn";
import { plainTime } from "@/core/date/parse";
import { deviceStorage } from "@/core/platform/storage";
import { isRecord } from "@/core/reading/answer";
import type { ActivityDraft } from "./activityDraft";
import type { ActivityPayload, VisitCustomer } from "./activityPayload";

/** What the employee has typed into a visit form, kept in the phone's storage until it is saved. */

interface DraftPlace extends VisitCustomer {
  actorScope: string;
  /** The stage of the card that the form was opened from; none for the customer as a whole. */
  planTaskRef: string | undefined;
  /** "new", "complete", or the root record of a correction. */
  form: string;
}

export function draftKey(place: DraftPlace): string {
  const { actorScope, wxContactId, customerId, planTaskRef = "customer", form } = place;
  const parts = [actorScope, wxContactId, customerId, planTaskRef, form];
  return `purchase-activity-draft:v2:${JSON.stringify(parts)}`;
}

export const readDraft = (key: string) => inTurn(key, () => storedAt(key));

export const writeDraft = (key: string, draft: ActivityDraft) =>
  inTurn(key, () => deviceStorage.setItem(key, JSON.stringify({ version: 2, draft })));

export const removeDraft = (key: string) => inTurn(key, () => deviceStorage.removeItem(key));

/**
 * A visit that the server has taken must never be offered as a draft again. Its payload doesn't say
 * which form it was typed in, so each is tried; one that holds another visit stays.
 */
export async function forgetDraftsOf(actorScope: string, saved: ActivityPayload): Promise<void> {
  const { wxContactId, customerId, correctionOfRecordRef } = saved;
  if (!wxContactId || !customerId) return;
  const stages = [...saved.taskRefs.map((stage) => stage.planTaskRef), undefined];
  for (const form of correctionOfRecordRef ? [correctionOfRecordRef] : ["new", "complete"]) {
    for (const planTaskRef of stages) {
      const key = draftKey({ actorScope, wxContactId, customerId, planTaskRef, form });
      await inTurn(key, async () => {
        const draft = await storedAt(key);
        if (draft?.content.trim() === saved.content && draft.contactTime === saved.contactTime) {
          await deviceStorage.removeItem(key);
        }
      });
    }
  }
}

type StoredDraft = Pick<ActivityDraft, "content" | "contactTime"> & Partial<ActivityDraft>;

async function storedAt(key: string): Promise<StoredDraft | undefined> {
  const text = await deviceStorage.getItem(key);
  try {
    const { version, draft } = JSON.parse(text ?? "");
    return version === 2 && isUsable(draft) ? draft : undefined;
  } catch {
    return undefined;
  }
}

const OTHER_TEXTS = ["contactChannel", "contactResult", "customerFeedback", "problem", "nextDate"];

const isUsable = (draft: unknown): draft is StoredDraft =>
  isRecord(draft) &&
  [draft.involved, draft.reached, draft.covered].every(Array.isArray) &&
  typeof draft.content === "string" &&
  typeof draft.contactTime === "string" &&
  !Number.isNaN(plainTime(draft.contactTime)) &&
  OTHER_TEXTS.every((name) => draft[name] === undefined || typeof draft[name] === "string");
