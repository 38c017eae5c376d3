export type ContactId = string | number;

/** Which contacts a list shows: all, the bound ones, or (with any other value) the unbound ones. */
export type BoundFilter = "all" | "bound" | (string & {}) | undefined;

export interface ContactRow {
  wxContactId?: ContactId | null | undefined;
  contactType?: number | null | undefined;
  bound?: boolean | null | undefined;
}

export interface GroupRecord extends ContactRow {
  name?: string | null | undefined;
  avatar?: string | null | undefined;
  lastDate?: string | number | null | undefined;
}

/** What a group's row needs when the server's list lacks it. */
export interface GroupSnapshot {
  wxContactId: ContactId;
  contactType: 2;
  name: string;
  avatar: GroupRecord["avatar"];
  lastDate: GroupRecord["lastDate"];
  bound: boolean;
}

/** Whether a contact is bound in the demo, and what the server showed before. */
export interface MembershipOverride {
  wxContactId: ContactId;
  contactType: 1 | 2;
  bound: boolean;
  sourceBound: boolean;
  /** Only for a group. */
  groupSnapshot: GroupSnapshot | undefined;
}

/** 2 is a group; everything else counts as a person. */
export const contactTypeOf = (value: unknown): 1 | 2 => (value === 2 ? 2 : 1);

export function groupSnapshot(group: GroupRecord | undefined): GroupSnapshot | undefined {
  if (!group?.wxContactId) return undefined;
  const { wxContactId, name, avatar, lastDate, bound } = group;
  return {
    wxContactId,
    contactType: 2,
    name: name ?? "",
    avatar,
    lastDate,
    bound: Boolean(bound),
  };
}

/**
 * Lays the demo's changes over a list of the server. Groups that the server's list lacks come last;
 * persons can't be added, because nothing is known of them here.
 */
export function applyMembership<Row extends ContactRow>(
  list: readonly Row[],
  overrides: readonly MembershipOverride[],
  filter: BoundFilter,
  contactType: 1 | 2,
): (Row | GroupSnapshot)[] {
  const byContact = new Map(overrides.map((one) => [String(one.wxContactId), one]));
  const rows = new Map<string, Row | GroupSnapshot>();
  for (const row of list) {
    if (contactTypeOf(row.contactType) !== contactType) continue;
    if (row.wxContactId === null || row.wxContactId === undefined) continue;
    const id = String(row.wxContactId);
    const override = byContact.get(id);
    const shown = override ? { ...row, bound: override.bound } : row;
    if (passes(filter, shown.bound)) rows.set(id, shown);
  }
  for (const { wxContactId, bound, groupSnapshot: snapshot } of overrides) {
    const id = String(wxContactId);
    if (snapshot && !rows.has(id) && passes(filter, bound)) {
      rows.set(id, { ...snapshot, wxContactId, bound });
    }
  }
  return [...rows.values()];
}

const passes = (filter: BoundFilter, bound: unknown) =>
  filter === "all" || Boolean(bound) === (filter === "bound");
