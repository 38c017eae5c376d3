import { type Call, type Fields, Malformed } from "../../../call";
import { chosenId, whoseOf } from "../../../world/crm/select";

/** What the caller sees of the department and the member that a request names. */
export const chosenStaff = (call: Call, fields: Fields) =>
  whoseOf(call, { depId: chosenId(fields, "depId"), staffId: chosenId(fields, "staffId") });

/** One of some codes, of the same type. */
export function codeIn<Code>(fields: Fields, name: string, codes: readonly Code[]): Code {
  const code = codes.find((one) => one === fields[name]);
  if (code === undefined) throw new Malformed(`${name}: one of ${JSON.stringify(codes)} expected`);
  return code;
}
