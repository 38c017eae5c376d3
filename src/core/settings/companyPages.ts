import { fetchAddress } from "../platform/fetchAddress";
import { originOf } from "../text/url";
import { envConfig } from "./config";
import { settings } from "./settings";

const originsOf = (urls: string[]): string[] => urls.flatMap((url) => originOf(url) ?? []);

/** Where the company's own web pages come from. */
export const companyOrigins = originsOf([
  envConfig.afterSaleUrl,
  envConfig.crmH5,
  ...settings.companyPageOrigins,
]);

const fileOrigins = [...companyOrigins, ...originsOf(envConfig.imageUrl)];

const isFrom = (origins: string[], url: string): boolean => origins.includes(originOf(url) ?? "");

/**
 * Only the company's own pages may ask the app to dial, to read staff or to open screens: a web
 * page can link to any other site, which then opens in the same screen.
 */
export const isCompanyPage = (url: string): boolean => isFrom(companyOrigins, url);

/** Whether a picture in outside text may be fetched: its URL could carry data to a stranger. */
export const isCompanyPicture = (url: string): boolean =>
  /^data:image\//i.test(url) || isFrom(fileOrigins, fetchAddress(url));
