/*
 * Checks which URLs count as the company's own pages and which pictures may be fetched, with most
 * addresses built from the loaded configuration. Three tables cover pages, stored files or calls
 * on the same origin, and pictures.
 */
import { expect, it } from "vitest";
import { getHttpImgUrl } from "../media/documentUrl";
import { isCompanyPage, isCompanyPicture } from "./companyPages";
import { envConfig } from "./config";

const { origin } = new URL(envConfig.crmH5);
const stored = getHttpImgUrl("610000000000000262");

// Names after "?" or "#" don't count, and a name must match whole: "streams" isn't "stream". The
// cut-off "%E4" would make decodeURIComponent throw.
it.each([
  envConfig.crmH5,
  `${envConfig.afterSaleUrl}pages/customer_follow/index?id=1`,
  origin,
  `${origin}/knowledge/%E4%BB%B7%E6%A0%BC%E4/doc`,
  `${origin}/crm/prod/?file=/doc/stream/1#/doc/stream/1`,
  `${origin}/streams/readFile.docs`,
])("%j is a company page", (url) => {
  expect(isCompanyPage(url)).toBe(true);
});

// The names are compared after decoding, in lower case: "st%72eam" becomes "stream", and ";" ends
// a name, so "DOC;a=1" still gives "doc".
it.each([
  stored,
  getHttpImgUrl("1234567890"),
  `${origin}/doc/stream/1?x=1`,
  `${origin}/doc/st\n\r\tream/1`,
  `${origin}/doc\\stream\\1`,
  `${origin}\\doc\\stream\\1`,
  `${origin}/doc/st%72eam/1`,
  `${origin}/doc%5cstream%2F1`,
  `${origin}//doc//stream/1`,
  `${origin}/doc/./stream/1`,
  `${origin}/crm/..%2fdoc/%2e/stream/1%2f..%2f..%2f..%2fcrm`,
  `${origin}/DOC;a=1/Stream;b/1`,
  `${origin}/workphone/%72eadfile.do;a?fileid=1`,
  `${origin}/mycrm/api.do?apiKey=a`,
])("the stored file or call %j isn't a company page", (url) => {
  expect(isCompanyPage(url)).toBe(false);
});

// A known origin isn't enough: the URL must also look like a stored file or end like a picture.
// "api.png?apiKey=a" fails because the picture form takes no parameters.
it.each([
  [stored, true],
  [getHttpImgUrl("1234567890", true), true],
  [`${origin}/doc/stream/1!small?width=200`, true],
  [`${origin}/knowledge/v1.2/新款.PNG`, true],
  ["data:image/png;base64,AA==", true],
  [`${origin}/mycrm/api.do?apiKey=a`, false],
  [`${origin}/mycrm/api.do?apiKey=a&b=.png`, false],
  [`${origin}/mycrm/api.png?apiKey=a`, false],
  [`${origin}?apiKey=a&b=/doc/stream/1`, false],
  [`${stored}/../../../../mycrm/api.do?apiKey=a`, false],
  [`${stored}%2f..\\..\\..\\..\\mycrm\\api.do?apiKey=a`, false],
  [`${origin}/mycrm/api.do/doc/stream/1?apiKey=a`, false],
  [`${origin}/mycrm/stream/1?apiKey=a`, false],
  [`${origin}/logout`, false],
  [`${origin}/logout#.png`, false],
  [`${origin}/logout;.png`, false],
  ["https://stranger.example/doc/stream/1", false],
])("whether the picture %j is fetched: %j", (url, isFetched) => {
  expect(isCompanyPicture(url)).toBe(isFetched);
});
