import {
  asFlag,
  asId,
  asList,
  asNumber,
  asOptionalRecord,
  asText,
  type Checked,
  map,
  maybe,
  oneOf,
  text,
} from "@/core/reading/answer";
import { IDENTITY_KINDS } from "@/session/api/bff/friends";
import { contactTypeOf } from "@/session/demo/membership";

/** 1 is a person, 2 a group chat. */
export type ContactType = 1 | 2;

/** Whatever isn't a group is a person. A link sends the type as a string. */
export const asContactType = map(asNumber, contactTypeOf);

/** One WeChat contact, as a row of the customers list and as a route's `groupSnapshot`. */
export const asContactIdentity = asOptionalRecord({
  /** A number or a string: sent back unchanged, compared as a string. */
  wxContactId: asId,
  contactType: asContactType,
  name: asText,
  avatar: maybe(text),
  /** Of the last message, sent or received. */
  lastDate: maybe(text),
  /** To at least one customer of the business system. */
  bound: asFlag,
  boundCustomerCount: asNumber,
  colleague: asFlag,
  identityKind: maybe(oneOf(IDENTITY_KINDS)),
  identityLabels: asList(maybe(text)),
  /** Which of the phone's two WeChat accounts holds the contact. */
  accountSlot: maybe(text),
  accountName: asText,
  wxAccount: asText,
  mobile: asText,
});

export type ContactIdentity = Partial<NonNullable<Checked<typeof asContactIdentity>>>;
