import "@/core/log/setup";
import { crashReporter } from "@/core/log/crash";
import { Log2File } from "@/core/log/recorder";
import { sanitizeLogText } from "@/core/log/redact";
import { onUncaughtError } from "@/core/platform/errors";
import { startRoot } from "@/core/platform/root";
import { settings } from "@/core/settings";
import { TaskReminderService } from "@/module/task/reminder/TaskReminderService";
import { App } from "./App";
import { developmentRoot } from "./developmentRoot";

if (!settings.PELMAR_PARTNER_BUILD) {
  onUncaughtError((error, fatal) => {
    if (!error) return;
    crashReporter.report(error);
    const { name, message } = error as Error;
    Log2File(`js error: ${fatal ? "Fatal:" : ""} ${name} ${sanitizeLogText(message)}`);
  });
}

TaskReminderService.register();
startRoot("Fenvor", developmentRoot() ?? App);
