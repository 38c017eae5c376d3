import { envConfig } from "@/core/settings/config";
import { settings } from "@/core/settings/settings";
import { originOf } from "@/core/text/url";

/** Where the company's own web pages come from. */
export const companyOrigins: string[] = [
  envConfig.afterSaleUrl,
  envConfig.crmH5,
  ...settings.companyPageOrigins,
].flatMap((url) => originOf(url) ?? []);

/**
 * Only the company's own pages may ask the app to dial, to read staff or to open screens: a link
 * can show any other page in the same screen.
 */
export function isCompanyPage(url: string): boolean {
  const origin = originOf(url);
  return origin !== undefined && companyOrigins.includes(origin);
}
