/*
 * Checks which answers fetchCustomers refuses, what it keeps of those it accepts, and how raw
 * identity groups are cleaned. No server takes part: the request function resolves at once with
 * the data of the case.
 */
import { expect, it } from "vitest";
import { type CustomerFilter, fetchCustomers } from "./customersList";
import { normalizeIdentityGroups } from "./identityGroups";

/**
 * The name group selects the group tab with the filter bound; any other name is the filter on the
 * wx tab.
 */
const fetched = (section: CustomerFilter | "group", data: unknown) =>
  fetchCustomers(async () => ({ code: 0, data }), {
    ...(section === "group" ? { tab: "group", filter: "bound" } : { tab: "wx", filter: section }),
    sort: "lastContactDesc",
    pageIndex: 1,
    pageSize: 20,
  });

const colleague = { wxContactId: 1, colleague: true };

// Each row breaks one condition: a missing or fractional count, a row without the colleague mark,
// a row of contactType 2, or no list at all.
it.each<[CustomerFilter | "group", unknown, string]>([
  ["colleague", { list: [] }, "colleague"],
  ["colleague", { list: [], colleagueCount: 2.5 }, "colleague"],
  ["colleague", { list: [colleague, { wxContactId: 2 }], colleagueCount: 2 }, "colleague"],
  ["colleague", { list: [{ ...colleague, contactType: 2 }], colleagueCount: 1 }, "colleague"],
  ["supplier", { list: [null] }, "identity"],
  ["supplier", undefined, "identity"],
  ["peer", { list: [{ identityKind: "SUPPLIER" }] }, "identity"],
  ["group", { list: [{ wxContactId: 1, contactType: 2 }] }, "group"],
])("refuses for %s the answer %j", (section, data, kind) =>
  expect(fetched(section, data)).rejects.toThrow(`${kind}_customer_capability_required`),
);

it("accepts an empty section, and keeps whatever is usable among friends", async () => {
  expect((await fetched("colleague", { list: [], colleagueCount: 0 })).list).toEqual([]);
  expect(await fetched("bound", undefined)).toMatchObject({ total: 0, list: [] });
  // The id is above 2^53, so as a number it would lose its last digits; it has to stay text.
  const odd = { wxContactId: "9100000000000000001", name: 88, lastDate: {}, remark: "留着" };
  expect((await fetched("bound", { list: [null, odd] })).list).toEqual([
    {
      wxContactId: odd.wxContactId,
      name: "88",
      remark: "留着",
      contactType: 1,
      identityLabels: [],
    },
  ]);
});

it("cleans the identity groups", () => {
  expect(normalizeIdentityGroups("x")).toBeNull();
  // The second 面料 goes, and its count of 9 with it. The one with a leading blank is another label,
  // and its count "3" is text, so it reads as 0.
  const labels = [
    { label: "面料", count: 2 },
    { label: " " },
    { label: 7 },
    { label: "面料", count: 9 },
    { label: " 面料", count: "3" },
  ];
  expect(normalizeIdentityGroups({ supplier: { configured: "true", total: -1, labels } })).toEqual({
    supplier: {
      configured: false,
      total: 0,
      labels: [
        { label: "面料", count: 2 },
        { label: " 面料", count: 0 },
      ],
    },
    peer: { configured: false, total: 0 },
  });
});
