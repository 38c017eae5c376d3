import { format2IndexBarData } from "@/core/text/indexBar";
import { type FilterOption, type OptionSection, searchOptions } from "./option";

/** How a grid of options is cut into sections: by initial, by industry group, by product system. */
export type Grouping = "letter" | "industry" | "system";

/** One section per value of the field, in the order in which the values first occur. */
function groupBy(options: FilterOption[], titleOf: (option: FilterOption) => unknown) {
  const sections = new Map<string, FilterOption[]>();
  for (const option of options) {
    const title = String(titleOf(option) ?? "");
    const section = sections.get(title);
    if (section) section.push(option);
    else sections.set(title, [option]);
  }
  return [...sections].map(([title, data]) => ({ title, data }));
}

export const dealIndustryData = (options: FilterOption[]): OptionSection[] =>
  groupBy(options, (option) => option.bizCode);

/** The device types of each product system; if two systems share a name, the later one counts. */
export function dealSysDevTypeData(systems: FilterOption[]): OptionSection[] {
  const sections = new Map<string, FilterOption[]>();
  for (const { sysTypeName = "", devTypeList = [] } of systems)
    sections.set(sysTypeName, devTypeList);
  return [...sections].map(([title, data]) => ({ title, data }));
}

/**
 * Returns a function that searches the sections. Initials are looked up only once for the whole
 * list, so that a search among thousands of options only has to compare strings.
 */
export async function searchableSections(
  options: FilterOption[],
  grouping: Grouping,
): Promise<(text: string) => OptionSection[]> {
  if (grouping === "industry") return (text) => dealIndustryData(searchOptions(options, text));
  const sections =
    grouping === "system"
      ? dealSysDevTypeData(options)
      : (await format2IndexBarData(options, "codeName")).resData;
  return (text) => searchSections(sections, (data) => searchOptions(data, text));
}

/** Narrows every section and drops those that are left empty. */
export function searchSections<T>(
  sections: OptionSection<T>[],
  search: (data: T[]) => T[],
): OptionSection<T>[] {
  return sections
    .map(({ title, data }) => ({ title, data: search(data) }))
    .filter(({ data }) => data.length > 0);
}
