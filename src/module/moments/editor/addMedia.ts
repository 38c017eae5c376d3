/*
 * Runs the dialogue that adds media: ask for the source, pick, then add to the model or ask before
 * replacing the other kind. The model stays unchanged until files have been picked and, for a
 * replacement, confirmed. Failures end here, in the log and an alert.
 */
import { systemAlert } from "@/component/alert/AppAlert";
import { logFailure } from "@/core/log/failure";
import { PermissionRefused } from "@/core/platform/refusal";
import type { MomentsMediaKind } from "@/core/share/momentsEnums";
import type { MomentsEditorModel } from "./MomentsEditorModel";
import { type MediaSource, pickMomentsImages, pickMomentsVideo } from "./pickers";

/** The question before pictures replace a video, or a video replaces pictures. */
export interface ReplaceQuestion {
  title: string;
  message: string;
  confirm: string;
}

const chooseSource = () =>
  new Promise<MediaSource | undefined>((resolve) => {
    const cancel = () => resolve(undefined);
    const buttons = [
      { text: "拍摄", onPress: () => resolve("CAMERA") },
      { text: "从相册选择", onPress: () => resolve("LIBRARY") },
      { text: "取消", style: "cancel" as const, onPress: cancel },
    ];
    // Closing the alert without a button must settle the promise too, or the caller would wait
    // forever. A second `resolve` has no effect.
    systemAlert("选择来源", "", buttons, { onDismiss: cancel });
  });

/** Lets the user take or choose media of one kind for the material. */
export async function pickAndAddMedia(
  model: MomentsEditorModel,
  kind: MomentsMediaKind,
  { title, message, confirm }: ReplaceQuestion,
): Promise<void> {
  const source = await chooseSource();
  if (!source) return;
  try {
    const picked = await (kind === "IMAGE"
      ? pickMomentsImages(source, model.roomFor(kind))
      : pickMomentsVideo(source));
    // An empty list means that the user cancelled, so nothing is said.
    if (picked.length === 0) return;
    if (model.canAdd(kind)) return model.addMedia(kind, picked);
    systemAlert(title, message, [
      { text: "取消", style: "cancel" },
      { text: confirm, onPress: () => model.replaceMedia(kind, picked) },
    ]);
  } catch (error) {
    logFailure("moments picker", error);
    const isRefused = error instanceof PermissionRefused;
    systemAlert("选择失败", isRefused ? error.message : "无法读取该媒体，请稍后重试");
  }
}
