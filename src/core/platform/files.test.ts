/*
 * Runs the phone's file functions against a map from URI to bytes that plays the part of
 * expo-file-system. The one test follows a file through writing, moving, copying and removal, so
 * each step relies on what the steps before it left in the map.
 */
import { expect, it, vi } from "vitest";
import type { Files } from "./types";

const disk = vi.hoisted(() => new Map<string, Uint8Array>());
vi.mock("expo-file-system", () => {
  class File {
    constructor(readonly uri: string) {}
    get exists() {
      return disk.has(this.uri);
    }
    get size() {
      return disk.get(this.uri)?.length ?? 0;
    }
    /**
     * Fixed, so that the result of info can be compared with an exact value.
     */
    modificationTime = 5;
    create() {
      disk.set(this.uri, new Uint8Array());
    }
    delete() {
      disk.delete(this.uri);
    }
    async move(to: File) {
      disk.set(to.uri, disk.get(this.uri) as Uint8Array);
      disk.delete(this.uri);
    }
    async copy(to: File) {
      disk.set(to.uri, disk.get(this.uri) as Uint8Array);
    }
    open() {
      return {
        // Appends, as a real handle does when it writes on from its last position, so two writes
        // add up to one file of three bytes.
        writeBytes: (bytes: Uint8Array) =>
          disk.set(this.uri, new Uint8Array([...(disk.get(this.uri) ?? []), ...bytes])),
        readBytes: (length: number) => disk.get(this.uri)?.slice(0, length),
        close() {},
      };
    }
  }
  const Paths = {
    cache: { uri: "file:///data/user/0/app/cache/" },
    info: (uri: string) => ({ exists: disk.has(uri), isDirectory: false }),
  };
  return { File, Paths, FileMode: {} };
});

// The web type check must not load the phone's `files.ts`, so a variable hides its path.
const half = "./files.ts";

it("the phone's files are addressed by plain paths", async () => {
  const { files } = (await import(/* @vite-ignore */ half)) as { files: Files };
  expect(files.cacheFolder()).toBe("/data/user/0/app/cache");
  expect(files.toUri("content://media/1")).toBe("content://media/1");
  // The Chinese characters, the space and the #, which would begin a fragment in a URI, make the
  // round trip test both encoding and decoding.
  const path = "/data/对账 单#1.pdf";
  expect(files.toPath(files.toUri(path))).toBe(path);
  const writer = files.openWriter(path);
  writer.write(new Uint8Array([1, 2]));
  writer.write(new Uint8Array([3]));
  writer.close();
  await files.move(path, "/data/b");
  expect(await files.info(path)).toBeUndefined();
  expect(await files.info("/data/b")).toEqual({ size: 3, modified: 5, isFolder: false });
  expect(await files.readStart("/data/b", 2)).toEqual(new Uint8Array([1, 2]));
  await files.copy("/data/b", "/data/c");
  await files.remove("/data/b");
  // The second removal finds nothing and must still resolve.
  await files.remove("/data/b");
  expect((await files.info("/data/c"))?.size).toBe(3);
  await files.remove("/data/c");
  expect(disk.size).toBe(0);
});
