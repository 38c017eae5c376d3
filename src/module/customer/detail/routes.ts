import { WX_FRIEND_DETAIL_SCREEN } from "@/core/navigation/routeNames";
import type { RouteEntry } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";
import type { IdentityKind } from "@/session/api/bff/friends";
import type { ContactIdentity } from "../identity/contactIdentity";

/** What the opener knows of the contact lets the screen begin in the right layout. */
export interface FriendDetailParams {
  wxContactId: Id;
  contactType?: number | undefined;
  colleague?: boolean | undefined;
  identityKind?: IdentityKind | undefined;
  identityLabels?: readonly string[] | undefined;
  /** The contact's row of the customers list, handed on to the binding screens. */
  groupSnapshot?: ContactIdentity | undefined;
}

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    WxFriendDetailScreen: FriendDetailParams;
  }
}

export const friendDetailRoute: RouteEntry<"WxFriendDetailScreen"> = {
  name: WX_FRIEND_DETAIL_SCREEN,
  load: () => import("./WxFriendDetailScreen").then((file) => file.WxFriendDetailScreen),
  getId: ({ params }) => String(params?.wxContactId),
};
