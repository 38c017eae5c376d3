/*
 * Opens the other screens of a contact, each with the route parameters picked from its view.
 * Everything is read from the view at the moment of the press.
 */
import { NavigationService } from "@/core/navigation/NavigationService";
import {
  BIND_CUSTOMER_SCREEN,
  BOUND_CUSTOMERS_SCREEN,
  CHAT_RECORD_MODAL,
  RELATED_GROUPS_SCREEN,
} from "@/core/navigation/routeNames";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackUse } from "@/core/usage/usageTracker";
import { buildMainChatParams } from "./contactDetailPolicy";
import type { ContactView } from "./contactView";

// The ways from the detail to the other screens of its contact.

export function openChat({ friend, contactType, wxContactId }: ContactView): void {
  // The contact's type decides which parameters are passed on: a group gets isGroup and hideCopy,
  // but no wxAccount.
  const params = buildMainChatParams({ ...friend, contactType, wxContactId });
  NavigationService.navigate(CHAT_RECORD_MODAL, params);
}

export function openBinding({ wxContactId, contactType, groupSnapshot, bound }: ContactView): void {
  // The state of the binding as the view showed it, under the name the route expects.
  const params = { wxContactId, contactType, groupSnapshot, sourceBound: bound };
  NavigationService.navigate(BIND_CUSTOMER_SCREEN, params);
}

export function openBoundCustomers(view: ContactView): void {
  const { boundCustomers, boundCount, wxContactId, contactType, groupSnapshot } = view;
  trackUse(UsageFeature.BOUND_CUSTOMERS);
  // The count goes along with the list because it can be higher: the server may count customers
  // that it doesn't list.
  const params = { boundCustomers, boundCount, wxContactId, contactType, groupSnapshot };
  NavigationService.navigate(BOUND_CUSTOMERS_SCREEN, params);
}

export function openRelatedGroups({ wxContactId }: ContactView): void {
  NavigationService.navigate(RELATED_GROUPS_SCREEN, { wxContactId });
}
