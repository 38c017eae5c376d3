import { deviceInfo } from "../platform/device";
import { shareSvc } from "../share/shareSvc";
import { initCrashReporter } from "./crash";
import { JxConfigManager } from "./jxConfigManager";

let done = false;

/** What may start only when the main tabs are on view. They can be built anew; this runs once. */
export function delayInit(): void {
  if (done) return;
  done = true;
  shareSvc.initAfterAgreePrivacyAgreement();
  if (deviceInfo().os !== "android") return;
  JxConfigManager.startGetui();
  initCrashReporter();
}
