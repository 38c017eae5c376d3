/*
 * Asks for one page of a customer section and turns the raw answer into typed fields. The answer
 * has to be a success, then has to show that the server understood the tab or filter, and only
 * then is it read. That check needs the raw rows, because reading drops unusable ones and would
 * hide them.
 */
import type { Envelope } from "@/core/http/jxFetch";
import { refused } from "@/core/log/failure";
import {
  asList,
  asNumber,
  asNumberOrZero,
  asRecord,
  fieldsOf,
  isCount,
  isRecord,
} from "@/core/reading/answer";
import { requireSuccess } from "@/core/reading/success";
import { IS_DEMO } from "@/core/settings/config";
import { asContactIdentity } from "../identity/contactIdentity";
import { normalizeIdentityGroups } from "./identityGroups";

/** The two tabs. */
export type GroupCustomerFilter = "bound" | "unbound";
export type IdentityFilter = "colleague" | "supplier" | "peer";
export type CustomerFilter = GroupCustomerFilter | IdentityFilter;
export type ContactSort = "lastContactDesc" | "lastContactAsc";

export interface CustomersListRequest {
  tab: "wx" | "group";
  filter: CustomerFilter;
  identityLabel?: string;
  searchKeyword?: string;
  sort: ContactSort;
  pageIndex: number;
  pageSize: number;
}

export type RequestCustomers = (request: CustomersListRequest) => Promise<Envelope>;

/**
 * Narrows by exclusion: a filter added to CustomerFilter counts as an identity filter until it is
 * excluded here too.
 */
export const isIdentityFilter = (filter: CustomerFilter): filter is IdentityFilter =>
  filter !== "bound" && filter !== "unbound";

type Fields = Record<string, unknown>;

/**
 * An empty list passes, since every holds for no rows, but a missing list doesn't. A single row
 * that fails refuses the whole page.
 */
const listsPersons = ({ list }: Fields, belongs: (row: Fields) => boolean) =>
  Array.isArray(list) &&
  list.every((row) => isRecord(row) && asNumber(row.contactType) !== 2 && belongs(row));

/**
 * An older server ignores a filter that it doesn't know and sends ordinary friends. What shows that
 * it has understood, and the error when it hasn't:
 */
const CAPABILITIES: Partial<Record<string, [shows: (data: Fields) => boolean, code: string]>> = {
  colleague: [
    (data) => isCount(data.colleagueCount) && listsPersons(data, (row) => row.colleague === true),
    "colleague_customer_capability_required",
  ],
  supplier: [
    (data) => listsPersons(data, (row) => row.identityKind === "SUPPLIER"),
    "identity_customer_capability_required",
  ],
  peer: [
    (data) => listsPersons(data, (row) => row.identityKind === "PEER"),
    "identity_customer_capability_required",
  ],
  group: [(data) => data.entityType === "group", "group_customer_capability_required"],
};

/**
 * Lenient on purpose of the friends' sections: without any data they read as total 0 and an empty
 * list.
 */
const readAnswer = asRecord({
  total: asNumberOrZero,
  list: asList(asContactIdentity),
  boundCount: asNumber,
  unboundCount: asNumber,
  identityGroups: normalizeIdentityGroups,
});

export type CustomersListAnswer = ReturnType<typeof readAnswer>;

/** One page of a section. Fails when the answer isn't of the kind that was asked for. */
export async function fetchCustomers(
  request: RequestCustomers,
  fields: CustomersListRequest,
): Promise<CustomersListAnswer> {
  const answer = requireSuccess(await request(fields));
  const data = fieldsOf(answer.data);
  // The group tab has one check whatever its filter. On the wx tab, bound and unbound have no
  // entry, so their answers pass unchecked.
  const [shows, code = ""] = CAPABILITIES[fields.tab === "group" ? "group" : fields.filter] ?? [];
  if (shows && !shows(data)) throw refused(code, new Error(code));
  // The check above looks only at entityType, so without this a group answer that lacks its list
  // would read as an empty page.
  if (fields.tab === "group" && !Array.isArray(data.list) && !IS_DEMO) {
    throw refused("list", new Error("group_customer_list_required"));
  }
  return readAnswer(data);
}
