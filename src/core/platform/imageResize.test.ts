/*
 * Runs the phone's resizeImage against a fake image manipulator that records what it is given. The
 * file path, the target size and the save options land in one shared list, so a single comparison
 * checks both values and order.
 */
import { expect, it, vi } from "vitest";
import type * as Half from "./imageResize.web";

/**
 * Hoisted because vi.mock runs before ordinary constants exist.
 */
const calls = vi.hoisted(() => [] as unknown[]);
vi.mock("expo-image-manipulator", () => {
  const context = {
    renderAsync: async () => ({
      width: 4000,
      height: 1000,
      saveAsync: async (options: object) => {
        calls.push(options);
        return { uri: "file:///cache/small.jpg" };
      },
    }),
    resize: (size: object) => {
      calls.push(size);
      return context;
    },
  };
  const manipulate = (uri: string) => {
    calls.push(uri);
    return context;
  };
  return { ImageManipulator: { manipulate }, SaveFormat: { JPEG: "jpeg" } };
});

// The web type check must not load the phone's `imageResize.ts`, so a variable hides its path.
const half = "./imageResize.ts";

it("the phone fits a picture into its frame", async () => {
  const { resizeImage } = (await import(/* @vite-ignore */ half)) as typeof Half;
  const frame = { maxWidth: 1080, maxHeight: 1920, quality: 80 };
  expect(await resizeImage("/photo.jpg", frame)).toBe("/cache/small.jpg");
  // 4000 × 1000 shrinks by 1080 / 4000 = 0.27, which gives a height of 270.
  const size = { width: 1080, height: 270 };
  expect(calls).toEqual(["/photo.jpg", size, { format: "jpeg", compress: 0.8 }]);
});
