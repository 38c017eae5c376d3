/*
 * Checks the store and the list of actions without a network. The store gets calls whose answers
 * the test releases itself, so a test can act while a request is still open.
 */
import { expect, it, vi } from "vitest";
import { heldCall } from "@/testing/heldCall";
import type { MomentsDetailResponse } from "../contract";
import { detailActions } from "./detailActions";
import { DETAIL_FAILED, MomentsDetailStore } from "./MomentsDetailStore";

function setUp() {
  const [details, opens] = [heldCall<unknown, object>(), heldCall<unknown, object>()];
  const results: boolean[] = [];
  const applyOpenedUnreadCount = vi.fn();
  // The second argument takes the place of the real calls. The cast is needed because only the
  // members used here are given.
  const store = new MomentsDetailStore({ deliveryId: "7" }, {
    getMomentsDetail: details.call,
    openMomentsDelivery: opens.call,
    trackResultUse: () => "operation",
    trackResult: (_feature: string, _id: string, success: boolean) => results.push(success),
    rootStore: { applyOpenedUnreadCount },
  } as never);
  // The load isn't awaited: it can't end before the test has released an answer.
  store.load();
  return { store, details, opens, results, applyOpenedUnreadCount };
}

it("fails on an answer without data, and marks the delivery opened once it has loaded", async () => {
  const { store, details, opens, results, applyOpenedUnreadCount } = setUp();
  // An answer without data counts as a failure, and its errorCode has to survive on the store.
  await details.answer({ code: 1, errorCode: "MOMENTS_NOT_FOUND" });
  expect(store).toMatchObject({ errorMessage: DETAIL_FAILED, errorCode: "MOMENTS_NOT_FOUND" });
  store.load();
  await details.answer({ data: {} });
  await opens.answer({ data: { unreadCount: 2 } });
  // There is exactly one call for two loads, as the failed one must not mark the delivery opened.
  expect(applyOpenedUnreadCount.mock.calls).toEqual([[2, "7"]]);
  expect([results, store.errorMessage, store.loading]).toEqual([[false, true], "", false]);
});

it("opens nothing and records nothing for a screen that has gone", async () => {
  const { store, details, opens, results } = setUp();
  // Disposing while the request is open makes its answer late. It then changes no state, sends no
  // opening and records no result.
  store.dispose();
  await details.answer({ data: {} });
  expect([store.detail, opens.requests, results]).toEqual([undefined, [], []]);
});

// The second row allows REDISPATCH, which a receiver's role doesn't offer. The third allows USE,
// which needs a delivery.
it.each([
  ["CREATOR", ["COPY_EDIT"], "7", ["复制后编辑"]],
  ["RECEIVER", ["REDISPATCH", "USE"], "7", ["使用这条素材"]],
  ["RECEIVER", ["USE"], undefined, []],
])("a %s who may %j, with the delivery %s, sees %j", (accessRole, allowedActions, id, labels) => {
  const detail = { material: {}, accessRole, allowedActions } as MomentsDetailResponse;
  expect(detailActions(detail, id).map(({ label }) => label)).toEqual(labels);
});
