import { logFailure } from "../log/failure";
import { toast } from "../look/toast";
import { copyText } from "../platform/clipboard";
import { openUrl } from "../platform/system";

export async function copyWxAccount(wxAccount: string | undefined): Promise<void> {
  if (!wxAccount) return toast.show("该好友未设置微信号");
  try {
    await copyText(wxAccount);
    toast.show("微信号已复制");
  } catch (error) {
    logFailure("copying a WeChat account", error);
    toast.show("复制失败");
  }
}

/** No address leads to a friend's chat: the employee pastes the account into WeChat's search. */
export async function openWeChat(wxAccount: string | undefined): Promise<void> {
  await copyWxAccount(wxAccount);
  await openUrl("weixin://").catch(() => undefined);
}
