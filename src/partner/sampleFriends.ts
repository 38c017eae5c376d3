/*
 * Builds customer list pages and friend details from the partner service's fixtures. A list
 * request reads all friends, looks up the bindings of each, and then searches, filters and pages
 * in memory. Nothing is kept between calls.
 */
import { asRows, asText, type Id, record, required } from "@/core/reading/answer";
import { wxFriendFields } from "@/session/api/bff/friends";
import { requestPelmar } from "@/session/api/partner";
import { givenList, readPelmarCustomers } from "@/session/api/pelmarCustomers";

// The partner build has no work phone and so no WeChat. Instead it has the partner service's sample
// friends, in the format that the customers tab and the friend detail expect from the work-phone
// server.

interface PageRequest {
  tab: string;
  filter?: string;
  searchKeyword?: string;
  pageIndex: number;
  pageSize: number;
}

const readFixtures = record({
  items: givenList(asRows({ wxContactId: required(asText), ...wxFriendFields })),
});

const fixtures = async () => readFixtures(await requestPelmar("fixtures")).items;

const envelope = <Data>(data: Data) => ({ code: 0, msg: "", data });

/**
 * Costs one request per friend. A friend without a nickname gets an empty name, which only an
 * empty keyword matches.
 */
async function rowOf({ wxContactId, nickname = "" }: { wxContactId: string; nickname?: string }) {
  const { length } = readPelmarCustomers(await requestPelmar("bindings", { wxContactId })).items;
  const bindings = { bound: length > 0, boundCustomerCount: length };
  return { wxContactId, name: nickname, contactType: 1, ...bindings };
}

export async function getPartnerCustomers(request: PageRequest) {
  const { tab, filter = "all", searchKeyword = "", pageIndex, pageSize } = request;
  if (tab !== "wx" || !["bound", "unbound", "all"].includes(filter)) {
    // For other tabs this is false, and spreading false adds no key.
    const entity = tab === "group" && { entityType: "group" };
    return envelope({ list: [], total: 0, colleagueCount: 0, ...entity });
  }
  // The lookups run side by side, and one failure rejects the whole list, so no friend is shown as
  // unbound by mistake.
  const rows = await Promise.all((await fixtures()).map(rowOf));
  // Counted before search and filter, so the counts stay the same whichever filter is chosen.
  const boundCount = rows.filter((row) => row.bound).length;
  const keyword = searchKeyword.trim().toLowerCase();
  const kept = rows
    .filter((row) => row.name.toLowerCase().includes(keyword))
    .filter((row) => filter === "all" || row.bound === (filter === "bound"));
  // Pages count from 1: page 2 of size 2 takes the rows at indexes 2 and 3. `total` covers all
  // kept rows, not just the page.
  return envelope({
    list: kept.slice((pageIndex - 1) * pageSize, pageIndex * pageSize),
    total: kept.length,
    boundCount,
    unboundCount: rows.length - boundCount,
    colleagueCount: 0,
  });
}

export async function getPartnerFriendDetail({ wxContactId }: { wxContactId: Id }) {
  // The id may come as a number, while fixture ids are text.
  const wxFriend = (await fixtures()).find((one) => one.wxContactId === String(wxContactId));
  if (!wxFriend) throw new Error("该好友样例不可用");
  return envelope({ contactType: 1, wxFriend });
}
