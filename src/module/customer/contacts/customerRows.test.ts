/*
 * Checks how buildCustomerRows flattens the sections into one list of rows, and that
 * customerRowKey and customerRowType tell these rows apart. The first test runs all sections at
 * once and compares the complete order. The table after it takes single states, mostly where
 * loading, a failure and existing rows compete.
 */
import { expect, it } from "vitest";
import {
  buildCustomerRows,
  type CustomerRowsInput,
  customerRowKey,
  customerRowType,
} from "./customerRows";

const error = new Error("网络异常");
/**
 * The total follows the number of ids unless more overrides it, which allows states where the two
 * disagree, such as one contact with a total of 0.
 */
const section = (ids: number[], more = {}) => ({
  contacts: ids.map((wxContactId) => ({ wxContactId })),
  total: ids.length,
  expanded: true,
  ...more,
});
const closed = section([], { expanded: false });
/**
 * Colleagues, suppliers and peers are absent unless a case passes them, so they add no header
 * either.
 */
const rowsOf = (input: Partial<CustomerRowsInput>) =>
  buildCustomerRows({
    searching: false,
    groups: closed,
    friends: closed,
    friendInlinePaging: false,
    ...input,
  });
/** Without the headers of groups and friends, which are always there. */
const keysOf = (input: Partial<CustomerRowsInput>) =>
  rowsOf(input)
    .map(customerRowKey)
    .filter((key) => !/^state:(group|friend)-header/.test(key));

// Label B has a contact but a total of 0 and shows the empty search row, so the total decides
// there and not the contacts. Label C is closed and keeps only its header. The peers are counted
// as 3 but have no rows yet, so they show that they are loading.
it("puts the sections in their order, with a key and a type for every row", () => {
  const rows = rowsOf({
    searching: true,
    groups: section([1], { error }),
    friends: section([2], { hasMore: true }),
    friendInlinePaging: true,
    colleagues: section([]),
    suppliers: {
      total: 1,
      expanded: true,
      labels: [
        { label: "A", ...section([4], { hasMore: true }) },
        { label: "B", ...section([4], { total: 0 }) },
        { label: "C", ...section([4], { expanded: false }) },
      ],
    },
    peers: section([], { total: 3, loading: true }),
  });
  // The label is part of a supplier's key, as the same contact may stand under several labels.
  // Types are coarser: they don't carry the label, and a section's loading, empty and load-more
  // rows share one state type.
  expect(rows.map((row) => [customerRowKey(row), customerRowType(row)])).toEqual([
    ["state:group-header", "customer-group-header"],
    ["group:1", "customer-group-contact"],
    ["state:group-retry", "customer-group-state"],
    ["state:friend-header", "customer-friend-header"],
    ["friend:2", "customer-friend-contact"],
    ["state:friend-load-more", "customer-friend-state"],
    ["state:colleague-header", "customer-colleague-header"],
    ["state:colleague-search-empty", "customer-colleague-state"],
    ["state:supplier-header", "customer-supplier-header"],
    ["state:supplier-group-header:A", "customer-supplier-group-header"],
    ["supplier:A:4", "customer-supplier-contact"],
    ["state:supplier-load-more:A", "customer-supplier-state"],
    ["state:supplier-group-header:B", "customer-supplier-group-header"],
    ["state:supplier-search-empty:B", "customer-supplier-state"],
    ["state:supplier-group-header:C", "customer-supplier-group-header"],
    ["state:peer-header", "customer-peer-header"],
    ["state:peer-loading", "customer-peer-state"],
  ]);
});

// The expected keys leave out the two constant headers, so an empty list means that nothing else
// was added. The bound friends have more pages but get no row for it, because friendInlinePaging
// is false by default. With it on, a failed page leads to the same load-more row as before and not
// to an error row. For colleagues, loading and error are both set in two cases, and one existing
// contact is enough to turn the result from loading to error.
it.each<[string, Partial<CustomerRowsInput>, string[]]>([
  ["no groups need no row", { groups: section([]) }, []],
  ["no friends", { friends: section([]) }, ["state:friend-empty"]],
  ["bound friends page in the footer", { friends: section([1], { hasMore: true }) }, ["friend:1"]],
  [
    "a failed page of friends is offered again",
    { friends: section([1], { hasMore: true, error }), friendInlinePaging: true },
    ["friend:1", "state:friend-load-more"],
  ],
  [
    "without rows loading outranks a failure",
    { colleagues: section([], { loading: true, error }) },
    ["state:colleague-header", "state:colleague-loading"],
  ],
  [
    "below rows a failure outranks loading",
    { colleagues: section([1], { loading: true, error }) },
    ["state:colleague-header", "colleague:1", "state:colleague-error"],
  ],
  [
    "closed suppliers hide their labels",
    { suppliers: { total: 1, expanded: false, labels: [{ label: "A", ...section([1]) }] } },
    ["state:supplier-header"],
  ],
])("%s", (_name, input, keys) => expect(keysOf(input)).toEqual(keys));
