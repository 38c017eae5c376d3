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
 * Files that customers have sent and the server's calls lie on the same origin as the company's
 * pages. They are told by the names in the path, as the server reads them: a web view drops line
 * breaks and reads "\" as "/", and the server decodes "%72".
 */
function isFileOrCall(url: string): boolean {
  const [path = ""] = url.replace(/[\t\n\r]/g, "").split(/[?#]/, 1);
  const names = path
    .replace(/%([2-7][\da-f])/gi, (_, code) => String.fromCharCode(Number.parseInt(code, 16)))
    .toLowerCase()
    .split(/[/\\;]/);
  const has = (name: string) => names.includes(name);
  return has("api.do") || has("readfile.do") || (has("doc") && has("stream"));
}

/**
 * Only the company's own pages may ask the app to dial, to read staff or to open screens: a web
 * page can link to any other site, which then opens in the same screen.
 */
export const isCompanyPage = (url: string): boolean =>
  isFrom(companyOrigins, url) && !isFileOrCall(url);

/** Only in the plain spelling of `getHttpImgUrl`: any other could lead elsewhere. */
const STORED_FILE = /^https?:\/\/[^/?#\\]+\/([\w-]+\/)*(doc\/stream\/[\w!-]+|readFile\.do)(\?|$)/i;
/** The path itself ends like a picture's, and has no parameters, which every call has. */
const PICTURE_FILE = /^[^?#;]+\.(gif|jpe?g|png|webp)$/i;

/**
 * Whether a picture in outside text may be fetched. Its URL could carry data to a stranger, or be a
 * call to the company's server, which gets the employee's cookie with it.
 */
export const isCompanyPicture = (url: string): boolean =>
  /^data:image\//i.test(url) ||
  (isFrom(fileOrigins, fetchAddress(url)) && (STORED_FILE.test(url) || PICTURE_FILE.test(url)));
