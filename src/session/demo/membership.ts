export type ContactId = string | number;

/** Which contacts a list shows: all, the bound ones, or (with any other value) the unbound ones. */
export type BoundFilter = "all" | "bound" | (string & {}) | undefined;

/** A contact's row, as far as the demo looks at it. */
export interface ContactRow {
  wxContactId?: ContactId | null | undefined;
  contactType?: number | null | undefined;
  bound?: boolean | null | undefined;
  boundCustomerCount?: number | null | undefined;
  name?: string | null | undefined;
  wxAccount?: string | null | undefined;
}

/** Whether a contact is bound in the demo, and what the server showed before. */
export interface MembershipOverride {
  wxContactId: ContactId;
  contactType: 1 | 2;
  bound: boolean;
  sourceBound: boolean;
  /** The contact's row, for the tab in which the server doesn't list it. */
  groupSnapshot: ContactRow | undefined;
}

/** 2 is a group; everything else counts as a person. */
export const contactTypeOf = (value: unknown): 1 | 2 => (value === 2 ? 2 : 1);

/** Whether a search would find the contact. */
export const isFoundBy = ({ groupSnapshot }: MembershipOverride, keyword: string): boolean =>
  [groupSnapshot?.name ?? "", groupSnapshot?.wxAccount ?? ""].some((text) =>
    text.toLowerCase().includes(keyword.toLowerCase()),
  );

/** Applies the demo's changes to the server's list. Contacts missing from that list come last. */
export function applyMembership<Row extends ContactRow>(
  list: readonly Row[],
  overrides: readonly MembershipOverride[],
  filter: BoundFilter,
  contactType: 1 | 2,
  keyword: string,
): (Row | ContactRow)[] {
  const byContact = new Map(overrides.map((one) => [String(one.wxContactId), one]));
  const rows = new Map<string, Row | ContactRow>();
  for (const row of list) {
    if (contactTypeOf(row.contactType) !== contactType) continue;
    if (row.wxContactId === null || row.wxContactId === undefined) continue;
    const id = String(row.wxContactId);
    const override = byContact.get(id);
    const shown = override ? changed(row, override) : row;
    if (passes(filter, shown.bound)) rows.set(id, shown);
  }
  for (const [id, override] of byContact) {
    const { groupSnapshot, bound } = override;
    if (!groupSnapshot || rows.has(id) || !passes(filter, bound) || !isFoundBy(override, keyword))
      continue;
    rows.set(id, changed({ ...groupSnapshot, wxContactId: override.wxContactId }, override));
  }
  return [...rows.values()];
}

/** How many customers the contact now has isn't known. */
const changed = <Row extends ContactRow>(row: Row, { bound }: MembershipOverride) => ({
  ...row,
  bound,
  boundCustomerCount: undefined,
});

const passes = (filter: BoundFilter, bound: unknown) =>
  filter === "all" || Boolean(bound) === (filter === "bound");
