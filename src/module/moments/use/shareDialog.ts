/*
 * Turns the result of a share into the alert that the user sees. A table picks the dialog by
 * result; a prepared pack offers to open WeChat, while a share that was handed over explains what
 * to do there.
 */
import { systemAlert } from "@/component/alert/AppAlert";
import { openWechatForMoments } from "./shareMoments";
import type { MomentsShareResult } from "./shareRoutes";

/** Says what a material pack contains. */
function getMomentsFallbackReadyMessage(content: string, preparedMediaCount = 0): string {
  // Blank content means there is no text to mention. With "新款" and a count of 0 only the copied
  // text is named, with 2 the saved media as well.
  if (!content.trim()) return "素材已保存";
  return preparedMediaCount > 0 ? "素材已保存、文案已复制" : "文案已复制";
}

function showPackReady({ preparedMediaCount }: MomentsShareResult, content: string): void {
  const ready = getMomentsFallbackReadyMessage(content, preparedMediaCount);
  const openWechat = async () => {
    if (await openWechatForMoments()) return;
    systemAlert("无法打开微信", `${ready}仍然有效，请从桌面打开正确的微信发表。`);
  };
  systemAlert(
    "素材包已准备",
    `${ready}。打开微信后，请确认当前账号，再进入“发现-朋友圈”发布；如需使用微信分身，请从桌面打开正确的微信。`,
    [
      { text: "稍后自己打开", style: "cancel" },
      { text: "打开微信", onPress: openWechat },
    ],
  );
}

function showHandedOver({ extraImagesSavedCount: saved }: MomentsShareResult): void {
  // Zero and undefined both lead to the plain message.
  if (saved) {
    systemAlert(
      "已带第 1 张图打开微信",
      `已带入第 1 张图片和文案。其余 ${saved} 张图片已存到相册“Lunoa朋友圈素材”，请在微信发布页点“+”从相册手动添加。`,
    );
  } else {
    systemAlert("已打开分享流程", "请在微信中确认本次发送内容。");
  }
}

/**
 * The `Record` type makes a new result a type error until it has a dialog here.
 */
const DIALOGS: Record<MomentsShareResult["result"], typeof showPackReady> = {
  FALLBACK_PREPARED: showPackReady,
  HANDOFF_REQUESTED: showHandedOver,
  HANDOFF_CALLBACK_OK: showHandedOver,
  CANCELLED: () => systemAlert("已取消", "素材仍保留在当前页面。"),
  FAILED_RECOVERABLE: () => systemAlert("准备失败", "请稍后重试，或重新选择媒体。"),
};

/** Tells the user how the share of `content` ended, and what is left for them to do. */
export const showShareDialog = (outcome: MomentsShareResult, content: string): void =>
  DIALOGS[outcome.result](outcome, content);
