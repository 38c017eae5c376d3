import { asId, asRecord } from "@/core/reading/answer";
import { asContactIdentity, asContactType } from "../identity/contactIdentity";

/** The contact that a binding screen was opened for. */
export const readContactParams = asRecord({
  wxContactId: asId,
  contactType: asContactType,
  groupSnapshot: asContactIdentity,
});

export type ContactParams = ReturnType<typeof readContactParams>;
