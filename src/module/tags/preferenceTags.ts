import { isFilledText, isRecord } from "@/core/reading/answer";

/** What the server has learnt of a customer's buying, from orders and from chats. */
export interface PreferenceTag {
  tag: string;
  dim: string;
  source: string;
}

export interface PreferenceGroup {
  dim: string;
  title: string;
  tags: PreferenceTag[];
}

const TITLES = new Map([
  ["category", "常拿品类"],
  ["style", "偏好风格"],
  ["concentration", "拿货特点"],
]);

/** What a customer has ordered says more than what they have written. */
const sourceRank = ({ source }: PreferenceTag) =>
  source === "order" ? 0 : source === "chat" ? 1 : 2;

function cleaned(entry: unknown): PreferenceTag[] {
  if (!isRecord(entry) || !isFilledText(entry.tag)) return [];
  const dim = isFilledText(entry.dim) ? entry.dim.trim() : "other";
  const source = typeof entry.source === "string" ? entry.source : "";
  return [{ ...entry, tag: entry.tag.trim(), dim, source }];
}

/** Each text once, from its best source. Takes the list as the server sent it. */
export function normalizePreferenceTags(list: unknown): PreferenceTag[] {
  const tags = Array.isArray(list) ? list.flatMap(cleaned) : [];
  const byText = new Map<string, PreferenceTag>();
  for (const one of tags.sort((a, b) => sourceRank(a) - sourceRank(b))) {
    if (!byText.has(one.tag)) byText.set(one.tag, one);
  }
  return [...byText.values()];
}

/** By dimension, in the order of each dimension's first tag. */
export function groupPreferenceTags(list: unknown): PreferenceGroup[] {
  const groups = new Map<string, PreferenceGroup>();
  for (const one of normalizePreferenceTags(list)) {
    const { dim } = one;
    const group = groups.get(dim) ?? { dim, title: TITLES.get(dim) ?? "其他偏好", tags: [] };
    group.tags.push(one);
    groups.set(dim, group);
  }
  return [...groups.values()];
}

export const preferenceSummaryText = (list: unknown): string =>
  groupPreferenceTags(list)
    .map(({ title, tags }) => `${title}：${tags.map(({ tag }) => tag).join("、")}`)
    .join("；");
