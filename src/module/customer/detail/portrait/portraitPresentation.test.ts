/*
 * Pins down which text and note portraitPresentation gives, first for portraits without text and
 * then for those with one.
 */
import { expect, it } from "vitest";
import { portraitPresentation } from "./portraitPresentation";

// The order of the rules shows in the rows with status 4: QUEUED still wins over it, but FAILED
// does not.
it.each([
  [4, "QUEUED", "画像待生成"],
  [0, "RUNNING", "画像生成中"],
  [2, "RETRY_WAIT", "暂时生成失败，将自动重试"],
  [0, "INSUFFICIENT_DATA", "暂无足够互动，暂不能生成画像"],
  [4, "FAILED", "暂无足够互动，暂不能生成画像"],
  [0, "FAILED", "画像生成失败"],
  [2, "IDLE", "暂无客户画像"],
  [2, undefined, "画像生成失败"],
  [0, undefined, "画像生成中，稍后查看"],
  [1, undefined, "暂无客户画像"],
])("says why status %s in state %s has no text", (status, generationState, text) => {
  // The blank text trims to nothing, so even status 1 gets a placeholder, and the date must not
  // reach the note.
  const portrait = { status, generationState, portraitText: " ", lastSuccessAt: "昨天" };
  expect(portraitPresentation(portrait)).toEqual({ text, placeholder: true, note: "" });
});

// A legacy origin replaces the date instead of joining it.
it.each([
  [{ generationState: "QUEUED", lastSuccessAt: "3月5日" }, "画像待更新 · 更新于 3月5日"],
  [{ generationState: "FAILED" }, "更新失败，保留上次画像"],
  [{ resultOrigin: "legacy", lastSuccessAt: "3月5日" }, "历史画像"],
  [{ generationState: "SUCCEEDED", lastSuccessAt: null }, ""],
])("keeps showing a portrait with %j", (rest, note) => {
  const shown = portraitPresentation({ status: 1, portraitText: " 爱拿新款 ", ...rest });
  expect(shown).toEqual({ text: "爱拿新款", placeholder: false, note });
});
