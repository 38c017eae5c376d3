/*
 * Ties a PortraitPoller to one store and one login. Each turn checks the login, reads the portrait
 * and puts it in the store, and the answer sets the pace of the next turn. When the login, the
 * record or the right to read is gone, the portrait is cleared and polling ends.
 */
import { getContactPortrait, isPortraitReadRevoked } from "@/session/api/bff/portrait";
import type { TaskIdentity } from "@/session/identity";
import { isCurrentIdentity } from "@/session/presentIdentity";
import type { WxFriendDetailStore } from "../WxFriendDetailStore";
import { PortraitPoller } from "./PortraitPoller";
import { isPortraitActive } from "./portraitPresentation";

const real = { read: getContactPortrait, isPresent: isCurrentIdentity };

/** Keeps the portrait of the store's record fresh, for as long as this identity may read it. */
export function portraitPollerFor(
  store: WxFriendDetailStore,
  identity: TaskIdentity,
  { read, isPresent } = real,
) {
  // The false serves both callbacks, as each of them ends the polling with it.
  const clearAndStop = () => {
    store.showPortrait(null);
    return false as const;
  };
  return new PortraitPoller(
    async () => {
      if (!isPresent(identity)) throw new Error("PORTRAIT_SCOPE_INVALID");
      return read(String(store.wxContactId), identity.sessionId, identity.phoneSn);
    },
    ({ data }) => {
      // The login is checked again because it may have changed while the read was running.
      if (!isPresent(identity) || !store.detail || !data?.visible) return clearAndStop();
      store.showPortrait(data.portrait);
      return isPortraitActive(data.portrait) ? "active" : "idle";
    },
    (error) => (isPresent(identity) && !isPortraitReadRevoked(error)) || clearAndStop(),
  );
}
