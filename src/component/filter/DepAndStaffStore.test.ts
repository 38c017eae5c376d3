/*
 * Checks how the store loads a department's staff, with a loader passed to the constructor in
 * place of the session's call. The second test keeps each call's answer in its own hands and
 * settles the calls in reverse order.
 */
import { describe, expect, it } from "vitest";
import type { FilterOption } from "../select/option";
import { DepAndStaffStore } from "./DepAndStaffStore";

const ZHANG = { codeValue: 7, codeName: "张三" };
const LI = { codeValue: 8, codeName: "李四" };

describe("a department and its staff", () => {
  it("keeps the default staff while the options load", async () => {
    const defaults = { depId: 12, depName: "销售部", staffId: 7, staffName: "张三" };
    const asked: unknown[] = [];
    const store = new DepAndStaffStore(defaults, async (params) => {
      asked.push(params);
      return [ZHANG, LI];
    });
    await store.getStaffByDepId();
    expect(asked).toEqual([{ depId: 12 }]);
    // Loading replaces only `datas`; the default choice stays in `result`.
    expect(store.staff).toMatchObject({ datas: [ZHANG, LI], result: ZHANG });
  });

  it("never offers the staff of an earlier department", async () => {
    const answers: ((staff: FilterOption[] | Error) => void)[] = [];
    const store = new DepAndStaffStore(
      { depId: 12, staffId: 7, staffName: "张三" },
      () =>
        new Promise((resolve, reject) => {
          // Stored in the order of the calls, so `answers[0]` belongs to department 12.
          answers.push((staff) => (staff instanceof Error ? reject(staff) : resolve(staff)));
        }),
    );
    const first = store.getStaffByDepId();
    store.setDepartment({ id: 13, depName: "仓库" });
    store.clearStaff();
    const second = store.getStaffByDepId();
    expect([store.staffId, store.staff.datas]).toEqual([undefined, []]);
    // The newest call fails, and its error reaches the caller.
    answers[1]?.(new Error("网络未连接"));
    await expect(second).rejects.toThrow("网络未连接");
    // The older answer comes last; it is dropped without an error, so the list stays empty.
    answers[0]?.([ZHANG]);
    await first;
    expect(store.staff.datas).toEqual([]);
  });
});
