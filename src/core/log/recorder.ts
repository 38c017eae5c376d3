import type { NetworkLogInfo } from "../http/clientSettings";
import { nativeModule } from "../platform/nativeModule";

/** Kinds of entries in the phone's log. */
export enum LogTypeEnum {
  CodeLog = 1,
  CrashLog = 2,
  NetworkLog = 3,
  DataBaseLog = 4,
  MessagePushLog = 5,
  ScreenTrakLog = 6,
  PerfLog = 7,
}

export interface RecorderConfig {
  url: string;
  aesKey: string;
  aesIV: string;
  product: string;
}

interface LogGlobals {
  /** Any code may write log lines through these two. */
  jxconsole?: { log(text: string): void };
  jxlog?: (text: string) => void;
}
const globals = globalThis as LogGlobals;

const native = () => nativeModule("LogRecorder");
let config: object = {};
let interceptor: ((text: string) => void) | undefined;

/** The phone's log recorder: it encrypts the entries, keeps their files and uploads them. */
export const logRecorder = {
  setup(next: RecorderConfig): void {
    config = next;
    native()?.setup?.(next);
  },
  setExtraInfo(extra: object): void {
    native()?.setParams?.({ ...config, ...extra });
  },
  log(type: LogTypeEnum, text: string): void {
    native()?.log?.(type, text);
    interceptor?.(text);
  },
  logDefault(text: string): void {
    logRecorder.log(LogTypeEnum.CodeLog, text);
  },
  logFlush(): void {
    native()?.flush?.();
  },
  /** One listener gets the text of every entry. */
  setLogInterceptor(next: (text: string) => void): void {
    interceptor = next;
  },
  /** The names of the log files, the latest first. */
  async allFilesInfo(): Promise<string[]> {
    const files = (await native()?.allFilesInfo?.()) ?? {};
    return Object.keys(files).sort().reverse();
  },
  uploadLogFile: async (request: unknown): Promise<unknown> => native()?.uploadLogFile?.(request),
};

export function installLogGlobals(): void {
  globals.jxconsole = { log: logRecorder.logDefault };
  globals.jxlog = logRecorder.logDefault;
}

/** The recorder loses entries of this length and more. */
export const MAX_LINE_LENGTH = 4000;

/** Writes a readable line to the phone's log file; a record is written as its JSON text. */
export function Log2File(value: unknown): void {
  const text = typeof value === "object" ? JSON.stringify(value) : value;
  if (typeof text !== "string" || !text || text.length >= MAX_LINE_LENGTH) return;
  globals.jxconsole?.log(text);
}

/** The address and parameters of a request as one readable line. */
export function formateRequestString({ url, requestData }: NetworkLogInfo): string {
  const entries = Object.entries(requestData ?? {}).map(([key, value]) => {
    if (value === null || value === undefined) return "";
    return `${key}=${typeof value === "object" ? JSON.stringify(value) : String(value)}`;
  });
  return `${url}?${entries.join("&")}`;
}
