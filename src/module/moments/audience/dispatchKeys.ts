import { JxError, NetErrorType } from "@/core/http/jxFetch";
import { randomUUID } from "@/core/platform/random";
import { loginCount } from "@/core/storage/login";
import type { MomentsCreateDraft } from "../api";

/**
 * The keys of dispatches that the server hasn't answered, by their materials. Such a material may
 * lie on the phones already: it goes out again under its key, also from a screen opened anew.
 */
const unanswered = new Map<string, string>();

const nameOf = (draft: MomentsCreateDraft | undefined) => JSON.stringify([loginCount(), draft]);

const isRefusal = (error: unknown) =>
  error instanceof JxError && error.type === NetErrorType.BusinessError;

export const dispatchKeyFor = (draft: MomentsCreateDraft | undefined): string =>
  unanswered.get(nameOf(draft)) ?? randomUUID();

/** Remembers the key until the server has answered. Gives the outcome of `sending`. */
export async function underDispatchKey<T>(
  key: string,
  draft: MomentsCreateDraft | undefined,
  sending: Promise<T>,
): Promise<T> {
  const material = nameOf(draft);
  unanswered.set(material, key);
  if (await sending.then(() => true, isRefusal)) unanswered.delete(material);
  return sending;
}
