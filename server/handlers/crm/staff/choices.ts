import { type Call, type Fields, Malformed } from "../../../call";
import { chosenId, whoseOf } from "../../../world/crm/select";

/** The requested department or person, as far as the caller may see them: their staff ids. */
export const chosenStaff = (call: Call, fields: Fields) =>
  whoseOf(call, { depId: chosenId(fields, "depId"), staffId: chosenId(fields, "staffId") });

/** A field that must be one of `codes`, and of the same type. */
export function codeIn<Code>(fields: Fields, name: string, codes: readonly Code[]): Code {
  const code = codes.find((one) => one === fields[name]);
  if (code === undefined) throw new Malformed(`${name}: one of ${JSON.stringify(codes)} expected`);
  return code;
}
