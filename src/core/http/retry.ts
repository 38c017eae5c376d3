import type { ClientSettings, RequestOptions } from "./clientSettings";
import { type JxError, NetErrorType } from "./errors";

/** Carried from attempt to attempt of one call. */
export interface RetryInfo {
  /** Retries started so far; absent before the first. */
  retryTimes?: number;
  error?: JxError;
  config?: RequestOptions;
}

/** An HTTP error changes the server before the first retry, a time-out before the second. */
export function needServerSwitch({ error, retryTimes }: RetryInfo): boolean {
  if (error?.type === NetErrorType.HttpError) return retryTimes === undefined;
  return error?.type === NetErrorType.TimeOut && retryTimes === 1;
}

/** Decides on another attempt and counts it. */
export function needRetry(
  info: RetryInfo,
  options: RequestOptions,
  settings: ClientSettings,
): boolean {
  if (options.repeatTimes === 0 || info.error?.type === NetErrorType.BusinessError) return false;
  const limit = options.repeatTimes || settings.repeatTimes;
  const started = info.retryTimes ?? 0;
  if (started >= limit) return false;
  info.retryTimes = started + 1;
  return true;
}

/** The second server of a list, or its only one. */
export const switchPostFullUrl = (servers: readonly string[] = []): string | undefined =>
  servers[1] ?? servers[0];
