/** A string, a flat record written in braces, or the list of all values of a repeated key. */
type LinkValue = string | { [member: string]: string } | LinkValue[];

export interface ParsedUrl {
  /** With its ":". */
  protocol: string;
  host: string;
  pathname: string;
  searchParams: Map<string, LinkValue>;
  hash: string;
}

/**
 * The host runs up to the first "/", "?" or "#", so a port stays in it. Path, query and fragment
 * may each be missing and then come out as empty strings.
 */
const ADDRESS = /^(\w+):\/\/([^/?#]+)([^?#]*)(\?[^#]*)?(#.*)?$/s;

/** Splits an address with the query grammar of in-app links; nothing when it isn't one. */
export function parseUrl(url: string): ParsedUrl | undefined {
  const parts = ADDRESS.exec(url);
  if (!parts) return undefined;
  const [, scheme = "", host = "", pathname = "", query = "", hash = ""] = parts;
  try {
    return { protocol: `${scheme}:`, host, pathname, searchParams: parseQuery(query), hash };
  } catch {
    // A malformed "%" escape.
    return undefined;
  }
}

function parseQuery(query: string): Map<string, LinkValue> {
  const found = new Map<string, LinkValue>();
  // Pieces are cut before they are decoded, so an escaped "&" or "=" stays inside its value.
  // Without a query the only piece is empty and has no key, which leaves the map empty.
  for (const piece of query.slice(1).split("&")) {
    const [key = "", text = ""] = piece.split("=").map(decodeURIComponent);
    if (!key) continue;
    const value = parseValue(text.trim());
    const earlier = found.get(key);
    // "a=1&a=2&a=3" goes from "1" to ["1", "2"] to ["1", "2", "3"].
    if (earlier === undefined) found.set(key, value);
    else found.set(key, Array.isArray(earlier) ? [...earlier, value] : [earlier, value]);
  }
  return found;
}

function parseValue(text: string): LinkValue {
  if (!/^\{.*\}$/s.test(text)) return text;
  const members = splitOutsideQuotes(text.slice(1, -1), ",").flatMap((member) => {
    const [key = "", ...rest] = splitOutsideQuotes(member, ":");
    const name = key.trim().replace(/^"/, "").replace(/"$/, "");
    const value = rest.join(":").trim();
    // A member without ":" is dropped. Later colons are joined back, so {t:10:30} gives t the
    // value "10:30".
    return name && rest.length > 0 ? [[name, value.replace(/^"(.*)"$/s, "$1")]] : [];
  });
  return Object.fromEntries(members);
}

/**
 * Quote signs stay in the parts, because parseValue strips the outer ones itself.
 */
function splitOutsideQuotes(text: string, separator: string): string[] {
  const parts = [""];
  let quoted = false;
  for (const sign of text) {
    if (sign === '"') quoted = !quoted;
    if (sign === separator && !quoted) parts.push("");
    else parts[parts.length - 1] += sign;
  }
  return parts;
}
