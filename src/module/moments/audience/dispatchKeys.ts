import { randomUUID } from "@/core/platform/random";
import { loginCount } from "@/core/storage/login";
import type { MomentsCreateDraft } from "../api";

/**
 * The idempotency keys of materials that were sent but aren't known to be dispatched. Such a
 * material may be on the phones already, even after a refusal. So it is sent again under the same
 * key, also from a newly opened screen.
 */
const keys = new Map<string, string>();

const nameOf = (draft: MomentsCreateDraft | undefined) => JSON.stringify([loginCount(), draft]);

export const dispatchKeyFor = (draft: MomentsCreateDraft | undefined): string =>
  keys.get(nameOf(draft)) ?? randomUUID();

/** Returns the function that forgets the key. Call it once the material is dispatched. */
export function keepDispatchKey(draft: MomentsCreateDraft | undefined, key: string): () => void {
  const material = nameOf(draft);
  keys.set(material, key);
  return () => keys.delete(material);
}
