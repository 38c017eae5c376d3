import "@/core/log/setup";
import { workPhone } from "@/core/platform/workPhone.web";

/** The lines written to the phone's log since the last call. */
export const logLines = (): string[] =>
  workPhone.calls
    .splice(0)
    .filter(({ module, method }) => module === "LogRecorder" && method === "log")
    .map(({ args }) => String(args[1]));
