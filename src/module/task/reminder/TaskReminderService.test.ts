/*
 * Drives the reminder service through whole runs of the app against a backend made anew for each
 * test, and checks what the phone shows, what the server is told and where a press leads. `newRun`
 * reloads the modules while `server` and `stored` live outside them, so a second run in one test
 * acts as a restart. Faults and phone answers must be set before the step that meets them. The
 * service works in a queue, so a check has to wait for `start`, `foreground` or `rest` first.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { type Backend, createBackend } from "../../../../server/backend";
import { addReminder } from "../../../../server/world/reminders";
import { PHONES, renewSession } from "../../../../server/world/sessions";

const POLL = "/api/workphone/task-reminders/poll";
const SENT = { result: "SENT" };

let server: Backend;
const stored = new Map<string, string>();

// Vitest hoists this above `stored`. That works because the map is read only inside the methods,
// when they are called.
vi.mock("@/core/platform/storage", () => {
  const storage = {
    getItem: async (key: string) => stored.get(key) ?? null,
    setItem: async (key: string, value: string) => void stored.set(key, value),
    removeItem: async (key: string) => void stored.delete(key),
  };
  return { deviceStorage: storage, protectedStorage: storage };
});

beforeEach(() => {
  server = createBackend();
  stored.clear();
});
afterEach(() => void vi.useRealTimers());

/** A new run of the app on the same phone, with the first employee logged in. */
async function newRun() {
  // Gives the service fresh fields and an empty queue. Modules must be imported after this, or the
  // test would hold instances that the service doesn't use.
  vi.resetModules();
  const { connect } = await import("@/testing/localApp");
  const logIn = await connect(server, PHONES.first, server.answer);
  const { envConfig } = await import("@/core/settings/config");
  const { jxFetch } = await import("@/core/http/jxFetch");
  const { inTurn } = await import("@/core/async/inTurn");
  const { NavigationService } = await import("@/core/navigation/NavigationService");
  const { notifications } = await import("@/core/platform/notifications");
  const { workPhone } = await import("@/core/platform/workPhone.web");
  const { CommonStore } = await import("@/session/commonStore");
  const { TaskReminderService: service } = await import("./TaskReminderService");
  // Set before the login, because the service takes an owner only on the configured test or
  // release server.
  jxFetch.setServer(envConfig.testServerUrl);
  logIn();
  vi.spyOn(NavigationService, "isReady").mockReturnValue(true);
  // Queues an empty step under the service's own queue name, so it resolves once the steps queued
  // before it have ended.
  const rest = () => inTurn("task reminders", async () => {});
  return {
    service,
    workPhone,
    CommonStore,
    jxFetch,
    rest,
    displayed: notifications.displayed,
    route: vi.spyOn(NavigationService, "getCurrentRouteName").mockReturnValue("TabData"),
    navigate: vi.spyOn(NavigationService, "navigate"),
    count: (method: string) => workPhone.calls.filter((call) => call.method === method).length,
    start() {
      service.start();
      return rest();
    },
    // The same phone gets a session of the second employee, so the owner's key changes without a
    // logout in between.
    logInColleague() {
      renewSession(server.world, PHONES.first, server.world.staff[1]);
      logIn();
    },
  };
}

async function runWithReminder(lasts?: number) {
  const reminder = addReminder(server.world, PHONES.first, lasts);
  const app = await newRun();
  await app.start();
  // The default keeps the destructuring from throwing when nothing is displayed.
  const [{ data } = { data: {} }] = await app.displayed();
  return { app, reminder, data: data as object };
}

/**
 * Counts over all runs of a test, since they share the server.
 */
const polls = () => server.requests.filter(({ path }) => path === POLL).length;

test("a reminder is shown once but reported at every poll, even after a restart", async () => {
  const { app, reminder } = await runWithReminder();
  await app.service.foreground();
  expect([app.count("show"), app.count("requestPermission")]).toEqual([1, 1]);

  const next = await newRun();
  await next.start();
  expect([next.count("show"), reminder.reports]).toEqual([0, [SENT, SENT, SENT]]);
});

// Command n expires in 60 - n minutes, so the twelve valid ones run from 60 down to 49. The
// upper-case id, the expired command and null are dropped before the limit of ten is applied.
// Commands 0 to 9 remain, and the notification takes its end from the last of them, at 51 minutes,
// not from the longest.
test("the first ten valid commands make one notification, which ends with the last", async () => {
  const command = (n: number, minutes = 60 - n) => ({
    type: "TASK_REMINDER",
    reminderId: `aaaaaaaa-0000-0000-0000-${String(n).padStart(12, "0")}`,
    expiresAt: new Date(Date.now() + minutes * 60_000).toISOString(),
  });
  const valid = Array.from({ length: 12 }, (_, n) => command(n));
  const upperCase = { ...command(20), reminderId: command(20).reminderId.toUpperCase() };
  const commands = [upperCase, command(21, -1), null, ...valid];
  server.fault(POLL, { envelope: { code: 0, data: { scopeRef: "a".repeat(64), commands } } });
  const app = await newRun();
  await app.start();

  expect(await app.displayed()).toMatchObject([{ data: { expiresAt: valid[9]?.expiresAt } }]);
  const reports = server.requests.filter(({ path }) => path.endsWith("reminders/report"));
  expect(reports.map(({ body }) => body)).toEqual(
    valid.slice(0, 10).map(({ reminderId }) => ({ reminderId, ...SENT })),
  );
});

