/*
 * Drives the store through its public methods against a local server, and checks both the request
 * bodies and the state that is left. Most tests begin with openPage, which returns a connected
 * store with helpers for searching and for reading the request log. The test of closing uses a
 * mock request instead, because it has to dispose the store while an answer is pending. Failures
 * are looked for in the error field, since the store's actions don't reject.
 */
import { expect, it, vi } from "vitest";
import { createPelmarRequests } from "@/session/api/partner";
import { startLocalApp } from "@/testing/localApp";
import { TEST_SERVICE } from "../../../server/handlers/pelmar";
import { pelmarOf } from "../../../server/world/pelmar";
import { PelmarStore } from "./PelmarStore";
import { quoteRequestOf, START_FORM } from "./quoteRequest";

/**
 * A string, because 19 digits are beyond what a number holds exactly: 2^53 is about 9.0e15.
 */
const FIRST_CUSTOMER = "8800000000000010000";

async function openPage(boundCustomerId?: string) {
  const server = await startLocalApp();
  const { requestPelmar } = createPelmarRequests({ isTestBuild: true });
  const store = new PelmarStore(boundCustomerId, requestPelmar);
  await store.connect();
  // Reads the log at the time of the call, so a later call also returns the earlier requests of
  // that operation.
  const sent = (operation: string) =>
    server.requests
      .filter(({ path }) => path === `${TEST_SERVICE}/${operation}`)
      .map(({ body }) => body as Record<string, unknown>);
  const search = (text: string) => {
    store.type("searchText", text);
    return store.searchCustomers();
  };
  return { server, store, sent, search };
}

function first<Row>(found: { items: Row[] } | undefined): Row {
  if (!found?.items[0]) throw new Error("nothing found");
  return found.items[0];
}

it("searches by number or name, and pages the last query", async () => {
  const { store, sent, search } = await openPage();
  await search("  ");
  expect(store.error).toBe("请先输入客户名称或手机号");
  // Trimmed, the first text has 11 digits and is sent as a phone number. The second has 12, so it
  // goes as a name.
  for (const text of [" 13700001000 ", "137000010001", "车行"]) await search(text);
  // Typed but not searched for: the next page must still ask for 车行.
  store.type("searchText", "汽贸");
  // The first call sets busy before it awaits anything, so the second returns at once and page 2
  // is requested a single time.
  await Promise.all([store.moreCustomers(), store.moreCustomers()]);
  expect(sent("customers")).toEqual([
    { customerPhone: "13700001000", pageNum: 1 },
    { customerName: "137000010001", pageNum: 1 },
    { customerName: "车行", pageNum: 1 },
    { customerName: "车行", pageNum: 2 },
  ]);
  expect([store.customers?.items.length, store.customers?.hasNext]).toEqual([27, false]);
});

it("opening a customer starts without orders and filters, and back goes step by step", async () => {
  const { store, sent, search } = await openPage();
  await search("车行");
  await store.openCustomer(first(store.customers));
  expect(sent("orders")).toEqual([]);
  store.type("startCity", " 北京 ");
  await store.searchOrders();
  expect(sent("orders")).toEqual([
    { customerId: FIRST_CUSTOMER, startCity: "北京", endCity: "", pageNum: 1 },
  ]);
  await store.openOrder(first(store.orders));
  // The view is read before the step, so each pair holds where the store was and whether it could
  // go back from there.
  const steps = [1, 2, 3].map(() => [store.view, store.stepBack()]);
  expect(steps.flat()).toEqual(["order", true, "customer", true, "search", false]);

  await store.openCustomer(first(store.customers));
  expect([store.orders, store.startCity]).toEqual([undefined, ""]);
});

it("opens on a bound customer's orders, from where back leaves the page", async () => {
  const { store, sent } = await openPage(FIRST_CUSTOMER);
  // Connecting passes no city fields, whereas searchOrders sends both, even when they are empty.
  expect(sent("orders")).toEqual([{ customerId: FIRST_CUSTOMER, pageNum: 1 }]);
  expect([store.view, store.orders?.items.length, store.stepBack()]).toEqual([
    "customer",
    20,
    false,
  ]);
});

