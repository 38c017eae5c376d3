export const isAbsoluteUrl = (url: string): boolean => /^[a-z][a-z\d+.-]*:\/\//i.test(url);

/**
 * Appends a path to a base address with exactly one "/" between them; an absolute address stays.
 * The base keeps its own path, which resolving by the URL standard would drop.
 */
export function joinUrl(base: string, path: string): string {
  if (isAbsoluteUrl(path) || !base) return path;
  return `${base.replace(/\/+$/, "")}/${path.replace(/^\/+/, "")}`;
}

/** Scheme, host and port of a web address, as a browser writes them; nothing for other strings. */
export function originOf(url: string): string | undefined {
  const parts = /^(https?):\/\/(?:[^/?#\\@]*@)?([^/?#\\@]+)(?=[/?#]|$)/i.exec(url);
  if (!parts) return undefined;
  const [, scheme = "", host = ""] = parts;
  const usual = scheme.length === 4 ? /:80$/ : /:443$/;
  return `${scheme}://${host.replace(usual, "")}`.toLowerCase();
}

export const getFileNameFromPath = (path: string): string => path.slice(path.lastIndexOf("/") + 1);
