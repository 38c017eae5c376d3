import "@/core/log/setup";
import { lazyScreen } from "@/component/lazyScreen";
import { crashReporter, initCrashReporter } from "@/core/log/crash";
import { Log2File } from "@/core/log/recorder";
import { sanitizeLogText } from "@/core/log/redact";
import { deviceInfo } from "@/core/platform/device";
import { onUncaughtError } from "@/core/platform/errors";
import { startRoot } from "@/core/platform/root";
import { settings } from "@/core/settings/settings";
import { MessageSvc } from "@/module/moments/push/MessageSvc";
import { TaskReminderService } from "@/module/task/reminder/TaskReminderService";
import { App } from "./App";
import { developmentRoot } from "./developmentRoot";
import { initJxFetch } from "./http/initJxFetch";

/** What has to be set up before the app's first screen. The partner build does none of it. */
function prepareApp() {
  onUncaughtError((error, fatal) => {
    if (!error) return;
    crashReporter.report(error);
    const { name, message } = error as Error;
    Log2File(`js error: ${fatal ? "Fatal:" : ""} ${name} ${sanitizeLogText(message)}`);
  });
  initJxFetch();
  // Android starts it later, with the main tabs.
  if (deviceInfo().os === "ios") initCrashReporter();
  // A notification press that started the app is reported as soon as this script has run.
  TaskReminderService.register();
  MessageSvc.listen();
  return App;
}

const partnerApp = () => import("./partner/PelmarPartnerApp").then((file) => file.PelmarPartnerApp);
const root = settings.PELMAR_PARTNER_BUILD ? lazyScreen(partnerApp) : prepareApp();

startRoot("Fenvor", developmentRoot() ?? root);
