/*
 * Connects the app's crash reporting to Sentry. start must run first, since it hands over the
 * redaction functions that breadcrumbs and exception texts go through before they are sent; report
 * and addBreadcrumb then pass their arguments straight on.
 */
import * as Sentry from "@sentry/react-native";
import type { CrashReporter } from "./types";

export const crashReporter: CrashReporter = {
  start({ url, environment, tracesSampleRate, maxBreadcrumbs, redactText, redactValue }) {
    Sentry.init({
      dsn: url,
      environment,
      tracesSampleRate,
      maxBreadcrumbs,
      enableAutoSessionTracking: true,
      // The app's own log reports requests, redacted; here their URLs would show secrets.
      integrations: [
        Sentry.breadcrumbsIntegration({ fetch: false, xhr: false }),
        Sentry.reactNativeTracingIntegration({ traceFetch: false, traceXHR: false }),
      ],
      beforeBreadcrumb: (crumb) => redactValue(crumb) as Sentry.Breadcrumb,
      beforeSend: (event) => {
        // An event without exceptions, such as a plain message, skips the loop and leaves this
        // hook unchanged.
        for (const exception of event.exception?.values ?? []) {
          if (exception.value) exception.value = redactText(exception.value);
        }
        return event;
      },
    });
  },
  report: (error, event) => void Sentry.captureException(error, event),
  addBreadcrumb: (crumb) => Sentry.addBreadcrumb(crumb),
};
