/*
 * Plays the phone's notifications in a browser: the simulated phone answers the calls, while this
 * code draws the banners and keeps the list. The map shown holds each notification until it is
 * pressed, wiped, cancelled or replaced. A press travels as an event from the banner through
 * workPhone to the onPress listeners.
 */
import type { LocalNotification, Notifications } from "./types";
import { workPhone } from "./workPhone.web";

/** The simulated phone's event for a press; its payload is the notification's data. */
const PRESS = "notificationPress";

/** After this the notification is only in the phone's list. */
const BANNER_MS = 8000;

/**
 * The banner is undefined where there is no document; the entry is listed all the same.
 */
const shown = new Map<string, { data: unknown; banner: HTMLElement | undefined }>();

const ask = <Answer>(method: string, ...args: unknown[]) =>
  workPhone.call("Notifications", method, args) as Promise<Answer>;

function remove(id: string): void {
  shown.get(id)?.banner?.remove();
  shown.delete(id);
}

/** Shown at the top of the page, where the user can press or dismiss it. */
function drawBanner({ id, title, body, data }: LocalNotification): HTMLElement | undefined {
  if (typeof document === "undefined") return undefined;
  const button = (text: string, style: string, onPress: () => void) => {
    const element = document.createElement("button");
    element.textContent = text;
    element.style.cssText = `border:0;background:none;color:inherit;font:inherit;cursor:pointer;${style}`;
    element.addEventListener("click", onPress);
    return element;
  };
  const open = button(
    `${title}\n${body}`,
    "flex:1;padding:10px 16px;text-align:left;white-space:pre-line",
    () => {
      // The entry goes first, so listeners no longer find it among the displayed ones.
      remove(id);
      workPhone.emit(PRESS, data);
    },
  );
  const wipe = button("✕", "width:48px", () => remove(id));
  wipe.setAttribute("aria-label", "清除通知");

  const banner = document.createElement("div");
  banner.style.cssText =
    "position:fixed;top:8px;left:8px;right:8px;z-index:9998;max-width:420px;margin:auto;" +
    "display:flex;border-radius:14px;background:#2b3038;color:#fff;font:14px/21px sans-serif;" +
    "box-shadow:0 4px 16px rgba(0,0,0,.25)";
  banner.append(open, wipe);
  document.body.append(banner);
  // Only the banner goes; the entry stays in shown. The timer holds its own element, so it can't
  // remove a newer banner with the same id.
  setTimeout(() => banner.remove(), BANNER_MS);
  return banner;
}

export const notifications: Notifications = {
  createChannel: (id, name) => ask("createChannel", id, name),
  requestPermission: () => ask("requestPermission"),
  areAllowed: () => ask("areAllowed"),
  isChannelBlocked: (id) => ask("isChannelBlocked", id),
  async show(notification) {
    // If the phone rejects, nothing is drawn and an earlier notification stays. Otherwise the old
    // one with this id goes first, or its banner would be left behind.
    await ask("show", notification);
    remove(notification.id);
    shown.set(notification.id, { data: notification.data, banner: drawBanner(notification) });
  },
  displayed: async () => Array.from(shown, ([id, { data }]) => ({ id, data })),
  async cancel(id) {
    await ask("cancel", id);
    remove(id);
  },
  onPress: (listener) => void workPhone.on(PRESS, listener),
  launchedBy: () => ask("launchedBy"),
};
