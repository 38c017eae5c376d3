/*
 * Finds the options for each kind of form row: action sheet, dictionary page or wheel. Every
 * loader takes its data from a FormSources object, so callers can replace the session's stores and
 * server calls. An item's own popData generally comes first, and otherwise the key, the dictionary
 * or the parent's choice in codename decides what is requested. Most gaps give an empty list, but
 * a source account row that can't be filled throws a RowMessage with a text for the user.
 */
import type { DictEntry } from "@/core/list/dictionary";
import { asId, asRows, asTextOrEmpty, type Checked, required } from "@/core/reading/answer";
import { findDistrictAndStreet, getPermissionAccount } from "@/session/api/gateway";
import { CommonStore } from "@/session/commonStore";
import { NEW_DICT_SOURCE, removeDictDataFromKey } from "@/session/dictionaries";
import { readDictEntries, rowsOf } from "@/session/referenceRows";
import type { DictOption } from "../select/DictDataSelectView";
import { type FilterOption, isSameCode } from "../select/option";
import type { FormItem } from "./types";

/**
 * The Account type is derived from this reader, so a change to the fields here carries over to the
 * type.
 */
const readAccounts = asRows({ id: required(asId), accountNumber: asTextOrEmpty });
type Account = Checked<typeof readAccounts>[number];

type Dictionary = (
  key: string | number,
  byType?: boolean,
  needItems?: number,
  extra?: object,
) => Promise<FilterOption[] | undefined>;

/** Where the options of form rows come from. */
export interface FormSources {
  /** Cached after the first load. */
  dictionary: Dictionary;
  /** Always from the server. */
  freshDictionary: Dictionary;
  accounts(sourceId: unknown): Promise<Account[]>;
  districts(cityId: unknown): Promise<FilterOption[]>;
  withoutRemoved(dictKey: string | number, options: FilterOption[]): FilterOption[];
}

/**
 * The gateway answers are turned into rows and checked before use, so the loaders below work with
 * typed values. A city's id is sent as the parentId of its districts.
 */
export const sessionFormSources: FormSources = {
  dictionary: (...asked) => CommonStore.loadPopData(...asked),
  freshDictionary: (...asked) => CommonStore.getQueryDict(...asked),
  accounts: async (sourceId) => readAccounts(rowsOf(await getPermissionAccount({ sourceId }))),
  districts: async (parentId) => readDictEntries(rowsOf(await findDistrictAndStreet({ parentId }))),
  withoutRemoved: (dictKey, options) =>
    removeDictDataFromKey(String(dictKey), options as DictEntry[]),
};

/** Why a row can't open; shown for a moment. */
export class RowMessage extends Error {
  /**
   * The text is the error's message; seconds says how long to show it.
   */
  constructor(
    message: string,
    readonly seconds: number,
  ) {
    super(message);
  }
}

/** The options of an action sheet. */
export async function popOptions(item: FormItem, sources: FormSources): Promise<FilterOption[]> {
  // An empty popData counts as none and falls through to the dictionary. With neither, the sheet
  // has no options.
  const { popData, dictKey, codename } = item;
  if (popData?.length) return popData;
  if (dictKey === undefined) return [];
  // These options depend on the parent's choice, so they aren't cached.
  const options =
    item.key === "businessModel"
      ? await sources.freshDictionary(dictKey, true, 1, { parentId: codename })
      : await sources.dictionary(dictKey);
  return options ?? [];
}

/**
 * The comparison is strict, so a number and a text with the same digits are different keys.
 */
const isTypeId = (dictKey: string | number) =>
  (Object.values(NEW_DICT_SOURCE) as unknown[]).includes(dictKey);

/** The options of the dictionary page, marked with the row's current values. */
export async function dictOptions(
  item: FormItem,
  valueId: unknown,
  sources: FormSources,
): Promise<DictOption[]> {
  // For a multiple choice "3,5" becomes the texts "3" and "5", and an array [3, 5] gives the same.
  // A missing value becomes one empty text. A single value keeps its own type, and isSameCode does
  // the matching.
  const values = item.isMulti ? String(valueId ?? "").split(",") : [valueId];
  // Dictionaries are shared by the whole app, and the page changes the marks, so it gets copies.
  const marked = (await loadDictOptions(item, sources)).map((option) => ({
    ...option,
    selected: values.some((value) => isSameCode(option.codeValue, value)),
  }));
  if (!item.needFlatItems) return marked;
  // Children start unselected, whatever the row's value is. With 3 selected and 5 having the child
  // 51, the result is 3 still selected and 51 unselected. An option with an empty child list
  // stays.
  return marked.flatMap((option) =>
    option.items?.length ? option.items.map((child) => ({ ...child, selected: false })) : option,
  );
}

async function loadDictOptions(item: FormItem, sources: FormSources): Promise<FilterOption[]> {
  const { popData, dictKey, codename } = item;
  if (popData?.length) return popData;
  if (dictKey !== undefined) {
    // The dictionary source takes this flag as a number, not as a boolean.
    const needItems = item.needItems ? 1 : 0;
    const options = (await sources.dictionary(dictKey, isTypeId(dictKey), needItems)) ?? [];
    // The filter gets a new array, so even if it removed entries in place, the list that the
    // dictionary returned would keep them.
    return sources.withoutRemoved(dictKey, [...options]);
  }
  if (item.key !== "sourceAccountId") return [];
  // Here codename is the chosen customer source. Without it there is nothing to ask for, so the
  // user is told to choose one first.
  if (!codename) throw new RowMessage("请先选择客户来源", 1);
  const accounts = await sources.accounts(codename);
  if (accounts.length === 0) throw new RowMessage("请先到web后台新增来源账号", 2);
  // The account number is what the user sees, and the id is what gets stored.
  return accounts.map(({ id, accountNumber }) => ({ codeName: accountNumber, codeValue: id }));
}

/** The options of a wheel: provinces with their cities, districts with their streets. */
export async function pickerOptions(item: FormItem, sources: FormSources): Promise<FilterOption[]> {
  const { key, codename, dictKey, popData } = item;
  // Streets depend on the chosen city; until there is one, the wheel is empty and no request is
  // made.
  if (key === "streetId") return codename ? sources.districts(codename) : [];
  if (key === "cityId" || key === "goodsCityId") {
    // The fallback covers both a missing dictKey and a dictionary that returns nothing.
    return (dictKey !== undefined && (await sources.dictionary(dictKey))) || [];
  }
  return popData ?? [];
}

/**
 * Takes no item, because the list is the same for every row that asks for it.
 */
export const businessTypes = async (sources: FormSources): Promise<FilterOption[]> =>
  (await sources.dictionary(NEW_DICT_SOURCE.bizType, true, 1)) ?? [];
