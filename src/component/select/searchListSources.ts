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
import type { OptionValue, Rows } from "./option";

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

const byRemark = dictionarySource(
  async ({ codename, typeId }) =>
    (await fetchItemsByTypeIdAndRem<Rows<SourceRow>>({ rem: codename, typeId })).data?.rows,
);

export type SearchListSources = Partial<Record<IFromType, SearchListSource>>;

export const searchListSources: SearchListSources = {
  [IFromType.staff]: staffSource(async () => (await fetchAllStaff<Rows<SourceRow>>()).data?.rows),
  [IFromType.depStaff]: staffSource(
    async () => (await fetchStaffFromDep<Rows<SourceRow>>()).data?.rows,
  ),
  [IFromType.publicDistributeStaff]: staffSource(
    async ({ defaultParams }) =>
      (await fetchPublicDistributeStaffs<Rows<SourceRow>>(defaultParams)).data?.rows,
  ),
  [IFromType.market]: dictionarySource(
    async ({ codename }) =>
      (await fetchMarketList<Rows<SourceRow>>({ cityId: codename })).data?.rows,
  ),
  [IFromType.followLabel]: dictionarySource(
    async () =>
      (await fetchDictDataByType<Rows<SourceRow>>({ typeId: NEW_DICT_SOURCE.label })).data?.rows,
  ),
  [IFromType.businessDistrict]: byRemark,
  [IFromType.businessStyle]: byRemark,
  [IFromType.city]: dictionarySource(() => CommonStore.loadPopData("allCity")),
};
