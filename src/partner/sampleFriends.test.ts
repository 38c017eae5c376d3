/*
 * Checks the sample customer list and friend detail against a mocked partner service. `serve`
 * answers with three friends and gives bindings to the first alone, so one is bound and two are
 * unbound.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { fetchCustomers } from "@/module/customer/contacts/customersList";
import { requestPelmar } from "@/session/api/partner";
import { getPartnerCustomers, getPartnerFriendDetail } from "./sampleFriends";

vi.mock("@/session/api/partner");

const friends = [
  { wxContactId: "1", nickname: "小leo" },
  { wxContactId: "2", nickname: "Leo" },
  { wxContactId: "3" },
];

/**
 * Any operation other than "fixtures" is answered as a request for bindings.
 */
function serve(bindingsOfFirst: unknown) {
  vi.mocked(requestPelmar).mockImplementation(async (operation, body) => {
    if (operation === "fixtures") return { items: friends };
    return { items: (body as { wxContactId: string }).wxContactId === "1" ? bindingsOfFirst : [] };
  });
}

beforeEach(() => serve([{ customerId: "8" }, { customerId: "9" }]));

const PAGE = { tab: "wx", sort: "lastContactDesc", pageIndex: 1, pageSize: 20 } as const;

// The keyword is trimmed and matched without regard to case. Page 2 of size 2 holds just the third
// friend, while the total stays 3.
it.each([
  [{ filter: "unbound" }, ["2", "3"], 2],
  [{ filter: "bound" }, ["1"], 1],
  [{ searchKeyword: " LEO " }, ["1", "2"], 2],
  [{ filter: "all", pageIndex: 2, pageSize: 2 }, ["3"], 3],
])("%j lists %j of %i, and the counts ignore it", async (request, ids, total) => {
  const { data } = await getPartnerCustomers({ ...PAGE, ...request });
  expect(data.list.map((row) => row.wxContactId)).toEqual(ids);
  expect(data).toMatchObject({ total, boundCount: 1, unboundCount: 2, colleagueCount: 0 });
});

// Goes through `fetchCustomers`, so the empty answers must also satisfy the reader that the
// customers tab uses.
it.each([
  ["group", "bound"],
  ["wx", "colleague"],
  ["wx", "supplier"],
  ["wx", "peer"],
] as const)("the customers tab takes the empty answer for %s, %s", async (tab, filter) => {
  const answer = await fetchCustomers(getPartnerCustomers, { ...PAGE, tab, filter });
  expect(answer).toMatchObject({ list: [], total: 0 });
});

it("fails as a whole when one friend's bindings can't be read", async () => {
  serve(null);
  await expect(getPartnerCustomers(PAGE)).rejects.toThrow();
});

// Ids are compared as text: 2 finds "2", and 4 finds nobody.
it("finds a sample friend by an id given as a number", async () => {
  const { data } = await getPartnerFriendDetail({ wxContactId: 2 });
  expect(data).toEqual({ contactType: 1, wxFriend: friends[1] });
  await expect(getPartnerFriendDetail({ wxContactId: 4 })).rejects.toThrow("该好友样例不可用");
});
