import type { CrashReporter } from "./types";
import { workPhone } from "./workPhone.web";

/** A browser sends no crash reports; the simulated phone shows what would have been sent. */
export const crashReporter: CrashReporter = {
  start: ({ url, environment }) => {
    workPhone.call("CrashReporter", "start", [{ url, environment }]);
  },
  report: (error, event) => void workPhone.call("CrashReporter", "report", [error, event]),
  addBreadcrumb: () => {},
};
