import { logFailure } from "../log/failure";
import { toast } from "../look/toast";
import { openUrl } from "../platform/system";

/** Leaves the address to the phone: a web page opens in its browser. */
export function openOutside(address: string): void {
  openUrl(address).catch((error) => {
    logFailure("AI回答里的链接未能打开", error);
    toast.show("无法打开链接");
  });
}
