import { useFocusEffect } from "@react-navigation/native";
import { useCallback, useEffect, useMemo, useState } from "react";
import { useOwned } from "@/component/useOwned";
import { bindForegroundPolling } from "@/core/async/polling";
import type { GivenParams } from "@/core/navigation/routeTable";
import { asFlag, asId, asNumber, record, withDefault } from "@/core/reading/answer";
import { asIdentityKind, asLabels } from "@/session/api/bff/friends";
import { CommonStore } from "@/session/commonStore";
import { usePresentIdentity } from "@/session/presentIdentity";
import { asContactIdentity } from "../identity/contactIdentity";
import { contactView } from "./contactView";
import { DetailVisit } from "./DetailVisit";
import { portraitPollerFor } from "./portrait/portraitPollerFor";
import type { FriendDetailParams } from "./routes";
import { type RequestFriend, WxFriendDetailStore } from "./WxFriendDetailStore";

/** Without an id the server finds no contact, and the screen shows its failure. */
const readParams = record({
  wxContactId: withDefault(asId, 0),
  contactType: asNumber,
  colleague: asFlag,
  identityKind: asIdentityKind,
  identityLabels: asLabels,
  groupSnapshot: asContactIdentity,
});

/** The same object for the same values, whatever the navigator hands in. */
function useParams(given: GivenParams<"WxFriendDetailScreen">): FriendDetailParams {
  const written = JSON.stringify(readParams(given));
  return useMemo(() => JSON.parse(written), [written]);
}

/**
 * Loads the contact, and keeps it and its portrait fresh while the screen has focus. Call it in an
 * observer.
 */
export function useFriendDetail(
  given: GivenParams<"WxFriendDetailScreen">,
  requestFriend: RequestFriend | undefined,
) {
  const params = useParams(given);
  const identity = usePresentIdentity();
  const visit = useOwned(() => new DetailVisit());
  // biome-ignore lint/correctness/useExhaustiveDependencies: another login starts from nothing
  const store = useMemo(
    () => new WxFriendDetailStore(params.wxContactId, requestFriend),
    [params, requestFriend, identity.sessionId, identity.staffId],
  );
  const { user, lastBindUpdateTime } = CommonStore;
  const [openedAt] = useState(lastBindUpdateTime);
  // A row from before a change of bindings may be wrong by now.
  const row = lastBindUpdateTime === openedAt ? params.groupSnapshot : undefined;
  const view = contactView(store, params, user?.providerType, row);

  const load = useCallback(() => visit.open(store, params), [visit, store, params]);
  useEffect(() => {
    load();
    return store.dispose;
  }, [load, store]);
  useFocusEffect(useCallback(() => visit.focus(store, params), [visit, store, params]));

  const poller = useMemo(() => portraitPollerFor(store, identity), [store, identity]);
  const polls = view.detail !== null && view.policy.showAiPortrait;
  useFocusEffect(
    useCallback(() => (polls ? bindForegroundPolling(poller) : undefined), [polls, poller]),
  );

  return { view, loadFailed: store.loadFailed, load, passOverStamp: visit.passOverStamp };
}
