/*
 * Answers the requests of filters and forms from the sample data in memory. Both source objects
 * share one dictionary lookup, and their promised answers go through `later`, so callers go
 * through a loading stage.
 */
import type { FilterSources } from "@/component/filter/filterSources";
import type { FormSources } from "@/component/form/formOptions";
import type { FilterOption } from "@/component/select/option";
import * as data from "./pickingData";

/** Delays an answer, as the market's poor network would. */
export const later = <T>(answer: T): Promise<T> =>
  new Promise((resolve) => setTimeout(() => resolve(answer), 400));

const DICTIONARIES: Record<string, FilterOption[]> = {
  addressDictList: data.provinces,
  allCity: data.cities,
  industries: data.industries,
  sources: data.dictionary,
  14003: data.businessTypes,
};

/**
 * A key that is not listed gets the 5,000 values instead of an error. Numbers work as keys too,
 * since property names are strings.
 */
const dictionary = (key: string | number) => later(DICTIONARIES[key] ?? data.dictionary);

export const filterSources: FilterSources = {
  dictionary,
  itemsOfType: dictionary,
  markets: (cityId) => later(data.marketsOf(cityId)),
  allStaff: () => later(data.staffOptions),
  // The department is not matched against anything: a truthy `depId` just cuts the list from 200
  // people to 30.
  staffOfDepartment: (params) => later(data.staffOptions.slice(0, params?.depId ? 30 : 200)),
  productSystems: () => later(data.systems),
  departments: () =>
    later(data.departments.map(({ id, depName }) => ({ codeValue: id, codeName: depName }))),
  isDepartmentManager: () => false,
};

export const formSources: FormSources = {
  dictionary,
  freshDictionary: dictionary,
  // The id is text because it equals 2^53 + 1, which a JavaScript number cannot hold exactly.
  accounts: () => later([{ id: "9007199254740993", accountNumber: "直播-小店01" }]),
  districts: () => later(data.provinces),
  withoutRemoved: (_, options) => options,
};
