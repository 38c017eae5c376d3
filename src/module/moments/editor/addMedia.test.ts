/*
 * Checks the words shown after a failed pick: a refused permission gets its own message, any other
 * failure a general one.
 */
import { expect, it, vi } from "vitest";
import { systemAlert } from "@/component/alert/AppAlert";
import { workPhone } from "@/core/platform/workPhone.web";
import { SAFE_CAPABILITIES } from "../MomentsRootStore";
import { pickAndAddMedia } from "./addMedia";
import { MomentsEditorModel } from "./MomentsEditorModel";

vi.mock("@/component/alert/AppAlert");

it.each([
  ["User rejected permissions", "请先开启相机权限"],
  ["Failed to read a file", "无法读取该媒体，请稍后重试"],
])('after "%s" it says "%s"', async (failure, words) => {
  workPhone.answer("ImagePicker", "takePhoto", new Error(failure));
  const question = { title: "", message: "", confirm: "" };
  const picking = pickAndAddMedia(new MomentsEditorModel(SAFE_CAPABILITIES), "IMAGE", question);
  // The source question is asked before the first `await`, so its alert is already there; the
  // first button is the camera.
  vi.mocked(systemAlert).mock.lastCall?.[2]?.[0]?.onPress?.();
  await picking;
  expect(systemAlert).toHaveBeenLastCalledWith("选择失败", words);
});
