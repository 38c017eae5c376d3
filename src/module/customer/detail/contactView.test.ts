/*
 * Tests what the detail screen gets to show, from the policy's flags to the finished view. Most
 * cases put a prepared answer through a real store and then read the view, so loading, overlay and
 * policy are checked together. The route's parameters are given separately, to show which side
 * wins before and after loading.
 */
import { autorun } from "mobx";
import { expect, it, vi } from "vitest";
import { NavigationService } from "@/core/navigation/NavigationService";
import { DemoOverlays } from "@/session/demo/DemoOverlayStore";
import { answerCalls } from "@/testing/answerCalls";
import { openBoundCustomers } from "./contactActions";
import { buildContactDetailPolicy, buildMainChatParams } from "./contactDetailPolicy";
import { contactView } from "./contactView";
import type { FriendDetailParams } from "./routes";
import { WxFriendDetailStore } from "./WxFriendDetailStore";

vi.mock("@/core/usage/usageTracker");

/**
 * The answer has to be set up before the store asks for it.
 */
async function loaded(data: object, demo?: DemoOverlays) {
  answerCalls({ code: 0, data });
  // Passing undefined selects the constructor's default, here the real request function.
  const store = new WxFriendDetailStore("42", undefined, demo);
  await store.loadDetail();
  return store;
}
const viewOf = (store: WxFriendDetailStore, params: Partial<FriendDetailParams> = {}) =>
  contactView(store, { wxContactId: "42", ...params }, "MVR");

/**
 * Names of flags that go together, joined by spaces, so that the cases below can be put together
 * from them.
 */
const PERSON = "showWxLabels allowWxAccountAction";
const BUYER = "allowPhoneAction allowBindAction";
const PORTRAIT = "showService showTags showAiPortrait";
const CUSTOMER = "showSales showBoundCustomers showRelatedGroups";

// Each case lists all flags that must be true; one too many fails as well. A group ignores the
// colleague mark, and an identity outweighs a binding. The last case shows that the comparison is
// strict: neither the text "2" nor a kind in small letters counts.
it.each([
  [{ contactType: 2, bound: true, colleague: true }, `isGroup showService ${BUYER} ${CUSTOMER}`],
  [{ contactType: 2, isDemo: true }, `isGroup showService ${BUYER}`],
  [{ contactType: 2 }, `isGroup ${BUYER}`],
  [{ colleague: true, identityKind: "SUPPLIER" }, `isColleague isIdentity ${PERSON}`],
  [{ identityKind: "PEER", bound: true, isDemo: true }, `isIdentity ${PERSON}`],
  [{ bound: true }, `${PERSON} ${BUYER} ${PORTRAIT} ${CUSTOMER}`],
  [{ isDemo: true }, `${PERSON} ${BUYER} ${PORTRAIT}`],
  [{ contactType: "2", identityKind: "peer" }, `${PERSON} ${BUYER}`],
])("decides what a contact with %j gets", (facts, flags) => {
  const policy = buildContactDetailPolicy({
    contactType: 1,
    bound: false,
    isDemo: false,
    ...facts,
  });
  // identityKind holds a text or undefined, so comparing with true leaves it out.
  const set = Object.entries(policy).flatMap(([name, value]) => (value === true ? name : []));
  expect(set.sort()).toEqual(flags.split(" ").sort());
});

it("after loading, the route's kind is ignored, and its colleague mark is only a fallback", async () => {
  const supplier = { identityKind: "SUPPLIER", identityLabels: ["面料"] } as const;
  // This store has loaded nothing, so the route's kind gives the title.
  expect(viewOf(new WxFriendDetailStore("42"), supplier).title).toBe("供应商详情");
  const store = await loaded({ wxFriend: { accountSlot: "MAIN", lastContactDate: "2026-03-05" } });
  // The record names no kind, and the route's kind and labels no longer count. The account is left
  // out because it is shown for colleagues only.
  expect(viewOf(store, supplier)).toMatchObject({
    title: "好友详情",
    identityLabels: [],
    subLine: "上次联系 26-03-05",
  });
  expect(viewOf(store, { colleague: true })).toMatchObject({
    title: "同事详情",
    subLine: "主微信 · 上次联系 26-03-05",
  });
  // A false in the record is an answer too and beats the route's mark; only a missing value lets
  // that through. The title also loses its spaces.
  const titled = await loaded({ colleague: false, identityKind: "PEER", identityTitle: " 友商 " });
  expect(viewOf(titled, { colleague: true }).title).toBe("友商详情");
});

