/*
 * Runs the store and the picker's loader against a local app, to check how rows of two pages are
 * merged, which form fields go out and whom the picker offers.
 */
import { expect, test } from "vitest";
import { startLocalApp } from "@/testing/localApp";
import { loadLeavers, ResignationListStore } from "./ResignationListStore";

test("a leaver who comes on two pages has one row, and a cleared picker sends nothing", async () => {
  const server = await startLocalApp();
  // The pages overlap on purpose: slice(0, 20) holds ids 1 to 20 and slice(19) holds 20 and 21, so
  // 22 rows come in and 21 must remain.
  const leavers = Array.from({ length: 21 }, (_, n) => ({ staffId: n + 1 }));
  for (const rows of [leavers.slice(0, 20), leavers.slice(19)]) {
    const data = { total: leavers.length, rows };
    server.fault("tq-brivo-dimissionInherit-list", { envelope: { code: 0, data } });
  }
  const store = new ResignationListStore();
  store.select({ depId: 111, staffId: "" });
  await store.reload();
  await store.loadMore();
  expect(store.dataSource).toMatchObject(leavers);
  expect(store.formData()).toEqual({ depId: 111 });
});

test("the picker offers only those who have left, of one department or of all", async () => {
  const { world } = await startLocalApp();
  const left = world.staff.filter(({ hasLeft }) => hasLeft).map(({ name }) => name);
  const offered = async (depId: number | string) =>
    (await loadLeavers({ depId })).map(({ codeName }) => codeName);
  // An empty depId stands for all departments; toEqual also compares the order of the names.
  expect(await offered("")).toEqual(left);
  expect(await offered(1111)).toEqual([]);
});
