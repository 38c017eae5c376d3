/*
 * Gives the wording for headers, loading, failure, paging and empty sections, built around the
 * section's name.
 */
import type { CustomerRow, SectionName } from "./customerRows";

const NAMES: Record<SectionName, string> = {
  group: "群聊",
  friend: "单聊",
  colleague: "同事",
  supplier: "供应商",
  peer: "同行",
};

/** The text of a row that isn't a contact. */
export function sectionText(row: Exclude<CustomerRow, { kind: "CONTACT" }>): string {
  const name = NAMES[row.section];
  switch (row.kind) {
    case "HEADER":
      // A supplier label replaces the section's name, as in 面料（2）; the header above the labels has
      // none and shows 供应商.
      return `${row.label ?? name}（${row.total}）`;
    case "LOADING":
      return `${name}加载中…`;
    case "ERROR":
      return `${name}加载失败，点击重试`;
    case "LOAD_MORE":
      return `加载更多${name}`;
    case "EMPTY":
      if (!row.searching) return `暂无${name}`;
      if (row.section === "friend") return "未找到单聊，可尝试搜索备注名或昵称";
      return `未找到符合条件的${name}`;
  }
}
