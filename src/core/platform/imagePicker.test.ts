import { expect, it, vi } from "vitest";
// The phone half; without the extension it would be the browser's.
import { imagePicker } from "./imagePicker.ts";

const native = vi.hoisted(() => ({
  calls: [] as unknown[],
  answer: (name: string, value: unknown) => async (options?: unknown) => {
    native.calls.push(options ? [name, options] : name);
    return value;
  },
}));
vi.mock("expo-image-picker", () => ({
  requestCameraPermissionsAsync: native.answer("permission", { granted: true }),
  launchCameraAsync: native.answer("camera", { canceled: true, assets: null }),
  launchImageLibraryAsync: native.answer("album", {
    canceled: false,
    assets: [{ uri: "file:///a.jpg", width: 3, height: 4, exif: {} }],
  }),
}));

it("asks for the camera, takes photos at full quality and picks as many as wanted", async () => {
  expect(await imagePicker.takePhoto()).toEqual([]);
  expect(await imagePicker.pickPhotos(3)).toEqual([{ path: "file:///a.jpg", width: 3, height: 4 }]);
  expect(native.calls).toEqual([
    "permission",
    ["camera", { mediaTypes: ["images"], quality: 1 }],
    ["album", expect.objectContaining({ allowsMultipleSelection: true, selectionLimit: 3 })],
  ]);
});
