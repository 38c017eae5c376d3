/*
 * Checks how the phone's image picker calls Expo and how it describes the files that come back.
 * Expo's functions are replaced by ones that record each call and give a fixed answer.
 */
import { expect, it, vi } from "vitest";
import { files } from "./files";
// The phone half; without the extension it would be the browser's.
import { imagePicker } from "./imagePicker.ts";

const native = vi.hoisted(() => ({
  calls: [] as unknown[],
  answer: (name: string, value: unknown) => async (options?: unknown) => {
    // A call without options is recorded as its bare name, one with options as a pair, so one
    // comparison covers both order and options.
    native.calls.push(options ? [name, options] : name);
    return value;
  },
}));
vi.mock("expo-image-picker", () => ({
  requestCameraPermissionsAsync: native.answer("permission", { granted: true }),
  launchCameraAsync: native.answer("camera", { canceled: true, assets: null }),
  launchImageLibraryAsync: native.answer("album", {
    canceled: false,
    assets: [
      {
        uri: "/a",
        width: 3,
        height: 4,
        fileName: "新款.HEIC",
        mimeType: "image/heic",
        fileSize: 99,
      },
      { uri: "/b", width: 1, height: 2, fileName: "动图.gif", mimeType: "image/gif" },
    ],
  }),
}));

it("asks for the camera, takes photos at full quality and picks as many as wanted", async () => {
  // A cancelled camera answers with null assets, which must become an empty list.
  expect(await imagePicker.takePhoto()).toEqual([]);
  await imagePicker.pickPhotos(3);
  expect(native.calls).toEqual([
    "permission",
    ["camera", { mediaTypes: ["images"], quality: 1 }],
    ["album", expect.objectContaining({ allowsMultipleSelection: true, selectionLimit: 3 })],
  ]);
});

it("describes the file that was picked, not the original that it was made from", async () => {
  const jpeg = files.openWriter("/a");
  // A JPEG's first bytes, though Expo's answer still names the HEIC original. The content wins:
  // type and extension become JPEG's, and the size is the 4 bytes written, not 99. Nothing is
  // stored at /b, so its GIF type stays and no size is given.
  jpeg.write(new Uint8Array([0xff, 0xd8, 0xff, 0xe0]));
  jpeg.close();
  expect(await imagePicker.pickPhotos(2)).toEqual([
    { path: "/a", width: 3, height: 4, mime: "image/jpeg", size: 4, filename: "新款.jpg" },
    { path: "/b", width: 1, height: 2, mime: "image/gif", filename: "动图.gif" },
  ]);
});
