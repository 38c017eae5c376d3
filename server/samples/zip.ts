/*
 * Builds the archive in memory: the entries come first, then a directory that repeats their
 * headers with their offsets, then an end record that locates the directory.
 */
import { crc32 } from "node:zlib";
import { uint16, uint32 } from "./littleEndian";

const VERSION = 20;
/**
 * A zip date is (year - 1980) * 512 + month * 32 + day, here 0 + 32 + 1.
 */
const FIRST_OF_JANUARY_1980 = 33;

/** A zip archive of text files, given by path. They aren't compressed. */
export function zipOf(texts: Record<string, string>): Buffer {
  const entries: Buffer[] = [];
  const directory: Buffer[] = [];
  let offset = 0;
  for (const [path, text] of Object.entries(texts)) {
    const name = Buffer.from(path);
    const data = Buffer.from(text);
    // These fields are the same in the entry and in the directory, so they are made once. The
    // length stands twice, as compressed and as full size.
    const header = [
      uint16(VERSION, 0, 0, 0, FIRST_OF_JANUARY_1980),
      uint32(crc32(data), data.length, data.length),
      uint16(name.length, 0),
    ];
    const entry = Buffer.concat([uint32(0x04034b50), ...header, name, data]);
    directory.push(uint32(0x02014b50), uint16(VERSION), ...header);
    directory.push(uint16(0, 0, 0), uint32(0, offset), name);
    entries.push(entry);
    // Raised only after the directory has noted where this entry starts. After the loop it is the
    // directory's own offset.
    offset += entry.length;
  }
  const listing = Buffer.concat(directory);
  const counts = uint16(0, 0, entries.length, entries.length);
  const end = [uint32(0x06054b50), counts, uint32(listing.length, offset), uint16(0)];
  return Buffer.concat([...entries, listing, ...end]);
}
