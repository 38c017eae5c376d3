import { initCrashReporter } from "../log/crash";
import { deviceInfo } from "../platform/device";
import { JxConfigManager } from "../settings/jxConfigManager";
import { shareSvc } from "../share/shareSvc";

let done = false;

/**
 * Starts what has to wait until the main tabs are visible. Does nothing when the tabs are mounted
 * again.
 */
export function delayInit(): void {
  if (done) return;
  done = true;
  shareSvc.initAfterAgreePrivacyAgreement();
  if (deviceInfo().os !== "android") return;
  JxConfigManager.startGetui();
  initCrashReporter();
}
