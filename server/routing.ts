import type { Texts } from "./call";
import { services } from "./handlers";

const WORK_PHONE = "/workphone/";
const GATEWAYS = ["/workphone/api.do", "/mycrm/api.do"];

/** The first segments of the paths that handlers answer; all others belong to the browser build. */
export const prefixes = [
  ...new Set([WORK_PHONE, ...GATEWAYS, ...Object.keys(services)].map(firstSegment)),
];

function firstSegment(key: string): string {
  return `/${key.split("/")[1]}/`;
}

/** The name that the app, the request log and the faults use for a path. */
export function nameOf(pathname: string, apiKey: unknown): string {
  if (GATEWAYS.includes(pathname)) return typeof apiKey === "string" ? apiKey : pathname;
  return pathname.startsWith(WORK_PHONE) ? pathname.slice(WORK_PHONE.length - 1) : pathname;
}

export function findHandler<Handler>(table: Record<string, Handler>, method: string, path: string) {
  const wanted = method === "POST" ? path : `${method} ${path}`;
  const exact = Object.hasOwn(table, wanted) ? table[wanted] : undefined;
  if (exact) return { handler: exact, params: {} };
  for (const [key, handler] of Object.entries(table)) {
    const params = key.includes("/:") && paramsOf(key.split("/"), wanted.split("/"));
    if (params) return { handler, params };
  }
  return undefined;
}

function paramsOf(pattern: string[], segments: string[]): Texts | undefined {
  if (pattern.length !== segments.length) return undefined;
  const params: Texts = {};
  for (const [index, part] of pattern.entries()) {
    const segment = segments[index] ?? "";
    if (part.startsWith(":")) params[part.slice(1)] = decodeURIComponent(segment);
    else if (part !== segment) return undefined;
  }
  return params;
}
