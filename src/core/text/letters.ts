import { pinyin } from "pinyin-pro";

export interface LetterSection<T> {
  /** "A" to "Z", or "#" for names that begin otherwise. */
  title: string;
  data: T[];
}

/**
 * The letter under which a name stands in an index. The characters after the first can change how
 * it is read: 重庆 is under C. At the start of a name it is read as a surname: 曾 is under Z.
 */
export function getFirstLetter(text = ""): string {
  const first = text.charAt(0);
  if (/[a-z]/i.test(first)) return first.toUpperCase();
  if (!/[\u4e00-\u9fa5]/.test(first)) return "#";
  const [letter = ""] = pinyin(text.slice(0, 4), {
    pattern: "first",
    toneType: "none",
    type: "array",
    surname: "head",
  });
  return /^[a-z]$/i.test(letter) ? letter.toUpperCase() : "#";
}

/** Sections in the order in which their titles first occur. */
export function groupData<T extends object>(rows: T[], field: string): LetterSection<T>[] {
  const sections = new Map<string, LetterSection<T>>();
  for (const row of rows) {
    const title = getFirstLetter(String((row as Record<string, unknown>)[field] ?? ""));
    const section = sections.get(title) ?? { title, data: [] };
    section.data.push(row);
    sections.set(title, section);
  }
  return [...sections.values()];
}

/** Sections from A to Z, "#" last. */
export function letterSections<T extends object>(rows: T[], field: string): LetterSection<T>[] {
  const rank = ({ title }: LetterSection<T>) => (title === "#" ? "~" : title);
  return groupData(rows, field).sort((a, b) => (rank(a) < rank(b) ? -1 : 1));
}
