import type { Fields } from "./clientSettings";

/** "a=1&b[c]=2&d[0]=3" with every key and value percent-encoded; absent values are left out. */
export function queryText(fields: Fields): string {
  const pairs: string[] = [];
  const write = (name: string, value: unknown) => {
    if (value === undefined) return;
    if (value instanceof Date) write(name, value.toISOString());
    else if (value !== null && typeof value === "object") {
      for (const [key, inner] of Object.entries(value)) write(`${name}[${key}]`, inner);
    } else pairs.push(`${encodeURIComponent(name)}=${encodeURIComponent(String(value ?? ""))}`);
  };
  for (const [key, value] of Object.entries(fields)) write(key, value);
  return pairs.join("&");
}

export const withQuery = (url: string, query: string): string =>
  `${url}${url.includes("?") ? "&" : "?"}${query}`;

/** Moves `urlParams` out of the parameters and, with the common ones, into the address. */
export function encodeUrl(
  url: string,
  params: Fields,
  commonUrlParams?: Fields,
): { url: string; params: Fields } {
  const { urlParams, ...rest } = params;
  const own = urlParams as Fields | undefined;
  if (commonUrlParams && Object.keys(commonUrlParams).length > 0) {
    return { url: withQuery(url, queryText({ ...commonUrlParams, ...own })), params: rest };
  }
  return { url: own ? withQuery(url, queryText(own)) : url, params: rest };
}

/** A form field can't nest: objects, lists and null travel as their JSON text. */
export function bodyText(params: Fields, contentType: string | undefined): string {
  if (contentType === "application/json") return JSON.stringify(params);
  const flat = Object.entries(params).map(([key, value]) => [
    key,
    typeof value === "object" ? JSON.stringify(value) : value,
  ]);
  return queryText(Object.fromEntries(flat));
}
