import { isRecord } from "@/core/answer";
import type { Envelope } from "@/core/http/jxFetch";
import { post } from "../request";

/** The detail of a WeChat friend and the groups that the friend shares with the employee. */

export const IDENTITY_KINDS = ["COLLEAGUE", "SUPPLIER", "PEER"] as const;
export type IdentityKind = (typeof IDENTITY_KINDS)[number];

type Fields = Record<string, unknown>;

/** What these calls bring into shape; every other field is as sent. */
export interface NormalizedFriend extends Fields {
  groups?: RelatedGroup[];
  wxLabels: string[];
  identityLabels: string[];
  identityKind?: IdentityKind;
}

export interface RelatedGroup extends Fields {
  wxUserId: string;
}

const normalizeRelatedGroups = (groups: unknown): RelatedGroup[] =>
  (Array.isArray(groups) ? groups : []).map((group) => ({
    ...group,
    wxUserId: String(group?.wxUserId ?? ""),
  }));

const normalizeWxLabels = (labels: unknown): string[] =>
  (Array.isArray(labels) ? labels : [])
    .map((label) => (typeof label === "string" ? label.trim() : ""))
    .filter(Boolean);

const normalizeIdentityKind = (kind: unknown) => IDENTITY_KINDS.find((known) => known === kind);

async function dataOf(request: Promise<Envelope>): Promise<[Envelope, Fields]> {
  const answer = await request;
  if (!isRecord(answer.data)) throw new Error("wx_friend_data_required");
  return [answer, answer.data];
}

export async function getWxFriendDetail(fields: {
  wxContactId: string | number;
}): Promise<Envelope<NormalizedFriend>> {
  const [answer, data] = await dataOf(post("/api/workphone/wx-friend/detail", fields));
  const { groups, identityKind, ...rest } = data;
  const kind = normalizeIdentityKind(identityKind);
  return {
    ...answer,
    data: {
      ...rest,
      ...(groups ? { groups: normalizeRelatedGroups(groups) } : {}),
      wxLabels: normalizeWxLabels(data.wxLabels),
      identityLabels: normalizeWxLabels(data.identityLabels),
      ...(kind ? { identityKind: kind } : {}),
    },
  };
}

export async function getRelatedGroups(fields: {
  wxContactId: string | number;
  pageIndex: number;
  pageSize: number;
}): Promise<Envelope<Fields & { list: RelatedGroup[] }>> {
  const [answer, data] = await dataOf(post("/api/workphone/wx-friend/related-groups", fields));
  return { ...answer, data: { ...data, list: normalizeRelatedGroups(data.list) } };
}