// A failed reminder isn't marked as seen, which is why the second poll shows it and reports SENT
// after FAILED.
test.each([
  ["NOTIFICATIONS_DISABLED", "areAllowed", false, true],
  ["CHANNEL_DISABLED", "isChannelBlocked", true, false],
  ["NOTIFY_FAILED", "show", new Error("no"), undefined],
])("%s is reported, and the reminder tried again", async (reasonCode, method, bad, good) => {
  const reminder = addReminder(server.world);
  const app = await newRun();
  app.workPhone.answer("Notifications", method, bad);
  await app.start();
  expect(await app.displayed()).toEqual([]);

  app.workPhone.answer("Notifications", method, good);
  await app.service.foreground();
  expect(await app.displayed()).toHaveLength(1);
  expect(reminder.reports).toEqual([{ result: "FAILED", reasonCode }, SENT]);
});

test.each(["createChannel", "requestPermission", "areAllowed", "show"])(
  "a logout during %s leaves nothing shown, stored or reported",
  async (method) => {
    const reminder = addReminder(server.world);
    const app = await newRun();
    // The logout happens inside the phone's call. `?? true` then lets that call succeed, so only
    // the owner check after it can stop the delivery. For `show` the notification is already up
    // and has to be cancelled.
    app.workPhone.answer("Notifications", method, () => app.CommonStore.exit() ?? true);
    await app.start();
    expect([await app.displayed(), reminder.reports]).toEqual([[], []]);
    expect([...stored.keys()].join()).not.toContain("task-reminders");
  },
);

test("a reminder that came in the background shows once the app is in the foreground", async () => {
  addReminder(server.world);
  const slow = server.fault(POLL, { hold: true });
  const app = await newRun();
  const starting = app.start();
  // The poll must have reached the server before the app leaves the foreground; otherwise the
  // service would stop before asking.
  await vi.waitFor(() => expect(slow.hits).toBe(1));
  app.workPhone.emit("appState", "background");
  slow.release();
  await starting;
  expect(app.count("show")).toBe(0);

  app.workPhone.emit("appState", "active");
  await app.service.foreground();
  expect(app.count("show")).toBe(1);
});

test("a logout and a lost scope take the notification away", async () => {
  const { app, data } = await runWithReminder();
  server.fault(POLL, { envelope: { code: -1, data: { reasonCode: "BINDING_CHANGED" } } });
  await app.service.foreground();
  // The lost scope leaves this press pending, so `navigate` is checked before the next poll names
  // a scope again.
  app.workPhone.emit("notificationPress", data);
  expect([await app.displayed(), app.navigate.mock.calls]).toEqual([[], []]);

  // A new reminder is needed, as the first is stored as seen and wouldn't be shown again.
  addReminder(server.world);
  await app.service.foreground();
  expect(await app.displayed()).toHaveLength(1);
  app.CommonStore.exit();
  await app.rest();
  expect(await app.displayed()).toEqual([]);
});

// The reminder lasts 9 minutes and the clock moves by 10. `advanceTimersByTimeAsync` fires the
// expiry timer, whereas `setSystemTime` moves the clock without firing it, like a phone asleep,
// which leaves the removal to `foreground`.
test.each(["its timer", "a return to the app"])("%s removes an expired reminder", async (way) => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  const { app } = await runWithReminder(540_000);
  expect(await app.displayed()).toHaveLength(1);
  if (way === "its timer") await vi.advanceTimersByTimeAsync(600_000);
  else {
    vi.setSystemTime(Date.now() + 600_000);
    await app.service.foreground();
  }
  expect(await app.displayed()).toEqual([]);
});

test("a press waits out the login guide and the background, and needs no network", async () => {
  const { app, data } = await runWithReminder();
  // Only the first look at the route finds the login guide, so the press stays pending until
  // `flushPending`. The second flush finds nothing left to open.
  app.route.mockReturnValueOnce("ManagementLoginGuideScreen");
  app.workPhone.emit("notificationPress", data);
  expect(app.navigate).not.toHaveBeenCalled();
  app.service.flushPending();
  app.service.flushPending();
  expect(app.navigate).toHaveBeenCalledTimes(1);

  app.workPhone.emit("appState", "background");
  app.workPhone.emit("notificationPress", data);
  app.workPhone.emit("appState", "active");
  // The poll fails, but the scope is known from the first one, so the failure path still opens the
  // tab.
  server.fault(POLL, { cut: "before" });
  await app.service.foreground();
  expect(app.navigate).toHaveBeenCalledTimes(2);
});

test("the press that launched the app opens the tab, though the polls begin later", async () => {
  const { data } = await runWithReminder();
  const next = await newRun();
  next.workPhone.answer("Notifications", "launchedBy", data);
  // `start` isn't called here: the launching press starts the polling itself, and the tab opens
  // once the poll has named the scope.
  next.service.register();
  await vi.waitFor(() => expect(next.navigate).toHaveBeenCalledTimes(1));
});

// The first two presses are dropped at once. The third waits for the colleague's scope, doesn't
// match it and is discarded. The two polls are one for each employee; the presses add none.
test("a press does nothing for an expired reminder, or another server's or employee's", async () => {
  const { app, data } = await runWithReminder();
  app.workPhone.emit("notificationPress", { ...data, expiresAt: "2020-01-01T00:00:00Z" });
  app.workPhone.emit("notificationPress", { ...data, baseUrl: "https://other.test/workphone" });
  app.logInColleague();
  app.workPhone.emit("notificationPress", data);
  await app.rest();
  expect([app.navigate.mock.calls, await app.displayed(), polls()]).toEqual([[], [], 2]);
});

test("no other server is asked for reminders", async () => {
  const app = await newRun();
  // Changed before `start`, so the service finds no owner and stops before it creates the channel.
  app.jxFetch.setServer("https://other.test/workphone/");
  await app.start();
  expect([polls(), app.count("createChannel")]).toEqual([0, 0]);
});
