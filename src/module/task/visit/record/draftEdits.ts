import { type ActivityDraft, toggle } from "../../visitModel/activityDraft";
import { isReachedResult } from "../../visitModel/contactCodes";

/** A change by the form's controls. It keeps `involved`, `reached` and `covered` consistent. */
export type DraftEdit = Partial<ActivityDraft>;

const isKeyOf = (key: string, planTaskRef: string) =>
  key.startsWith(`${JSON.stringify([planTaskRef]).slice(0, -1)},`);

/** A stage that is no longer involved is removed from `reached` and `covered` too. */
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
