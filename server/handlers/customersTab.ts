/*
 * Serves the customers tab, where a person's friends and groups are listed by section, and lets a
 * friend be marked as a colleague or as an ordinary contact. A list call counts the bindings of
 * each contact, applies the search, then picks the section, sorts it and cuts out one page. The
 * same selecting function yields both the rows and the counts beside them. The mark is kept in the
 * contact's identityKind, so a decision moves the friend to another section on the next list call.
 */
import { dateTimeOf } from "../businessTime";
import { type Call, count, type Fields, type Handlers, Malformed, page, Refusal } from "../call";
import { markColleague } from "../world/bindings";
import {
  accountName,
  avatarUrl,
  CONTACT,
  type Contact,
  displayName,
  friendsOf,
  groupsOf,
  isFoundBy,
  SUPPLIER_LABELS,
  wireId,
} from "../world/contacts";
import type { World } from "../world/world";
import { choice, ownContact } from "./contactFields";

const KINDS = { colleague: "COLLEAGUE", supplier: "SUPPLIER", peer: "PEER" } as const;
const BY_BINDING = ["bound", "unbound"] as const;
const FILTERS = [...BY_BINDING, "colleague", "supplier", "peer"] as const;

/**
 * Contacts without a binding are absent from the map instead of standing at 0, so its has method
 * means bound. Two bindings of A and one of B give A 2 and B 1.
 */
function bindingCounts(world: World): Map<string, number> {
  const counts = new Map<string, number>();
  for (const { wxContactId } of world.bindings) {
    counts.set(wxContactId, (counts.get(wxContactId) ?? 0) + 1);
  }
  return counts;
}

function rowOf(world: World, contact: Contact, boundCustomerCount: number): Fields {
  const { contactType, identityKind, identityLabels, accountSlot, wxAccount, mobile } = contact;
  return {
    wxContactId: wireId(contact.wxContactId),
    contactType,
    name: displayName(contact),
    avatar: avatarUrl(world, contact),
    lastDate: dateTimeOf(contact.lastContactAt),
    bound: boundCustomerCount > 0,
    boundCustomerCount,
    colleague: identityKind === "COLLEAGUE",
    identityKind,
    identityLabels,
    accountSlot,
    accountName: accountName(world, contact),
    wxAccount,
    mobile,
  };
}

/** One section's page. Every page carries the counts of all sections, under the same search. */
function list({ world, body, session }: Call) {
  const isGroup = choice(body, "tab", ["wx", "group"]) === "group";
  const filter = choice(body, "filter", isGroup ? BY_BINDING : FILTERS);
  const order = choice(body, "sort", ["lastContactDesc", "lastContactAsc"]).endsWith("Asc")
    ? 1
    : -1;
  const bindings = bindingCounts(world);
  const found = (contacts: Contact[]) => contacts.filter(isFoundBy(body.searchKeyword));
  // Bound and unbound take only contacts without an identityKind, so no friend is in two sections.
  // A colleague with two bindings counts under colleague alone, although his row still says that
  // he is bound.
  const among = (contacts: Contact[], name: (typeof FILTERS)[number]) =>
    contacts.filter(({ identityKind, wxContactId }) =>
      name === "bound" || name === "unbound"
        ? !identityKind && bindings.has(wxContactId) === (name === "bound")
        : identityKind === KINDS[name],
    );
  // Without a label everything passes, so the same function serves the plain list and the count of
  // each label.
  const labelled = (contacts: Contact[], label: unknown) =>
    contacts.filter((one) => label === undefined || one.identityLabels.includes(String(label)));

  // Friends are needed on the group tab as well: the counts below refer to them, also when the
  // rows are groups.
  const friends = found(friendsOf(world, session.staff.staffId));
  const listed = isGroup ? found(groupsOf(world, session.staff.staffId)) : friends;
  // The filter has made a new array, so sorting in place does not disturb the world's own order.
  // With an order of -1 the latest contact comes first.
  const rows = labelled(among(listed, filter), body.identityLabel).sort(
    (a, b) => order * (a.lastContactAt - b.lastContactAt),
  );
  // Taken before the chosen label is applied, so choosing one label does not change the counts of
  // the others.
  const suppliers = among(friends, "supplier");
  return {
    ...(isGroup && { entityType: "group" }),
    total: rows.length,
    list: page(rows, count(body, "pageIndex", 1), count(body, "pageSize", 20)).map((one) =>
      rowOf(world, one, bindings.get(one.wxContactId) ?? 0),
    ),
    boundCount: among(friends, "bound").length,
    unboundCount: among(friends, "unbound").length,
    colleagueCount: among(friends, "colleague").length,
    identityGroups: {
      supplier: {
        configured: true,
        total: suppliers.length,
        labels: SUPPLIER_LABELS.map((label) => ({
          label,
          count: labelled(suppliers, label).length,
        })),
      },
      peer: { configured: true, total: among(friends, "peer").length },
    },
  };
}

function decideColleague(call: Call) {
  const decision = choice(call.body, "decision", ["COLLEAGUE", "NORMAL"]);
  const friend = ownContact(call, call.body.wxContactId);
  if (friend.contactType === CONTACT.group) throw new Malformed("wxContactId: person expected");
  // Suppliers and peers are refused for either decision, so NORMAL cannot wipe out their kind.
  if (friend.identityKind && friend.identityKind !== "COLLEAGUE") {
    throw new Refusal("供应商和同行不能标记为同事");
  }
  // The list reads a missing identityKind as an ordinary friend, so NORMAL removes the field and
  // stores no value of its own. For a friend who has none, this changes nothing.
  if (decision === "COLLEAGUE") markColleague(call.world, friend);
  else delete friend.identityKind;
  return null;
}

export const customersTab: Handlers = {
  "/api/workphone/tab/customers/list": list,
  "/api/workphone/wx-friend/colleague-decision": decideColleague,
};
