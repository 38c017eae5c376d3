import type { RouteParams } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";
import type { BoundCustomer, IdentityKind } from "@/session/api/bff/friends";
import { isReadonlyIdentityKind } from "../identity/identityKind";

interface PolicyFacts {
  contactType: unknown;
  bound: boolean;
  isDemo: boolean;
  colleague?: boolean | undefined;
  identityKind?: unknown;
}

/** A group has no identity, and the colleague mark wins over every kind. */
function shownIdentity(facts: PolicyFacts): IdentityKind | undefined {
  if (facts.contactType === 2) return undefined;
  if (facts.colleague || facts.identityKind === "COLLEAGUE") return "COLLEAGUE";
  return isReadonlyIdentityKind(facts.identityKind) ? facts.identityKind : undefined;
}

/** What is shown and offered of a contact. Screen, usage events and portrait polling all ask here. */
export function buildContactDetailPolicy(facts: PolicyFacts) {
  const isGroup = facts.contactType === 2;
  const identityKind = shownIdentity(facts);
  const isIdentity = identityKind !== undefined;
  const isCustomer = !isIdentity && facts.bound;
  const showService = !isIdentity && (facts.bound || facts.isDemo);
  return {
    isGroup,
    isColleague: identityKind === "COLLEAGUE",
    isIdentity,
    identityKind,
    showWxLabels: !isGroup,
    showTags: !isGroup && showService,
    showAiPortrait: !isGroup && showService,
    showSales: isCustomer,
    showService,
    showBoundCustomers: isCustomer,
    showRelatedGroups: isCustomer,
    allowWxAccountAction: !isGroup,
    allowPhoneAction: !isIdentity,
    allowBindAction: !isIdentity,
  };
}

interface ChatPartner {
  contactType: unknown;
  wxContactId: Id;
  avatar?: string | undefined;
  nickname?: string | undefined;
  wxAccount?: string | undefined;
}

/** The parameters that open the contact's own conversation. */
export function buildMainChatParams(partner: ChatPartner): RouteParams["ChatRecordModal"] {
  const { wxContactId, avatar, nickname, wxAccount } = partner;
  return partner.contactType === 2
    ? { wxContactId, nickname, avatar, isGroup: true, hideCopy: true }
    : { wxContactId, avatar, nickname, wxAccount };
}

const isSameBinding = (one: BoundCustomer, other: BoundCustomer) =>
  one.customerWxBindId === other.customerWxBindId ||
  (one.customerId !== undefined && String(one.customerId) === String(other.customerId));

/** The server's customers and, once, the one that was bound in the demo. */
export const mergeBoundCustomers = (list: BoundCustomer[], extra?: BoundCustomer) =>
  extra && !list.some((one) => isSameBinding(one, extra)) ? [...list, extra] : list;
