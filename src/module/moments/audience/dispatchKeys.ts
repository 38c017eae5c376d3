import { randomUUID } from "@/core/platform/random";
import { loginCount } from "@/core/storage/login";
import type { MomentsCreateDraft } from "../api";

/**
 * The keys of the materials that were sent and aren't known to be dispatched. Such a material may
 * lie on the phones already, and no refusal says that it doesn't: it goes out again under its key,
 * also from a screen opened anew.
 */
const keys = new Map<string, string>();

const nameOf = (draft: MomentsCreateDraft | undefined) => JSON.stringify([loginCount(), draft]);

export const dispatchKeyFor = (draft: MomentsCreateDraft | undefined): string =>
  keys.get(nameOf(draft)) ?? randomUUID();

/** Gives what forgets the key once the material is dispatched. */
export function keepDispatchKey(draft: MomentsCreateDraft | undefined, key: string): () => void {
  const material = nameOf(draft);
  keys.set(material, key);
  return () => keys.delete(material);
}
