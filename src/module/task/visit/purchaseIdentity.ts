export const IDENTITY_CHANGED = "当前身份已变化，请重新进入";

/** Call after every `await` of a step that may only act for the login that began it. */
export function demandIdentity(isCurrent: boolean): void {
  if (!isCurrent) throw new Error(IDENTITY_CHANGED);
}
