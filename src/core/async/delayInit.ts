import { initCrashReporter } from "../log/crash";
import { deviceInfo } from "../platform/device";
import { JxConfigManager } from "../settings/jxConfigManager";
import { shareSvc } from "../share/shareSvc";

let done = false;

/** What may start only when the main tabs are visible. They can be remounted; this runs once. */
export function delayInit(): void {
  if (done) return;
  done = true;
  shareSvc.initAfterAgreePrivacyAgreement();
  if (deviceInfo().os !== "android") return;
  JxConfigManager.startGetui();
  initCrashReporter();
}
