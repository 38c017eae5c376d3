import { type Call, type Fields, Malformed, Refusal, text } from "../call";
import { type Contact, findContact } from "../world/contacts";

/** A field that must be one of `values`. */
export function choice<const T>(fields: Fields, name: string, values: readonly T[]): T {
  const value = values.find((one) => one === fields[name]);
  if (value === undefined) throw new Malformed(`${name}: one of ${values.join(", ")} expected`);
  return value;
}

/** An id arrives as a number or as a string. */
export function idText(id: unknown): string {
  if (typeof id !== "string" && typeof id !== "number") throw new Malformed("id expected");
  return String(id);
}

/** The contact, if it is on the caller's own phone: nobody may change another employee's. */
export function ownContact({ world, session }: Call, wxContactId: unknown): Contact {
  const contact = findContact(world, idText(wxContactId));
  if (contact?.staffId !== session.staff.staffId) throw new Refusal("联系人不存在");
  return contact;
}

/** Whether the serial number in the query is the session's. A demo account runs on any phone. */
export const isOwnPhone = ({ query, session }: Call): boolean =>
  text(query, "phoneSn") === session.phoneSn || session.isDemo === true;
