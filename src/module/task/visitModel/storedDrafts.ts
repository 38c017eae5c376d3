import { inTurn } from "@/core/async/inTurn";
import { plainTime } from "@/core/date/parse";
import { deviceStorage } from "@/core/platform/storage";
import { isRecord } from "@/core/reading/answer";
import type { ActivityDraft } from "./activityDraft";
import type { ActivityPayload, VisitCustomer } from "./activityPayload";

// What the employee has typed into a visit form, kept in the phone's storage until it is saved.

interface DraftOwner extends VisitCustomer {
  actorScope: string;
}

interface DraftPlace extends DraftOwner {
  /** The stage of the card that the form was opened from; none for the customer as a whole. */
  planTaskRef: string | undefined;
  /** "new", "complete", or the root record of a correction. */
  form: string;
}

/** The prefix of the keys of all drafts about a customer, whichever form they were typed in. */
function keyStart({ actorScope, wxContactId, customerId }: DraftOwner): string {
  const owner = JSON.stringify([actorScope, wxContactId, customerId]);
  return `purchase-activity-draft:v2:${owner.slice(0, -1)},`;
}

export const draftKey = ({ planTaskRef = "customer", form, ...owner }: DraftPlace): string =>
  keyStart(owner) + JSON.stringify([planTaskRef, form]).slice(1);

export const readDraft = (key: string) => inTurn(key, () => storedAt(key));

export const writeDraft = (key: string, draft: ActivityDraft) =>
  inTurn(key, () => deviceStorage.setItem(key, JSON.stringify({ version: 2, draft })));

/**
 * A visit that the server has taken must never be offered as a draft again. Its payload doesn't say
 * which form it was typed in, nor even the card's stage once the server no longer lists that, so
 * all drafts about the customer are looked at. One that holds another visit stays.
 */
export async function forgetDraftsOf(actorScope: string, saved: ActivityPayload): Promise<void> {
  const { wxContactId, customerId } = saved;
  if (!wxContactId || !customerId) return;
  const start = keyStart({ actorScope, wxContactId, customerId });
  for (const key of await deviceStorage.getAllKeys()) {
    if (!key.startsWith(start)) continue;
    await inTurn(key, async () => {
      const draft = await storedAt(key);
      if (draft?.content.trim() === saved.content && draft.contactTime === saved.contactTime) {
        await deviceStorage.removeItem(key);
      }
    });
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
