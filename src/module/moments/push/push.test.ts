/*
 * Tests the registration of the push client id and the way from a pressed notification to its
 * material. Most tests join a real `PushMessages` to a real `MomentsDeepLinks` and replace only
 * what these two need, so events sent by the fake phone run through both. The last test uses the
 * real needs against a local server.
 */
import { expect, it, onTestFinished, vi } from "vitest";
import { endFirstLook } from "@/core/async/firstLook";
import { workPhone } from "@/core/platform/workPhone.web";
import { CommonStore } from "@/session/commonStore";
import { startLocalApp } from "@/testing/localApp";
import { PushMessages } from "./MessageSvc";
import { MomentsDeepLinks } from "./MomentsDeepLinkSvc";

/**
 * A timer fires after the promise callbacks that are already waiting, so steps that need no timer
 * of their own are done by then.
 */
const settled = () => new Promise((done) => setTimeout(done));
const link = (deliveryId: unknown) => ({ deepLinkType: "MOMENTS_DELIVERY", deliveryId });
const notify = (type: string, fields: object) =>
  workPhone.emit("receiveRemoteNotification", { type, ...fields });

/**
 * `app.sent` logs registrations as "+id" and removals as "-id reason", in the order of the calls.
 */
function setUp(register = async (): Promise<unknown> => true) {
  const app = { route: "AuthLoadingScreen", opened: [] as string[], sent: [] as string[] };
  const onPushHint = vi.fn(async () => {});
  const links = new MomentsDeepLinks({
    sessionChecked: async () => {},
    isInFront: () => true,
    currentRoute: () => app.route,
    openDelivery: (id) => void app.opened.push(id),
    onPushHint,
  });
  const push = new PushMessages({
    register: (cid) => {
      app.sent.push(`+${cid}`);
      return register();
    },
    unregister: async (cid, reason) => app.sent.push(`-${cid} ${reason}`),
    refreshMoments: async () => {},
    links,
  });
  workPhone.answer("PushModule", "getClientId", "A");
  push.listen();
  // The fake phone is shared, so an instance that still listened would also react to the events of
  // later tests.
  onTestFinished(() => push.stop());
  return { app, links, push, onPushHint };
}

it("before a login accepts only presses, and opens the last one's material after it", async () => {
  const { app, links, push, onPushHint } = setUp();
  notify("notificationClicked", link("1"));
  notify("notificationClicked", { payload: JSON.stringify(link("2")) });
  notify("payload", link("3"));
  workPhone.emit("registeClientId", "B");
  await settled();
  // The press on 2 has replaced the one on 1. It stays pending, since the route still belongs to
  // the login.
  expect([app.opened, app.sent, onPushHint.mock.calls]).toEqual([[], [], []]);

  await push.start();
  // A second start must not leave double subscriptions, or the hint below would be counted twice.
  await push.start();
  app.route = "TabTask";
  // Both calls wait for the session check, but the first to go on clears the pending id, so the
  // material opens once.
  await Promise.all([links.flushPending(), links.flushPending()]);
  notify("apns", { payload: link("3") });
  expect(app.opened).toEqual(["2"]);
  expect(onPushHint).toHaveBeenCalledOnce();
  await settled();
});

// The last case has a valid payload, but the event's own `deliveryId` takes precedence, even as
// null.
it.each([
  { payload: "{" },
  { payload: link("01") },
  { payload: link(1) },
  { payload: { ...link("1"), deepLinkType: "TASK" } },
  { payload: link("1"), deliveryId: null },
])("%j isn't a link", (fields) => {
  expect(setUp().links.handleNotification({ type: "notificationClicked", ...fields })).toBe(false);
});

it("unregisters an old client id before it registers the new one", async () => {
  const { app, push } = setUp(() => Promise.reject(new Error("offline")));
  await push.start();
  await settled();
  workPhone.emit("registeClientId", "B");
  notify("cid", { cid: "B" });
  notify("cid", { cid: " " });
  await settled();
  await push.unregister();
  await push.onForeground();
  // The repeated "B" is registered again without a "REBIND", and the blank id is ignored. The
  // logout keeps the id, so the return to the foreground can send it once more.
  expect(app.sent).toEqual(["+A", "-A REBIND", "+B", "+B", "-B LOGOUT", "+B"]);
});

it("lets a login neither wait for the registration nor fail with the push service", async () => {
  const answers: ((value: unknown) => void)[] = [];
  const { app, push } = setUp(() => new Promise((done) => answers.push(done)));
  await push.start();
  await settled();
  // The second start fails at this answer, after it has queued an upload of the known id. That
  // upload is the second "+A", which waits for the first to be answered.
  workPhone.answer("PushModule", "getClientId", new Error("no service"));
  await push.start();
  app.route = "TabTask";
  notify("notificationClicked", link("1"));
  await settled();
  expect(app.opened).toEqual(["1"]);
  while (answers.length > 0) {
    answers.shift()?.(true);
    await settled();
  }
  expect(app.sent).toEqual(["+A", "+A"]);
});

it("registers nobody who has logged out before the delayed registration", async () => {
  const server = await startLocalApp();
  const registrations = () => server.requests.filter(({ path }) => path.endsWith("push/register"));
  workPhone.answer("PushModule", "getClientId", "A");
  const push = new PushMessages();
  onTestFinished(() => push.stop());
  await push.start();
  await settled();
  CommonStore.exit();
  endFirstLook();
  // A registration would load the api module first, so this gives a wrong one the time to show up.
  await vi.dynamicImportSettled();
  expect(registrations()).toEqual([]);

  await startLocalApp(server);
  await push.start();
  // With a session the request does arrive, so the empty list above wasn't due to the filter.
  await vi.waitFor(() => expect(registrations()).not.toEqual([]));
});