// The context request succeeds here, but connected is part of the same change as the customer, so
// it is lost with it.
it("stays unconnected when the bound customer can't be read", async () => {
  const { store } = await openPage("404");
  expect([store.view, store.error, store.busy]).toEqual(["unconnected", "Pelmar客户不存在", false]);
});

it("sends nothing further once the page has closed", async () => {
  const request = vi.fn().mockResolvedValue({ valid: true });
  const store = new PelmarStore(FIRST_CUSTOMER, request);
  const connecting = store.connect();
  // The context request is still pending here. When it resolves, connect sees the closed stage and
  // skips the customer request, and run discards the change.
  store.dispose();
  await connecting;
  expect([request.mock.calls.length, store.connected]).toEqual([1, false]);
});

it.each([
  [{ code: -1, msg: "Pelmar繁忙" }, "Pelmar繁忙"],
  [{ code: 0, data: { items: {}, schemes: "无" } }, "请求失败，请重试"],
  [{ code: 0 }, "Pelmar服务暂未返回结果"],
])("the answer %j changes nothing but the error", async (envelope, error) => {
  const { server, store, search } = await openPage(FIRST_CUSTOMER);
  await search("车行");
  await store.askForQuote();
  const state = () => [store.customers, store.customer, store.orders, store.quote];
  const before = state();
  for (const operation of ["customers", "orders", "quote"]) {
    // The fault has to last, because two actions use customers and two use orders.
    server.fault(`${TEST_SERVICE}/${operation}`, { envelope, lasting: true });
  }
  // The methods work when taken off the store because autoBind has bound them.
  const { searchCustomers, moreCustomers, searchOrders, moreOrders, askForQuote } = store;
  for (const act of [searchCustomers, moreCustomers, searchOrders, moreOrders, askForQuote]) {
    await act();
    expect([store.error, ...state()]).toEqual([error, ...before]);
  }
});

it("the same input makes one quote, even after a lost answer", async () => {
  const { server, store, sent } = await openPage();
  server.fault(`${TEST_SERVICE}/quote`, { cut: "after" });
  await store.askForQuote();
  expect(store.error).not.toBe("");
  await store.askForQuote();
  // Three decimals fail the form check, which allows two. Nothing is sent, and the remembered
  // request stays the one for 20.
  store.fillIn("vehicleValue", "2.555");
  expect(store.quote).toBeUndefined();
  await store.askForQuote();
  expect(store.error).toBe("请填写起讫城市、6 位区划代码和车辆保额");
  // Trimming makes this the same request as before, so it goes out under the same id and the
  // server still holds one quote.
  store.fillIn("vehicleValue", " 20");
  await store.askForQuote();
  expect(pelmarOf(server.world).quotes).toHaveLength(1);

  store.fillIn("modelStatus", "2");
  await store.askForQuote();
  // Four requests went out, as the attempt with 2.555 sent none. Only the changed modelStatus
  // brought a new id.
  const ids = sent("quote").map((body) => body.quoteRequestId);
  expect(ids.map((id) => id === ids[0])).toEqual([true, true, true, false]);
  expect(sent("quote")[0]).toEqual({
    origin: { cityName: "深圳市", cityCode: "440300" },
    destination: { cityName: "北京市", cityCode: "110100" },
    vehicle: { modelStatus: "1", drivingStatus: "1", vehicleValue: "20" },
    transportPlans: [{ transportMode: "CARRIER", handoverMode: "SELF_SELF" }],
    quoteRequestId: expect.stringMatching(/^QR-\d{13}-[\da-z]{8}$/),
  });
});

// The refused forms have a code of five digits, a blank name and ten digits before the decimal
// point, where nine are allowed. The date passes because its text isn't checked here.
it.each([
  [{ originCode: "44030" }, false],
  [{ destinationName: " " }, false],
  [{ vehicleValue: "1234567890" }, false],
  [{ vehicleValue: "123456789.25" }, true],
  [{ transportDate: "下周" }, true],
])("a quote with %j may be asked for: %s", (change, may) => {
  const check = expect(() => quoteRequestOf({ ...START_FORM, ...change }));
  (may ? check.not : check).toThrow();
});
