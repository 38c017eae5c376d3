import { asId, asRecord } from "@/core/reading/answer";
import { asContactIdentity, asContactType } from "../identity/contactIdentity";

const read = asRecord({
  wxContactId: asId,
  contactType: asContactType,
  groupSnapshot: asContactIdentity,
});

/** The contact that a binding screen was opened for. */
export function readContactParams(params: unknown) {
  const { wxContactId, contactType, groupSnapshot } = read(params);
  return { wxContactId, contactType, groupSnapshot: contactType === 2 ? groupSnapshot : undefined };
}

export type ContactParams = ReturnType<typeof readContactParams>;
