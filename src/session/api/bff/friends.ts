import type { Envelope } from "@/core/http/jxFetch";
import { refused } from "@/core/log/failure";
import {
  anything,
  asFlag,
  asId,
  asList,
  asNumber,
  asOptionalRecord,
  asRecord,
  asRows,
  asText,
  asTextOrEmpty,
  type Check,
  type Checked,
  finiteNumber,
  flag,
  type Id,
  isRecord,
  maybe,
  oneOf,
  optional,
  text,
  trimmedText,
} from "@/core/reading/answer";
import { requireSuccess } from "@/core/reading/success";
import { readFrom } from "../request";

// The detail of a WeChat friend and the groups that the friend shares with the employee.

export const IDENTITY_KINDS = ["COLLEAGUE", "SUPPLIER", "PEER"] as const;
export type IdentityKind = (typeof IDENTITY_KINDS)[number];

export const asIdentityKind = maybe(oneOf(IDENTITY_KINDS));
export const asLabels = asList(trimmedText);

const relatedGroups = asRows({
  wxUserId: asTextOrEmpty,
  /** Absent for a group that isn't on this phone: its chat can't be read here. */
  wxContactId: asId,
  nickName: asText,
  avatar: maybe(text),
});
export type RelatedGroup = Checked<typeof relatedGroups>[number];

const salesFigures = { totalOrderCount: asNumber, totalAmount: asNumber, avgAmount: asNumber };

const boundCustomers = asRows({
  /** Negative for a binding that only the demo knows. */
  customerWxBindId: asId,
  customerId: asId,
  customerName: asText,
  mobile: asText,
  ...salesFigures,
  lastOrderDaysAgo: asNumber,
  lastOrderDate: maybe(text),
  debt: asNumber,
});
export type BoundCustomer = Checked<typeof boundCustomers>[number];

const serviceData = asOptionalRecord({
  conversationCount: asNumber,
  totalDurationMinutes: asNumber,
  avgResponseSeconds: asNumber,
});
export type ServiceData = NonNullable<Checked<typeof serviceData>>;

/** What is shown of a portrait. Only the poller's answer is checked in full. */
export interface ShownPortrait {
  status?: number | undefined;
  portraitText?: string | undefined;
  tags?: string[];
  generationState?: string | undefined;
  lastSuccessAt?: string | null | undefined;
  resultOrigin?: string | null | undefined;
}

const portrait: Check<ShownPortrait | null | undefined> = asOptionalRecord({
  status: maybe(finiteNumber),
  portraitText: maybe(text),
  tags: asList(text),
  generationState: maybe(text),
  lastSuccessAt: maybe(text),
  resultOrigin: maybe(text),
});

export const wxFriendFields = {
  nickname: asText,
  avatar: maybe(text),
  wxAccount: asText,
  mobile: asText,
  accountSlot: maybe(text),
  accountName: asText,
  lastContactDate: maybe(text),
};

const friendDetail = asRecord({
  /** 2 is a group chat. */
  contactType: maybe(finiteNumber),
  wxFriend: asOptionalRecord(wxFriendFields),
  bindingStatus: asOptionalRecord({ bound: asFlag }),
  colleague: maybe(flag),
  identityKind: asIdentityKind,
  identityLabels: asLabels,
  /** In the screen's title, in place of the kind's own name. */
  identityTitle: maybe(text),
  bigCustomer: maybe(flag),
  salesData: asOptionalRecord(salesFigures),
  serviceData,
  wxLabels: asLabels,
  portrait,
  /** Passed on unchecked; the preference tags clean it up. */
  preference: anything,
  boundCustomers: optional(boundCustomers),
  /** The server may count more than it lists. */
  boundCustomerCount: asNumber,
  groups: optional(relatedGroups),
  groupTotal: asNumber,
});
export type WxFriendDetailData = Partial<Checked<typeof friendDetail>>;

const groupsPage = asRecord({ list: relatedGroups, total: asNumber, hasMore: maybe(flag) });

/** An answer without data fails, so that it is never taken for a friend of whom nothing is known. */
async function read<Data>(path: string, fields: object, check: Check<Data>) {
  const answer = requireSuccess(await readFrom(`/api/workphone/wx-friend/${path}`, fields));
  if (!isRecord(answer.data)) throw refused("data", new Error("wx_friend_data_required"));
  return { ...answer, data: check(answer.data) };
}

export const getWxFriendDetail = (fields: {
  wxContactId: Id;
}): Promise<Envelope<WxFriendDetailData>> => read("detail", fields, friendDetail);

export const getRelatedGroups = (fields: {
  wxContactId: Id;
  pageIndex: number;
  pageSize: number;
}) => read("related-groups", fields, groupsPage);
