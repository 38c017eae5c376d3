import type { ContactIdentity } from "../identity/contactIdentity";

// The customers tab is one flat list. These functions turn its sections into that list's rows.

export type SectionName = "group" | "friend" | "colleague" | "supplier" | "peer";

/** Suppliers have a section for each label, below one header without a label. */
export interface Place {
  section: SectionName;
  label?: string | undefined;
}

type RowContent =
  | { kind: "HEADER"; total: number; expanded: boolean; failed?: boolean }
  | { kind: "CONTACT"; item: ContactIdentity; position: number }
  | { kind: "EMPTY"; searching: boolean }
  | { kind: "LOADING" | "ERROR" | "LOAD_MORE" };

export type CustomerRow = Place & RowContent;

export interface SectionSnapshot {
  contacts: readonly ContactIdentity[];
  total: number;
  /** Its first page or a next one. */
  loading?: boolean;
  error?: Error | null;
  hasMore?: boolean;
}

type Section = SectionSnapshot & { expanded: boolean };

/** A section that is left out has no header either. */
export interface CustomerRowsInput {
  searching: boolean;
  groups: Section;
  friends: Section;
  /** Adds a "load more" row: with sections below them, friends can't page at the list's end. */
  friendInlinePaging: boolean;
  colleagues?: Section | undefined;
  suppliers?:
    | { total: number; expanded: boolean; labels: (Section & { label: string })[] }
    | undefined;
  peers?: Section | undefined;
}

export function buildCustomerRows(input: CustomerRowsInput): CustomerRow[] {
  const { searching, groups, friends, colleagues, suppliers, peers } = input;
  const empty: RowContent[] = [{ kind: "EMPTY", searching }];

  const friendRows = () => {
    if (friends.contacts.length === 0) return buildSectionRows(friends, empty);
    return input.friendInlinePaging ? pagedRows({ ...friends, error: null }) : contactRows(friends);
  };
  /** Suppliers and peers are counted beforehand: where there are none, nothing is asked. */
  const counted = (place: Place, section: Section) =>
    below(place, section, () => (section.total === 0 ? empty : buildSectionRows(section, empty)));

  const rows = [
    below({ section: "group" }, { ...groups, failed: !!groups.error }, () => pagedRows(groups)),
    below({ section: "friend" }, friends, friendRows),
  ];
  if (colleagues) {
    rows.push(
      below({ section: "colleague" }, colleagues, () => buildSectionRows(colleagues, empty)),
    );
  }
  if (suppliers) {
    rows.push(below({ section: "supplier" }, suppliers, () => []));
    for (const one of suppliers.expanded ? suppliers.labels : []) {
      rows.push(counted({ section: "supplier", label: one.label }, one));
    }
  }
  if (peers) rows.push(counted({ section: "peer" }, peers));
  return rows.flat();
}

/** A header, and while it is open what stands below it. */
function below(
  place: Place,
  { total, expanded, failed = false }: { total: number; expanded: boolean; failed?: boolean },
  content: () => RowContent[],
): CustomerRow[] {
  const header: RowContent = { kind: "HEADER", total, expanded, failed };
  return [header, ...(expanded ? content() : [])].map((row) => ({ ...place, ...row }));
}

function buildSectionRows(section: SectionSnapshot, empty: RowContent[]): RowContent[] {
  if (section.contacts.length > 0) return pagedRows(section);
  if (section.loading) return [{ kind: "LOADING" }];
  return section.error ? [{ kind: "ERROR" }] : empty;
}

const contactRows = ({ contacts }: SectionSnapshot): RowContent[] =>
  contacts.map((item, position) => ({ kind: "CONTACT", item, position }));

function pagedRows(section: SectionSnapshot): RowContent[] {
  const { contacts, error, loading, hasMore } = section;
  // Where nothing follows the contacts, a row for their reload would move the sections below.
  const showsLoading = loading && (hasMore || contacts.length === 0);
  const kind = (error && "ERROR") || (showsLoading && "LOADING") || (hasMore && "LOAD_MORE");
  return kind ? [...contactRows(section), { kind }] : contactRows(section);
}

/** A contact can stand under several labels, so a key names the row's place too. */
export function customerRowKey(row: CustomerRow): string {
  const label = row.label === undefined ? "" : `:${row.label}`;
  if (row.kind === "CONTACT") {
    return `${row.section}${label}:${row.item.wxContactId || `#${row.position}`}`;
  }
  return `state:${row.section}-${stateName(row)}${label}`;
}

function stateName(row: CustomerRow): string {
  if (row.kind === "HEADER" && row.label !== undefined) return "group-header";
  if (row.kind === "EMPTY" && row.searching && row.section !== "friend") return "search-empty";
  if (row.kind === "ERROR" && row.section === "group") return "retry";
  return row.kind.toLowerCase().replace("_", "-");
}

/** The list recycles a row's views only for rows of the same type. */
export function customerRowType(row: CustomerRow): string {
  const { kind, section } = row;
  const hasOwnLayout =
    kind === "HEADER" || kind === "CONTACT" || (kind === "EMPTY" && section === "friend");
  return `customer-${section}-${hasOwnLayout ? stateName(row) : "state"}`;
}
