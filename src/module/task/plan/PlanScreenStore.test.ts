import { expect, it, vi } from "vitest";
import { CommonStore } from "@/session/commonStore";
import { taskIdentity } from "@/session/identity";
import { startLocalApp } from "@/testing/localApp";
import { arrangeToday } from "../../../../server/world/plan";
import { PHONES } from "../../../../server/world/sessions";
import { addTask, holderOf, taskRefOf } from "../../../../server/world/tasks";
import { PLAN_SERVICE, planContext } from "../planApi";
import { PlanScreenStore } from "./PlanScreenStore";

vi.mock("@/core/usage/taskLoadReceipts");

it("a sheet whose card has left the list can still save what was changed since", async () => {
  const server = await startLocalApp();
  const staffId = holderOf(server.world, PHONES.first);
  const task = arrangeToday(
    server.world,
    addTask(server.world, { staffId, taskType: "activation" }),
  );
  const identity = taskIdentity(CommonStore.user, PHONES.first);
  const screen = new PlanScreenStore(identity, await planContext(identity));
  const { store } = screen;
  await store.refresh();
  const item = store.itemOf(taskRefOf(task));
  if (item) screen.openSheet(item, "followup");
  const save = (note: string) =>
    screen.sheet &&
    screen.save(screen.sheet, {
      ...{ waitingType: "WAIT_CUSTOMER", nextCheckAt: "2099-01-01T00:00:00.000+08:00" },
      note,
    });

  server.fault(`${PLAN_SERVICE}/followup/save`, { cut: "after" });
  expect(await save("周日再问")).toBe(false);
  await store.refreshVisible();
  await vi.waitFor(() => expect(store.pendingPlanOperations).toEqual([]));
  expect(await save("周一再问")).toBe(false);
  expect(store.feedback).toBe("事项已变化，请核对最新状态后再处理");
  expect(await save("周一再问")).toBe(true);
});
