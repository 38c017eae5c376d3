/*
 * Checks that `planChores` waits for the first real screen and sweeps files just once. The plan is
 * remembered in the module, so the four expectations depend on their order.
 */
import { expect, it, onTestFinished, vi } from "vitest";
import { NavigationService } from "@/core/navigation/NavigationService";
import { AUTH_ROUTES, TAB_TASK } from "@/core/navigation/routeNames";
import { planChores } from "./services";

const sweeps = vi.hoisted(() => [vi.fn(), vi.fn()]);
vi.mock("@/module/task/arrears/statement/billFiles", () => ({
  cleanupExpiredArrearsBillFiles: sweeps[0],
}));
vi.mock("@/core/share/momentsMedia", () => ({ removeOldMomentsFiles: sweeps[1] }));

it("sweeps old statements and Moments media once, two seconds after the first screen", async () => {
  // Promises and imports stay real; only the delay is faked.
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  const sweepsAfter = async (route: string, ms: number) => {
    vi.spyOn(NavigationService, "getCurrentRouteName").mockReturnValue(route);
    planChores();
    vi.advanceTimersByTime(ms);
    await vi.dynamicImportSettled();
    return sweeps.map((sweep) => sweep.mock.calls.length);
  };
  expect(await sweepsAfter(AUTH_ROUTES.loading, 5000)).toEqual([0, 0]);
  // This call plans the chores. The next one doesn't restart the delay, so 1999 + 1 ms reaches the
  // 2000.
  expect(await sweepsAfter(TAB_TASK, 1999)).toEqual([0, 0]);
  expect(await sweepsAfter(TAB_TASK, 1)).toEqual([1, 1]);
  expect(await sweepsAfter(TAB_TASK, 5000)).toEqual([1, 1]);
});
