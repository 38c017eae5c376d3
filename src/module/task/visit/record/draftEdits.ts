import { type ActivityDraft, toggle } from "../../visitModel/activityDraft";
import { isReachedResult } from "../../visitModel/contactCodes";

/** What the form's controls change in a draft, so that stages, marks and ticks always agree. */
export type DraftEdit = Partial<ActivityDraft>;

const isKeyOf = (key: string, planTaskRef: string) =>
  key.startsWith(`${JSON.stringify([planTaskRef]).slice(0, -1)},`);

/** A stage that is no longer involved takes its mark and its ticks with it. */
export const involveOnly = (draft: ActivityDraft, involved: string[]) => ({
  involved,
  reached: draft.reached.filter((ref) => involved.includes(ref)),
  covered: draft.covered.filter((key) => involved.some((ref) => isKeyOf(key, ref))),
});

export function toggleStage(draft: ActivityDraft, planTaskRef: string) {
  const edit = involveOnly(draft, toggle(draft.involved, planTaskRef));
  const isReached = isReachedResult(draft.contactResult) && edit.involved.includes(planTaskRef);
  return isReached ? { ...edit, reached: [...new Set([...edit.reached, planTaskRef])] } : edit;
}

export const communicated = ({ involved }: ActivityDraft): DraftEdit => ({
  contactResult: "COMMUNICATED",
  reached: involved,
});

/** Nothing was talked about, so all that can follow is another try. */
export const notReached = (involved: string[]): DraftEdit => ({
  contactResult: "NOT_REACHED",
  involved,
  reached: [],
  covered: [],
  problem: "",
  waitingType: "APPOINTMENT",
});
