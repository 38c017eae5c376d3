type Code = string | number;

/** An entry of a dictionary, and what a picker needs of it. */
export interface DictEntry {
  codeName: string;
  codeValue: Code;
  items?: DictEntry[];
}

export interface PickerEntry extends DictEntry {
  label: string;
  value: Code;
  children?: { label: string; value: Code }[];
}

export interface DepartmentNode {
  id: Code;
  depName: string;
  childList?: DepartmentNode[] | null;
}

/** A department tree as dictionary entries, level by level. */
export function flattenTree(tree: DepartmentNode[] | null | undefined): DictEntry[] {
  const flat: DictEntry[] = [];
  for (let level = tree ?? []; level.length > 0; ) {
    for (const { depName, id } of level) flat.push({ codeName: depName, codeValue: id });
    level = level.flatMap((node) => node.childList ?? []);
  }
  return flat;
}

const toChoices = (items: DictEntry[]) =>
  items.map(({ codeName, codeValue }) => ({ label: codeName, value: codeValue }));

const toPicker = (entry: DictEntry, children?: PickerEntry["children"]): PickerEntry =>
  Object.assign(entry, { label: entry.codeName, value: entry.codeValue }, children && { children });

/** Extends the entries for a picker of two columns, of which the second may not be empty. */
export const formatToPickerData = (entries: DictEntry[]): PickerEntry[] =>
  entries.map((entry) =>
    toPicker(entry, entry.items?.length ? toChoices(entry.items) : [{ label: "", value: "" }]),
  );

/** Extends the entries for a picker that shows a second column only for entries with items. */
export const formatCityData2Picker = (entries: DictEntry[]): PickerEntry[] =>
  entries.map((entry) => toPicker(entry, entry.items && toChoices(entry.items)));

/** The names of a choice of two levels; a missing second level repeats the first. */
export function getCodeName(
  entries: DictEntry[],
  chosen: readonly [Code, Code?] | null | undefined,
): string[] | undefined {
  if (!chosen) return undefined;
  const [first, second] = chosen;
  return entries
    .filter((entry) => entry.codeValue === first)
    .flatMap(({ codeName, items }) => [
      codeName,
      items?.find((item) => item.codeValue === second)?.codeName ?? codeName,
    ]);
}

/** The first entry of that name in any of the groups. */
export const getCityInfo = (
  groups: { items?: DictEntry[] }[] | null | undefined,
  name: string,
): DictEntry | undefined =>
  groups?.flatMap((group) => group.items ?? []).find((city) => city.codeName === name);
