export type OptionValue = number | string | boolean;

/** One choosable entry: a dictionary value, a market, a department, a member of staff. */
export interface FilterOption {
  codeValue: OptionValue;
  codeName: string;
  /** A second text to search in. */
  code?: string | number;
  /** The industry's group. */
  bizCode?: string | number;
  /** Child options, such as a province's cities. */
  items?: FilterOption[];
  /** Text of a drop-down entry. */
  title?: string;
  /** What an entry of a `SelectPageType` filter stands for. */
  key?: OptionValue;
  isSelect?: boolean;
  /** Product systems and their device types. */
  sysTypeName?: string;
  sysTypeBit?: number | string;
  devTypeList?: FilterOption[];
}

export interface OptionSection<T = FilterOption> {
  title: string;
  data: T[];
}

/**
 * Whether a stored value stands for that code. Forms keep values as strings, dictionaries as
 * numbers; an empty stored value stands for nothing, not for 0.
 */
export function isSameCode(codeValue: unknown, stored: unknown): boolean {
  if (stored === undefined || stored === null) return false;
  const text = String(stored).trim();
  return text !== "" && String(codeValue) === text;
}

/** The options whose name (or, where asked, code) contains the text, in their order. */
export function searchOptions<T extends { codeName?: string; code?: string | number }>(
  options: T[],
  text: string | undefined,
  withCode = false,
): T[] {
  if (!text) return options;
  return options.filter(
    (option) =>
      option.codeName?.includes(text) || (withCode && String(option.code ?? "").includes(text)),
  );
}
