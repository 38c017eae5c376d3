/*
 * Checks the editor's rules for text, media and order on the model alone, along with the
 * arithmetic that turns a drag into a cell. Validation is read through a single message, which is
 * empty when nothing is wrong.
 */
import { expect, it } from "vitest";
import { SAFE_CAPABILITIES } from "../MomentsRootStore";
import { MomentsEditorModel } from "./MomentsEditorModel";
import { dropIndex } from "./useCellDrag";

/**
 * The limits are small so that 10 passes and 11 fails. The count of 12 lies above nine, which
 * shows that the server's limit can't raise the model's own.
 */
const capabilities = {
  ...SAFE_CAPABILITIES,
  textLimit: { maxChars: 2 },
  imageLimit: { ...SAFE_CAPABILITIES.imageLimit, maxCount: 12, maxFileSizeBytes: 10 },
  videoLimit: { allowedMimeTypes: ["video/mp4"], maxFileSizeBytes: 10, maxDurationMs: 10 },
};
const image = { path: "a", preview: "", mime: "image/png", fileSize: 10, width: 1, height: 1 };
const video = { ...image, mime: "video/mp4", durationMs: 10 };
/**
 * Makes one picture per character, with that character as its path. The order can then be compared
 * as a plain string.
 */
const images = (paths: string) => [...paths].map((path) => ({ ...image, path }));
const order = (model: MomentsEditorModel) => model.media.map(({ path }) => path).join("");

// White space alone counts as no text. The two emoji take four UTF-16 units but count as two
// characters, so they just fit.
it.each([
  [" \n", "请填写文案或添加图片/视频"],
  ["😀😀", ""],
  ["一二三", "文案最多 2 个字"],
])("the text %j gives %j", (content, message) => {
  const model = new MomentsEditorModel(capabilities);
  model.setContent(content);
  expect(model.validationMessage).toBe(message);
});

// Rows with two faults fix the order of the checks: unreadable size, then dimensions, then format,
// then the size limit, and for a video its duration after that.
it.each([
  ["IMAGE", image, ""],
  ["IMAGE", { ...image, fileSize: 0, width: 0 }, "无法读取图片大小，请重新选择"],
  ["IMAGE", { ...image, height: undefined, mime: "" }, "无法读取图片尺寸，请重新选择"],
  ["IMAGE", { ...image, mime: "image/webp", fileSize: 11 }, "当前图片格式不支持"],
  ["IMAGE", { ...image, fileSize: 11 }, "图片文件超过当前大小限制"],
  ["VIDEO", { ...video, fileSize: 0 }, "无法读取视频大小，请重新选择"],
  ["VIDEO", { ...video, durationMs: undefined }, "无法读取视频时长，请重新选择"],
  ["VIDEO", { ...video, mime: "video/quicktime" }, "当前视频格式不支持"],
  ["VIDEO", { ...video, fileSize: 11, durationMs: 11 }, "视频文件超过当前大小限制"],
  ["VIDEO", { ...video, durationMs: 11 }, "视频时长超过当前限制"],
] as const)("%s %j gives %j", (kind, medium, message) => {
  const model = new MomentsEditorModel(capabilities);
  model.addMedia(kind, [medium]);
  expect(model.validationMessage).toBe(message);
});

it("holds nine pictures at most, or one video in their place", () => {
  const model = new MomentsEditorModel(capabilities);
  model.addMedia("IMAGE", images("1234567"));
  // Seven pictures are there already, so only the first two of these five find room.
  model.addMedia("IMAGE", images("abcde"));
  expect(order(model)).toBe("1234567ab");
  expect(() => model.addMedia("VIDEO", [video])).toThrow("switch_confirmation_required");
  // Taken before the replacement, so that the update below aims at a picture that is gone. It has
  // to be refused.
  const { localId = "", generation = 0 } = model.media[0] ?? {};
  model.replaceMedia("VIDEO", [video, video]);
  expect([model.materialType, model.media.length, model.roomFor("IMAGE")]).toEqual(["VIDEO", 1, 9]);
  expect(model.updateMedia(localId, generation, { progress: 1 })).toBe(false);
});

it("moves a picture only to another place that exists", () => {
  const model = new MomentsEditorModel(capabilities);
  model.addMedia("IMAGE", images("abc"));
  // Cleared after adding, so that only a move can set it again.
  model.dirty = false;
  const first = model.media[0]?.localId ?? "";
  // Places -1 and 3 lie outside the three pictures, and 0 is where the picture already is.
  for (const target of [-1, 0, 3]) model.reorderMedia(first, target);
  model.moveMedia("gone", 1);
  expect([order(model), model.dirty]).toEqual(["abc", false]);
  model.reorderMedia(first, 2);
  expect([order(model), model.dirty]).toEqual(["bca", true]);
});

// The cells lie in rows of three, and the second starts in the middle of the first row. A drag of
// 49 is less than half a cell and changes nothing; -100 and 140 lead one column left and one row
// down, to 3. Two rows down would be 7 and is held at 4, and one row up would be -2 and is held at
// 0.
it.each([
  [49, 0, 1],
  [100, 0, 2],
  [-100, 140, 3],
  [0, 280, 4],
  [0, -140, 0],
])("the second of five cells, dragged by %i and %i, lands at %i", (dx, dy, target) => {
  expect(dropIndex({ index: 1, count: 5 }, { dx, dy }, { width: 100, height: 140 })).toBe(target);
});
