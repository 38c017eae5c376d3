import type { DictEntry } from "@/core/list/dictionary";

/** Names of the common dictionaries, which all come in one answer. */
export const DICT_SOURCE = {
  city: "addressDictList",
  industry: "customerProfesDictList",
  source_old: "customerSourceDictList",
  source: "customerSourceSptDictList",
  status: "customerStatusDictList",
  tags: "customerTagsDictList",
  /** Made of the cities of all provinces. */
  allCity: "allCity",
  sysType: "sysTypeBitsDictList",
  customerState: "customerStateDictList",
  searchSource: "customerSourceSearchDictList",
} as const;

/** Type ids of the dictionaries that are loaded one by one. */
export const NEW_DICT_SOURCE = {
  label: 14001,
  industry: 14002,
  bizType: 14003,
  customerRoleType: 14004,
  businessModel: 14005,
  gift: 14006,
  businessDistrict: 14008,
  businessStyle: 14009,
} as const;

/** Code values that aren't offered for choice. */
export const removeDictData: Readonly<Record<string, readonly unknown[]>> = {
  [DICT_SOURCE.industry]: [0],
};

/** Removes what isn't offered from `entries` itself: the first entry with each such value. */
export function removeDictDataFromKey(dictionary: string, entries: DictEntry[]): DictEntry[] {
  for (const codeValue of removeDictData[dictionary] ?? []) {
    const index = entries.findIndex((entry) => entry.codeValue === codeValue);
    if (index >= 0) entries.splice(index, 1);
  }
  return entries;
}
