/*
 * Checks how picked files become the editor's media, with the phone's picker answered by a fake:
 * limits, cancellation and video covers.
 */
import { expect, it, vi } from "vitest";
import { files } from "@/core/platform/files";
import { workPhone } from "@/core/platform/workPhone.web";
import { pickMomentsImages, pickMomentsVideo } from "./pickers";

// Stands in for the frame reader: one byte is a cover, and an empty file for "/broken" is a failed
// one.
vi.mock("@/core/platform/videoFrame", () => ({
  async writeFirstFrame(video: string, to: string) {
    const writer = files.openWriter(to);
    if (video !== "/broken") writer.write(new Uint8Array(1));
    writer.close();
  },
}));

it("takes as many pictures as were asked for, recompressed", async () => {
  // The limit of 2 cuts off "/c" before the entry without a path is dropped, so one picture is
  // left. Its width of 0 becomes undefined, which `toEqual` treats as absent.
  const picked = [{ path: "file:///a", width: 0, height: 2 }, { path: "" }, { path: "/c" }];
  workPhone.answer("ImagePicker", "pickPhotos", picked);
  expect(await pickMomentsImages("LIBRARY", 2)).toEqual([
    { path: "/a", preview: "file:///a", mime: "application/octet-stream", fileSize: 0, height: 2 },
  ]);
  expect(workPhone.calls.at(-1)?.args).toEqual([2, 0.86]);
});

it("tells a cancellation from a failure", async () => {
  workPhone.answer("ImagePicker", "takePhoto", new Error("User Cancelled"));
  expect(await pickMomentsImages("CAMERA", 1)).toEqual([]);
  workPhone.answer("ImagePicker", "takePhoto", new Error("no camera"));
  await expect(pickMomentsImages("CAMERA", 1)).rejects.toThrow("no camera");
});

it("gives each video a cover file of its own, and accepts one whose cover fails", async () => {
  const coverOf = async (path: string) => {
    workPhone.answer("ImagePicker", "pickVideo", [{ path }]);
    const [video] = await pickMomentsVideo("LIBRARY");
    return video && files.toPath(video.preview);
  };
  const covers = [await coverOf("/a"), await coverOf("/b")];
  expect(await coverOf("/broken")).toBe("");
  // Only the two good covers are in the folder: the failed one must leave no file.
  expect(await files.list("/cache/moments_dispatch")).toEqual(covers);
});
