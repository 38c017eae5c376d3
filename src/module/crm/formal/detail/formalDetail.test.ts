/*
 * Runs the detail store against a local server with one new customer, and checks the figures' text
 * separately. Faults set on the server make chosen requests fail or wait, so the tests can see
 * what the store shows before, during and after a request.
 */
import { afterEach, expect, test, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { startLocalApp } from "@/testing/localApp";
import { addCustomer } from "../../../../../server/world/customers";
import { deviceOf, PHONES } from "../../../../../server/world/sessions";
import { figuresOf, productLineOf } from "./customerDetail";
import { FormalDetailStore } from "./FormalDetailStore";

const INFO = "tq-brivo-customer-info";
const STAR = "tq-brivo-interaction-collect";
const UNSTAR = "tq-brivo-interaction-cancelCollect";
const refused = { envelope: { code: -1, msg: "系统繁忙" } };

// The toast is shared by all tests, so one left over would show up in the next test's
// expectations.
afterEach(() => toast.show(""));

async function start() {
  const server = await startLocalApp();
  const { staffId } = deviceOf(server.world, PHONES.first);
  const { customerId } = addCustomer(server.world, { staffId, name: "新店" });
  return { server, store: new FormalDetailStore(customerId) };
}

// A level of 0 is a real one and gives "A", 4 gives "E", and 5 has no letter and gives "-".
// Likewise a count or mode of 0 is shown, while a missing one is left out.
test.each([
  [{}, undefined, "等级：- 小票活跃：-"],
  [{ sysType: 0, revenueLevel: 5, clerkNum: 0 }, undefined, "等级：- 小票活跃：- 店员数：0"],
  [{ sysType: 3, revenueLevel: 0, owingGoods: 0 }, "", "等级：A 小票活跃：- 欠货模式：停用"],
  [
    { sysType: 128, receiptActiveLevel: 4, owingGoods: 1 },
    "Velmot",
    "等级：- 小票活跃：E 欠货模式：启用",
  ],
])("the shop %j", (shop, line, figures) => {
  expect([productLineOf(shop), figuresOf(shop).join(" ")]).toEqual([line, figures]);
});

test("a failed opening says why; a failed reload is silent and keeps what was shown", async () => {
  const { server, store } = await start();
  server.fault(INFO, refused);
  await store.open();
  expect([store.status, toast.current?.text]).toEqual(["failed", "系统繁忙"]);

  // The fault served one request only, so this opening succeeds. The toast is then cleared, or the
  // first failure's text would hide whether the reload stays silent.
  await store.open();
  toast.show("");
  server.fault(INFO, refused);
  await store.loadDetail();
  expect([store.status, store.detailData.name, toast.current]).toEqual(["answered", "新店", null]);
});

test("the star changes at once, locks while it is sent, and silently changes back on a failure", async () => {
  const { server, store } = await start();
  await store.open();
  // Both presses come before any answer. The second is dropped by the lock; otherwise it would
  // take the star back.
  const pressed = [store.toggleCollect(), store.toggleCollect()];
  expect([store.detailData.isCollected, store.isStarring]).toEqual([true, true]);
  await Promise.all(pressed);

  server.fault(UNSTAR, refused);
  const refusedPress = store.toggleCollect();
  expect(store.detailData.isCollected).toBe(false);
  await refusedPress;
  expect([store.detailData.isCollected, toast.current]).toEqual([true, null]);
  // Three presses, but two requests: the locked one never reached the server.
  const stars = server.requests.filter(({ path }) => path.includes("interaction"));
  expect(stars.map(({ path }) => path)).toEqual([STAR, UNSTAR]);
});

test("an answer that was already on its way doesn't reset the star", async () => {
  const { server, store } = await start();
  const held = server.fault(INFO, { hold: true });
  const opening = store.open();
  // The detail request must have reached the server before the star is pressed, or its answer
  // wouldn't be the older one.
  await vi.waitFor(() => expect(held.hits).toBe(1));
  await store.toggleCollect();
  held.release();
  await opening;
  expect(store.detailData).toMatchObject({ name: "新店", isCollected: true });
});
