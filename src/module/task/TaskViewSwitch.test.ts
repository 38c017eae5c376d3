/*
 * Checks which view TaskViewSwitch shows, how it stores a choice and when it loads the plan's
 * context. open builds a switch on fakes: a storage in a Map, an observable login, and a server
 * context that a test can replace, while readPlanContext is the real one. Time is faked too and
 * begins one minute before midnight in UTC+8, which the tests of day changes rely on.
 */
import { observable, runInAction } from "mobx";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { readPlanContext } from "./plan/protocol/planContext";
import { resolveTaskView, TaskViewSwitch, taskViewStorageKey } from "./TaskViewSwitch";

beforeEach(() => void vi.useFakeTimers({ now: Date.parse("2026-03-05T23:59:00+08:00") }));
afterEach(() => void vi.useRealTimers());

/**
 * Lets pending promises run without moving the clock.
 */
const settled = () => vi.advanceTimersByTimeAsync(0);

function open() {
  const stored = new Map<string, string>();
  // Observable, so that a change of staffId reaches the switch without a call.
  const login = observable({ sessionId: "s", phoneSn: "p", staffId: "1" });
  const server = { context: {} as object };
  // The actorRef follows the login unless a test's context overrides it.
  const planContext = vi.fn(async () =>
    readPlanContext({ tenantRef: "t", actorRef: login.staffId, ...server.context }),
  );
  const storage = {
    getItem: async (key: string) => stored.get(key) ?? null,
    setItem: vi.fn(async (key: string, text: string) => void stored.set(key, text)),
    removeItem: async () => {},
    getAllKeys: async () => [],
  };
  const views = new TaskViewSwitch({ planContext, storage, identity: () => ({ ...login }) });
  const logIn = (staffId: string) => runInAction(() => Object.assign(login, { staffId }));
  const loadWith = (context: object) => {
    server.context = context;
    return views.load();
  };
  return { views, stored, storage, planContext, logIn, loadWith };
}

// A stored choice counts only if it is NEW or OLD. Otherwise the default decides, and without one
// the view is OLD.
it.each([
  ["NEW", "OLD", "NEW"],
  ["OLD", "NEW", "OLD"],
  ["other", "NEW", "NEW"],
  [null, undefined, "OLD"],
])("stored %s with the default %s gives %s", (stored, defaultView, view) => {
  expect(resolveTaskView(stored, defaultView)).toBe(view);
});

it("keeps a choice for its employee, and leaves it alone while the plan isn't offered", async () => {
  const { views, stored, logIn, loadWith } = open();
  await views.load();
  await views.switchView();
  expect([...stored]).toEqual([[taskViewStorageKey("t", "1"), "NEW"]]);

  logIn("2");
  // The first employee's context and choice stop counting at once, before the next load.
  expect(views).toMatchObject({ view: "OLD", isPlanAvailable: false });
  await views.load();
  expect(views).toMatchObject({ view: "OLD", isPlanAvailable: true });

  logIn("1");
  // The empty actorRef is no error while the plan isn't offered, and switchView then stores
  // nothing: the earlier NEW is back once the plan is offered again.
  await loadWith({ capabilities: { taskPlan: false }, actorRef: "" });
  await views.switchView();
  expect(views).toMatchObject({ view: "OLD", isPlanAvailable: false, error: "" });
  await loadWith({});
  expect(views.view).toBe("NEW");
});

it.each([{ actorRef: "" }, { tenantRef: "x".repeat(512) }])(
  "offers no plan whose writes can't be recorded, and keeps an earlier context",
  async (broken) => {
    const { views, loadWith } = open();
    // With no earlier context, the broken one can't even bring its default NEW into effect.
    // Further down, a good context stays in use while the error shows.
    await loadWith({ ...broken, defaultView: "NEW" });
    expect(views).toMatchObject({ view: "OLD", error: "新版状态暂不可用，点击重试" });
    await loadWith({ defaultView: "NEW" });
    expect(views).toMatchObject({ view: "NEW", error: "" });
    await loadWith(broken);
    expect(views).toMatchObject({ view: "NEW", error: "新版状态暂不可用，点击重试" });
  },
);

it("a choice that can't be saved still applies, and its banner retries the save", async () => {
  const { views, stored, storage } = open();
  await views.load();
  storage.setItem.mockRejectedValueOnce(new Error("full"));
  await views.switchView();
  expect(views).toMatchObject({ view: "NEW", error: "切换偏好保存失败，请重试" });
  await views.retry();
  expect([views.view, views.error, ...stored.values()]).toEqual(["NEW", "", "NEW"]);
});

it("the last of two quick choices is stored, and the first one's failure is hidden", async () => {
  const { views, stored, storage } = open();
  await views.load();
  // The first write takes 10 ms, stores NEW and then fails. OLD can only end up stored if the
  // second write waits for the first.
  storage.setItem.mockImplementationOnce(async (key, text) => {
    await new Promise((resolve) => setTimeout(resolve, 10));
    stored.set(key, text);
    throw new Error("late");
  });
  views.switchView();
  views.switchView();
  await vi.advanceTimersByTimeAsync(10);
  expect([views.view, views.error, ...stored.values()]).toEqual(["OLD", "", "OLD"]);
});

it("loads at midnight in UTC+8, but only with the focus", async () => {
  const { views, planContext } = open();
  const blur = views.focus();
  const stop = views.followDays();
  // One millisecond short of midnight: so far only the load from the focus has run.
  await vi.advanceTimersByTimeAsync(59_999);
  expect(planContext).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(1);
  expect(views).toMatchObject({ businessDay: "2026-03-06", isPlanAvailable: true });
  blur();
  // A whole day passes without the focus, so the midnight at its end loads nothing.
  await vi.advanceTimersByTimeAsync(86_400_000);
  expect(planContext).toHaveBeenCalledTimes(2);

  // Yesterday's button doesn't switch: it loads.
  await views.switchView();
  expect(views).toMatchObject({ businessDay: "2026-03-07", view: "OLD", isPlanAvailable: true });
  stop();
});

it.each(["blur", "login", "midnight"])("drops a context that comes after a %s", async (event) => {
  const { views, logIn } = open();
  const blur = views.focus();
  if (event === "blur") blur();
  if (event === "login") logIn("2");
  // Moves the clock to the next day without firing timers, so the context arrives for a day that
  // is already over.
  if (event === "midnight") vi.setSystemTime(Date.now() + 60_000);
  await settled();
  expect(views).toMatchObject({ context: undefined, error: "" });
});
