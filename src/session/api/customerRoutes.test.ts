/*
 * Runs the customer routes with a replaceable relay and store, and checks what is sent and what
 * comes back. It covers both endpoints, users who may not see customers, a failed refresh, and a
 * login that changes while an answer is under way.
 */
import { expect, it } from "vitest";
import { answerCalls } from "@/testing/answerCalls";
import type { SessionRelayResult } from "../relay";
import type { CurrentUser } from "../user";
import { createCustomerRoutes } from "./customerRoutes";

const bff: CurrentUser = {
  contractMode: "V1",
  providerType: "QNDA",
  sessionId: "one",
  capabilities: ["CUSTOMER", "CUSTOMER_SALE_SUMMARY"],
};
const hidden = { code: 0, msg: "success", data: { rows: [], total: 0 }, businessHidden: true };

/**
 * The store is returned with the routes, so that a test can swap `store.user` in the middle of a
 * call.
 */
function routesOf(user: CurrentUser, refresh?: () => Promise<SessionRelayResult>) {
  const store = { user };
  const fresh = async () => ({ status: "fresh" as const, user });
  const relay = { refreshBeforeCapabilityNavigation: refresh ?? fresh };
  return { store, ...createCustomerRoutes({ relay, store }) };
}

it("returns the checked endpoint's rows, with shop and seller as flat fields too", async () => {
  const row = { customerIdText: "1", name: "陈", sellerName: "林" };
  const sent = answerCalls({ code: 0, msg: "", data: { rows: [row], count: 1, total: 1 } });
  const { getR1CustomerListPage, getR1CustomerSaleSummaryPage } = routesOf(bff);
  const { data } = await getR1CustomerListPage({ pageNo: 2, searchToken: "陈" });
  // The row names no shop, so `shopId` comes out as "" rather than undefined.
  expect(data).toMatchObject({
    total: 1,
    rows: [{ customerId: "1", name: "陈", shopId: "", sellerName: "林", seller: { name: "林" } }],
  });
  // With both numbers given, `pageNum` wins and `pageNo` isn't sent. The sale summary on the next
  // line keeps `pageNo`.
  await getR1CustomerListPage({ pageNo: 2, pageNum: 5 });
  await getR1CustomerSaleSummaryPage({ pageNo: 2 });
  expect(sent.map(({ body }) => body)).toEqual([
    { pageNum: 2, searchToken: "陈" },
    { pageNum: 5 },
    { pageNo: 2 },
  ]);
});

it("passes on the older endpoint's answer as it came", async () => {
  const answer = { code: 2, data: { rows: [{ id: 1 }], total: 9 } };
  const sent = answerCalls(answer);
  // Even without capabilities this provider reads from the older endpoint, and its code 2 is
  // returned instead of thrown.
  const { getR1CustomerListPage } = routesOf({ ...bff, providerType: "MVR", capabilities: [] });
  expect(await getR1CustomerListPage({ pageNo: 2 })).toEqual(answer);
  expect(sent[0]?.body).toEqual({ pageNo: 2 });
});

it("sends nothing for a user who may not see customers", async () => {
  const sent = answerCalls({ code: 0 });
  // A discarded refresh stops the call before a route is chosen.
  const discarded = async () => ({ status: "discarded" as const, user: bff });
  expect(await routesOf(bff, discarded).getR1CustomerListPage()).toEqual(hidden);
  const pelmar = routesOf({ ...bff, providerType: "PELMAR" });
  expect(await pelmar.getR1CustomerSaleSummaryPage()).toEqual(hidden);
  expect(sent).toEqual([]);
});

it("still reads after a failed refresh, and fails with the server's message", async () => {
  answerCalls({ code: 3, msg: "维护中", data: { rows: [{}], total: 1 } });
  // A refresh that throws doesn't block the read, so the error that surfaces is the endpoint's and
  // not "offline".
  const routes = routesOf(bff, async () => {
    throw new Error("offline");
  });
  await expect(routes.getR1CustomerListPage()).rejects.toThrow("维护中");
});

it.each([
  { code: 0, data: { rows: [{ customerIdText: "1", name: "陈" }], count: 1 } },
  { code: 3, msg: "维护中" },
])("gives neither rows nor an error to the next login: %j", async (answer) => {
  const routes = routesOf(bff);
  answerCalls(() => {
    // The user changes while the request is under way, so the answer belongs to a login that is
    // gone. The second case shows that its error is held back as well.
    routes.store.user = { ...bff, sessionId: "two" };
    return answer;
  });
  expect(await routes.getR1CustomerListPage()).toEqual(hidden);
});