it("passes on the contact's row of the list, or one made from its record", async () => {
  const wxFriend = { nickname: "拿货群", avatar: "a.png", lastContactDate: "2026-03-05" };
  const store = await loaded({ contactType: 2, wxFriend });
  // Differs from the record's nickname, so the test can tell which of the two was used.
  const row = { name: "拿货群（东门）" };
  expect(viewOf(store, { groupSnapshot: row }).groupSnapshot).toEqual(row);
  const ids = { wxContactId: "42", contactType: 2 };
  const shown = { name: "拿货群", avatar: "a.png", lastDate: "2026-03-05" };
  expect(viewOf(store).groupSnapshot).toEqual({ ...ids, ...shown });
  // The account is given here on purpose, to show that a group's parameters drop it.
  expect(buildMainChatParams({ ...ids, wxAccount: "g" })).not.toHaveProperty("wxAccount");
});

it("shows three groups, and counts what the server doesn't list", async () => {
  const groups = [1, 2, 3, 4, 5].map((wxUserId) => ({ wxUserId }));
  const view = viewOf(await loaded({ groups, boundCustomers: [{}, {}], boundCustomerCount: 3 }));
  // Five groups are cut to three, but without a groupTotal there are none to announce. The count
  // is the larger of the server's 3 and the 2 listed.
  expect(view).toMatchObject({ groups: { length: 3 }, hasMoreGroups: false, boundCount: 3 });
  const navigate = vi.spyOn(NavigationService, "navigate").mockImplementation(() => {});
  openBoundCustomers(view);
  expect(navigate.mock.lastCall).toMatchObject(["BoundCustomersScreen", { boundCount: 3 }]);
  expect(viewOf(await loaded({ groups, groupTotal: 5 })).hasMoreGroups).toBe(true);
});

it("lays the demo's bindings over the record, each customer once", async () => {
  const demo = new DemoOverlays();
  const boundCustomers = [{ customerWxBindId: 1, customerId: "7" }];
  const store = await loaded({ boundCustomers, boundCustomerCount: 1 }, demo);
  // The ids are numbers here and texts in the record. Customer 7 must still be recognised as the
  // one already listed, so the count stays 1.
  demo.bind(42, 7);
  expect(viewOf(store)).toMatchObject({ title: "客户详情", boundCount: 1 });
  demo.bind(42, 8);
  expect(viewOf(store).boundCount).toBe(2);
  // The server's count of 1 loses the customer that was unbound, which leaves 0. The list still
  // holds customer 8, and the larger number wins: 1.
  demo.unbindByCustomerId("7");
  expect(viewOf(store)).toMatchObject({ boundCount: 1, boundCustomers: [{ customerId: 8 }] });
  demo.unbind(42);
  // The record says bound, but the unbinding in the demo goes first.
  expect((await loaded({ bindingStatus: { bound: true } }, demo)).bound).toBe(false);
});

it("the view isn't computed again for a new portrait", async () => {
  const store = await loaded({ bindingStatus: { bound: true } });
  const seen: unknown[] = [];
  // Both autoruns run once at the start and add the title and undefined. The new portrait may wake
  // only the second, which adds 1. If the view read the portrait, the title would appear twice.
  autorun(() => seen.push(viewOf(store).title));
  autorun(() => seen.push(store.detail?.portrait?.status));
  store.showPortrait({ status: 1 });
  expect(seen).toEqual(["客户详情", undefined, 1]);
});
