import { expect, it, onTestFinished, vi } from "vitest";
import { NavigationService } from "@/core/navigation/NavigationService";
import { AUTH_ROUTES, TAB_TASK } from "@/core/navigation/routeNames";
import { planChores } from "./services";

const sweep = vi.hoisted(() => vi.fn());
vi.mock("@/module/task/arrears/statement/billFiles", () => ({
  cleanupExpiredArrearsBillFiles: sweep,
}));

it("sweeps old statements once, two seconds after the first screen", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  onTestFinished(() => void vi.useRealTimers());
  const sweepsAfter = async (route: string, ms: number) => {
    vi.spyOn(NavigationService, "getCurrentRouteName").mockReturnValue(route);
    planChores();
    vi.advanceTimersByTime(ms);
    await vi.dynamicImportSettled();
    return sweep.mock.calls.length;
  };
  expect(await sweepsAfter(AUTH_ROUTES.loading, 5000)).toBe(0);
  expect(await sweepsAfter(TAB_TASK, 1999)).toBe(0);
  expect(await sweepsAfter(TAB_TASK, 1)).toBe(1);
  expect(await sweepsAfter(TAB_TASK, 5000)).toBe(1);
});
