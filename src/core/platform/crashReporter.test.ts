/*
 * Checks, with the Sentry SDK replaced by mocks, that the hooks given to it redact breadcrumbs and
 * exception texts, and that reports are passed on with their tags.
 */
import { expect, it, vi } from "vitest";
import { sanitizeLogText, sanitizeLogValue } from "../log/redact";
import { crashReporter } from "./crashReporter.ts";

/**
 * Hoisted, because vi.mock is moved above the imports and its factory needs this object by then.
 */
const sentry = vi.hoisted(() => ({
  init: vi.fn(),
  captureException: vi.fn(),
  addBreadcrumb: vi.fn(),
  breadcrumbsIntegration: vi.fn(),
  reactNativeTracingIntegration: vi.fn(),
}));
vi.mock("@sentry/react-native", () => sentry);

it("removes the secrets from what the service collects on its own", () => {
  crashReporter.start({
    url: "https://key@crash.example/1",
    environment: "prod",
    tracesSampleRate: 0.03,
    maxBreadcrumbs: 30,
    redactText: sanitizeLogText,
    redactValue: sanitizeLogValue,
  });
  // The hooks are taken from the recorded init call and run by hand, since the mocked SDK never
  // calls them.
  const options = sentry.init.mock.calls[0]?.[0];
  expect(options).toMatchObject({ dsn: "https://key@crash.example/1", maxBreadcrumbs: 30 });
  expect(sentry.breadcrumbsIntegration).toHaveBeenCalledWith({ fetch: false, xhr: false });
  expect(options.beforeBreadcrumb({ message: "phone=138", data: { token: "t" } })).toEqual({
    message: "phone=***",
    data: { token: "***" },
  });
  // The second exception has no value, so the hook must pass over it without failing.
  const event = { exception: { values: [{ value: "sessionId=s" }, {}] } };
  expect(options.beforeSend(event).exception.values[0]).toEqual({ value: "sessionId=***" });
  const error = new Error("x");
  crashReporter.report(error, { tags: { type: "api-error" } });
  expect(sentry.captureException).toHaveBeenCalledWith(error, { tags: { type: "api-error" } });
});
