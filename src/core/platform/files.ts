/*
 * Implements the app's file operations on expo-file-system. Callers use plain paths throughout;
 * they become URIs just before Expo is called, and the URIs in its answers become paths again.
 */
import { Directory, File, FileMode, Paths } from "expo-file-system";
import type { Files } from "./types";

/** Addresses with a scheme of their own ("content://…" of a picker) stay as they are. */
const toUri = (path: string): string =>
  /^[a-z]+:/i.test(path)
    ? path
    : `file://${encodeURI(path).replace(/[?#]/g, (mark) => encodeURIComponent(mark))}`;

const toPath = (uri: string): string =>
  decodeURIComponent(uri.replace(/^file:\/\//, "")).replace(/\/$/, "");

const fileAt = (path: string): File => new File(toUri(path));

export const files: Files = {
  cacheFolder: () => toPath(Paths.cache.uri),
  documentFolder: () => toPath(Paths.document.uri),
  toUri,
  toPath,
  async info(path) {
    const { exists, isDirectory } = Paths.info(toUri(path));
    if (!exists) return undefined;
    if (isDirectory) return { size: 0, modified: 0, isFolder: true };
    const file = fileAt(path);
    return { size: file.size, modified: file.modificationTime ?? 0, isFolder: false };
  },
  async makeFolder(path) {
    new Directory(toUri(path)).create({ intermediates: true, idempotent: true });
  },
  list: async (path) => new Directory(toUri(path)).list().map((entry) => toPath(entry.uri)),
  async remove(path) {
    const file = fileAt(path);
    // Expo's delete throws for a missing file; the check lets remove be repeated.
    if (file.exists) file.delete();
  },
  move: (from, to) => fileAt(from).move(fileAt(to), { overwrite: true }),
  copy: (from, to) => fileAt(from).copy(fileAt(to), { overwrite: true }),
  readText: (path) => fileAt(path).text(),
  async readStart(path, length) {
    // Reading through a handle takes just the first bytes, so a large file isn't loaded whole.
    const handle = fileAt(path).open(FileMode.ReadOnly);
    try {
      return handle.readBytes(length);
    } finally {
      handle.close();
    }
  },
  openWriter(path) {
    const file = fileAt(path);
    // Creating with overwrite empties a file that is already there, so no old bytes remain behind
    // shorter new content.
    file.create({ overwrite: true });
    const handle = file.open(FileMode.WriteOnly);
    return { write: (bytes) => handle.writeBytes(bytes), close: () => handle.close() };
  },
  uploadBody: async (path, name, type) => ({ uri: toUri(path), name, type }),
};
