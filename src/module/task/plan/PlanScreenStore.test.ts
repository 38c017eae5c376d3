/*
 * Cuts the answer of a follow-up save, settles the open write in one of two ways and saves again
 * from the same sheet. The sheet still holds the item from before the first save, and the two ways
 * differ in what renews it.
 */
import { expect, it, vi } from "vitest";
import { CommonStore } from "@/session/commonStore";
import { taskIdentity } from "@/session/identity";
import { startLocalApp } from "@/testing/localApp";
import { arrangeToday } from "../../../../server/world/plan";
import { PHONES } from "../../../../server/world/sessions";
import { addTask, holderOf, taskRefOf } from "../../../../server/world/tasks";
import { PlanScreenStore } from "./PlanScreenStore";
import { PLAN_SERVICE, planContext } from "./protocol/planApi";
import type { PlanItem } from "./protocol/planItem";

vi.mock("@/core/usage/taskLoadReceipts");

const LATER = { waitingType: "WAIT_CUSTOMER", nextCheckAt: "2099-01-01T00:00:00.000+08:00" };

// The number is how many more saves fail. `refreshVisible` leaves the sheet alone, so the next
// save is refused and only its `catchUp` loads the item anew; `retryPending` already ends with
// `catchUp`, so none is refused.
it.each([
  ["recovery", 1],
  ["notice", 0],
])("after a %s, a sheet whose card has left the list can still save", async (way, refusals) => {
  const { world, fault } = await startLocalApp();
  const staffId = holderOf(world, PHONES.first);
  const task = arrangeToday(world, addTask(world, { staffId, taskType: "activation" }));
  const identity = taskIdentity(CommonStore.user, PHONES.first);
  const screen = new PlanScreenStore(identity, await planContext(identity));
  const { store } = screen;
  await store.refresh();
  const item = store.itemOf(taskRefOf(task)) as PlanItem;
  screen.openSheet(item, "followup");
  // Reads `screen.sheet` at each call, because `catchUp` replaces that object; one kept from the
  // start would still carry the old item.
  const save = (note: string) => screen.sheet && screen.save(screen.sheet, { ...LATER, note });

  fault(`${PLAN_SERVICE}/followup/save`, { cut: "after" });
  expect(await save("周日再问")).toBe(false);
  await (way === "notice" ? screen.retryPending(item) : store.refreshVisible());
  // `refreshVisible` resolves with the refresh, and the recovery beside it may still be running.
  await vi.waitFor(() => expect(store.pendingPlanOperations).toEqual([]));
  for (let n = 0; n < refusals; n += 1) expect(await save("周一再问")).toBe(false);
  expect(await save("周一再问")).toBe(true);
});
