import { logFailure } from "@/core/log/failure";
import { toast } from "@/core/look/toast";
import { openUrl } from "@/core/platform/system";

/** True leaves the address to the system. */
export type LinkHandler = (address: string) => boolean;

export function followLink(address: string, handler: LinkHandler): void {
  if (!handler(address)) return;
  openUrl(address).catch((error) => {
    logFailure("AI回答里的链接未能打开", error);
    toast.show("无法打开链接");
  });
}
