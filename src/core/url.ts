export const isAbsoluteUrl = (url: string): boolean => /^[a-z][a-z\d+.-]*:\/\//i.test(url);

/**
 * Appends a path to a base address with exactly one "/" between them; an absolute address stays.
 * The base keeps its own path, which resolving by the URL standard would drop.
 */
export function joinUrl(base: string, path: string): string {
  if (isAbsoluteUrl(path) || !base) return path;
  return `${base.replace(/\/+$/, "")}/${path.replace(/^\/+/, "")}`;
}
