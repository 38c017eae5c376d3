/*
 * Plays the phone's file system with blobs in a map, keyed by path, and a separate set of folders.
 * A file gets an object URL when toUri is first asked for it. That URL lives as long as the entry:
 * whatever removes or replaces an entry goes through removeEntry, which revokes it. Picked files
 * are not in the map; their content is fetched from their own address.
 */
import type { Files } from "./types";

interface Entry {
  content: Blob;
  modified: number;
  /** Made when the file is first shown. */
  address?: string;
}

/** The simulated phone keeps its files in memory, so they are lost when the page closes. */
const entries = new Map<string, Entry>();
const folders = new Set(["/cache", "/documents"]);

/** A picked file has an address of the browser's, not a path. */
const isPicked = (path: string): boolean => /^(blob|data):/.test(path);

async function contentOf(path: string): Promise<Blob> {
  if (isPicked(path)) return (await fetch(path)).blob();
  const entry = entries.get(path);
  if (!entry) throw new Error(`没有文件：${path}`);
  return entry.content;
}

function removeEntry(path: string): void {
  const address = entries.get(path)?.address;
  if (address) URL.revokeObjectURL(address);
  entries.delete(path);
}

export const files: Files = {
  cacheFolder: () => "/cache",
  documentFolder: () => "/documents",
  toUri(path) {
    const entry = entries.get(path);
    if (!entry) return path;
    entry.address ??= URL.createObjectURL(entry.content);
    return entry.address;
  },
  toPath: (uri) => {
    // An object URL doesn't contain the path, so the entry that has this address is searched for.
    const known = [...entries].find(([, entry]) => entry.address === uri);
    return known?.[0] ?? uri.replace(/^file:\/\//, "");
  },
  async info(path) {
    if (folders.has(path)) return { size: 0, modified: 0, isFolder: true };
    const entry = entries.get(path);
    if (!entry && !isPicked(path)) return undefined;
    const { size } = await contentOf(path);
    return { size, modified: entry?.modified ?? Date.now(), isFolder: false };
  },
  async makeFolder(path) {
    folders.add(path);
  },
  async list(path) {
    const all = [...entries.keys(), ...folders];
    // Only direct children match: "/cache/a/b" is listed under "/cache/a", not under "/cache".
    return all.filter((entry) => entry.slice(0, entry.lastIndexOf("/")) === path);
  },
  async remove(path) {
    removeEntry(path);
  },
  async move(from, to) {
    // The content is read first, so a missing source throws before the target is lost, and moving
    // a file onto itself keeps it.
    const content = await contentOf(from);
    removeEntry(from);
    removeEntry(to);
    entries.set(to, { content, modified: Date.now() });
  },
  async copy(from, to) {
    const content = await contentOf(from);
    removeEntry(to);
    entries.set(to, { content, modified: Date.now() });
  },
  readText: async (path) => (await contentOf(path)).text(),
  readStart: async (path, length) =>
    new Uint8Array(await (await contentOf(path)).slice(0, length).arrayBuffer()),
  openWriter(path) {
    const parts: BlobPart[] = [];
    const keep = () => {
      removeEntry(path);
      entries.set(path, { content: new Blob(parts), modified: Date.now() });
    };
    // The file exists, empty, from the start. write only collects copies of the bytes; they become
    // visible when close stores them all.
    keep();
    return { write: (bytes) => void parts.push(new Uint8Array(bytes)), close: keep };
  },
  uploadBody: async (path, name, type) => new File([await contentOf(path)], name, { type }),
};
