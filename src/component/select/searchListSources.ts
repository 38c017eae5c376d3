import {
  fetchAllStaff,
  fetchDictDataByType,
  fetchItemsByTypeIdAndRem,
  fetchMarketList,
  fetchPublicDistributeStaffs,
  fetchStaffFromDep,
} from "@/session/api/gateway";
import { CommonStore } from "@/session/commonStore";
import { NEW_DICT_SOURCE } from "@/session/dictionaries";
import { readDictEntries, readStaff, rowsOf } from "@/session/referenceRows";
import type { OptionValue } from "./option";

/** What a search-list picker lists. */
export enum IFromType {
  staff = 1,
  market = 2,
  followLabel = 3,
  depStaff = 4,
  businessDistrict = 5,
  city = 6,
  businessStyle = 7,
  publicDistributeStaff = 8,
}

/** What narrows a source: the chosen city or remark, a dictionary type, extra request fields. */
export interface SearchListParams {
  codename?: OptionValue | undefined;
  typeId?: OptionValue | undefined;
  defaultParams?: object | undefined;
}

// biome-ignore lint/suspicious/noExplicitAny: rows come with whatever fields the server sends
type SourceRow = Record<string, any>;

export interface SearchListSource {
  /** Gives the whole list at once; nothing when the answer holds none. */
  api(params: SearchListParams): Promise<SourceRow[] | undefined>;
  valKey: string;
  /** Staff rows carry their `name` already. */
  nameKey?: string;
  /** The field that tells one row from another. */
  compareKey: string;
}

const staffSource = (api: SearchListSource["api"]): SearchListSource => ({
  api,
  valKey: "crmId",
  compareKey: "crmId",
});

const dictionarySource = (api: SearchListSource["api"]): SearchListSource => ({
  api,
  valKey: "codeValue",
  nameKey: "codeName",
  compareKey: "codeValue",
});

const byRemark = dictionarySource(async ({ codename, typeId }) =>
  readDictEntries(rowsOf(await fetchItemsByTypeIdAndRem({ rem: codename, typeId }))),
);

export type SearchListSources = Partial<Record<IFromType, SearchListSource>>;

export const searchListSources: SearchListSources = {
  [IFromType.staff]: staffSource(async () => readStaff(rowsOf(await fetchAllStaff()))),
  [IFromType.depStaff]: staffSource(async () => readStaff(rowsOf(await fetchStaffFromDep()))),
  [IFromType.publicDistributeStaff]: staffSource(async ({ defaultParams }) =>
    readStaff(rowsOf(await fetchPublicDistributeStaffs(defaultParams))),
  ),
  [IFromType.market]: dictionarySource(async ({ codename }) =>
    readDictEntries(rowsOf(await fetchMarketList({ cityId: codename }))),
  ),
  [IFromType.followLabel]: dictionarySource(async () =>
    readDictEntries(rowsOf(await fetchDictDataByType({ typeId: NEW_DICT_SOURCE.label }))),
  ),
  [IFromType.businessDistrict]: byRemark,
  [IFromType.businessStyle]: byRemark,
  [IFromType.city]: dictionarySource(() => CommonStore.loadPopData("allCity")),
};
