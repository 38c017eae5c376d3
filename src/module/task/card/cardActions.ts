/*
 * Carries out a press on a card's control: it opens the customer's chat, or copies a nickname and
 * gets WeChat to search for it. Failures along the way end in a toast, so callers have no error to
 * handle.
 */
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { copyText } from "@/core/platform/clipboard";
import { nativeModule } from "@/core/platform/nativeModule";
import { openUrl } from "@/core/platform/system";
import type { ChatLink } from "./chatLinks";

export function openChat(link: ChatLink | undefined): void {
  if (!link) return;
  if ("params" in link) NavigationService.navigate("ChatRecordModal", link.params);
  else toast.show(link.unavailable);
}

const COPIED = "微信昵称已复制";
const NOT_OPENED = "昵称已复制，微信未能打开";
const SEARCH_BY_HAND = "昵称已复制，请在微信中点搜索";

const SEARCH_ANSWERS = new Map<unknown, string>([
  [true, COPIED],
  ["search_started", COPIED],
  ["not_installed", "昵称已复制，未安装微信"],
  ["unavailable", NOT_OPENED],
  ["wechat_opened", SEARCH_BY_HAND],
]);

/** The nickname goes to the clipboard first: not every phone can type it into WeChat's search. */
export async function searchInWechat(nickname: string): Promise<void> {
  try {
    // Only false counts as a refusal. Throwing sends it the same way as a rejected copy, and
    // WeChat isn't opened.
    if ((await copyText(nickname)) === false) throw new Error("The clipboard refused");
  } catch {
    return toast.show("微信昵称复制失败，请重试");
  }
  toast.show(await openSearch(nickname).catch(() => NOT_OPENED));
}

async function openSearch(nickname: string): Promise<string> {
  // Without the native module, or with an answer not in the map, this is undefined and the URL
  // scheme is tried.
  const known = SEARCH_ANSWERS.get(await nativeModule("WechatSearch")?.open?.(nickname));
  return known ?? ((await openUrl("weixin://")) === false ? NOT_OPENED : SEARCH_BY_HAND);
}
