import { dateUtils } from "@/core/date/dateUtils";
import { preferenceSummaryText } from "@/module/tags/preferenceTags";
import { isPelmarPartnerBuild, isPelmarTestBuild } from "@/session/api/partner";
import { contactTypeOf } from "@/session/demo/membership";
import { buildWxAccountSource } from "../identity/accountSlot";
import type { ContactIdentity } from "../identity/contactIdentity";
import { metaLine } from "../identity/contactTexts";
import { buildIdentityDetailTitle } from "../identity/identityKind";
import { buildContactDetailPolicy, mergeBoundCustomers } from "./contactDetailPolicy";
import type { FriendDetailParams } from "./routes";
import type { WxFriendDetailStore } from "./WxFriendDetailStore";

const SHOWN_GROUPS = 3;

/**
 * The route's values apply until the record has come. After that the route's colleague mark still
 * applies if the record has none, but the route's identity kind doesn't.
 */
export const policyOf = (
  store: WxFriendDetailStore,
  params: FriendDetailParams,
  bound = store.bound,
) =>
  buildContactDetailPolicy({
    contactType: store.detail?.contactType ?? params.contactType,
    colleague: store.detail?.colleague ?? params.colleague,
    identityKind: (store.detail ?? params).identityKind,
    bound,
    isDemo: store.isDemo,
  });

/** All that the screen shows of a contact, except the portrait, which changes separately. */
export function contactView(
  store: WxFriendDetailStore,
  params: FriendDetailParams,
  providerType: string | undefined,
  /** The contact's row of the customers list, which speaks for the record until that has come. */
  row?: ContactIdentity,
) {
  const { wxContactId, detail } = store;
  // In the partner edition a row's bindings are Pelmar's, which have a card of their own.
  const bound = detail || !row || isPelmarPartnerBuild ? store.bound : row.bound === true;
  const policy = policyOf(store, params, bound);
  const friend = (detail ? detail.wxFriend : friendOf(row)) ?? {};
  const isMvr = providerType === "MVR";
  const isBuyer = !policy.isGroup && !policy.isIdentity;
  const hasAccount = policy.isColleague && Boolean(friend.accountSlot || friend.accountName);
  const boundCustomers = mergeBoundCustomers(store.listedCustomers, store.syntheticCustomer);
  const undone = (detail?.boundCustomers?.length ?? 0) - store.listedCustomers.length;
  return {
    wxContactId,
    detail,
    /** Otherwise nobody has said yet what the contact is. */
    isKnown: Boolean(detail || row),
    friend,
    bound,
    policy,
    isMvr,
    contactType: detail?.contactType ?? params.contactType,
    title: titleOf(policy.identityKind, detail?.identityTitle, bound),
    subLine: metaLine(
      hasAccount && buildWxAccountSource(friend.accountSlot, friend.accountName),
      friend.lastContactDate && `上次联系 ${dateUtils.formatShort(friend.lastContactDate)}`,
    ),
    identityLabels: (detail ?? params).identityLabels ?? [],
    preferenceSummary: isMvr && isBuyer ? preferenceSummaryText(detail?.preference) : "",
    groupSnapshot: snapshotOf(store, params),
    boundCustomers,
    boundCount: Math.max(
      ((detail ?? row)?.boundCustomerCount ?? 0) - undone,
      boundCustomers.length,
    ),
    groups: detail?.groups?.slice(0, SHOWN_GROUPS) ?? [],
    showsPelmarCard:
      isPelmarTestBuild && detail !== null && policy.allowBindAction && !policy.isGroup,
    hasMoreGroups: (detail?.groupTotal ?? 0) > SHOWN_GROUPS,
  };
}

export type ContactView = ReturnType<typeof contactView>;

function titleOf(kind: ContactIdentity["identityKind"], title: string | undefined, bound: boolean) {
  if (kind === "COLLEAGUE") return "同事详情";
  if (kind) return buildIdentityDetailTitle(kind, title);
  return bound ? "客户详情" : "好友详情";
}

function friendOf(row: ContactIdentity = {}) {
  const { name: nickname, lastDate: lastContactDate, ...sameNames } = row;
  return { nickname, lastContactDate, ...sameNames };
}

/** The contact as the customers list shows it, also where the detail wasn't opened from there. */
function snapshotOf({ wxContactId, detail }: WxFriendDetailStore, params: FriendDetailParams) {
  const { nickname, lastContactDate, ...sameNames } = detail?.wxFriend ?? {};
  const contactType = contactTypeOf(detail?.contactType ?? params.contactType);
  const row = { wxContactId, contactType, name: nickname, lastDate: lastContactDate, ...sameNames };
  return params.groupSnapshot ?? row;
}
