import type { JxError } from "./errors";
import type { Method } from "./transport";

export type Fields = Record<string, unknown>;
export type Headers = Record<string, string>;
export type Cancel = () => void;

/** What the log interceptor gets, once for each attempt. */
export interface NetworkLogInfo {
  url: string;
  method: Method;
  requestHeader: Headers;
  requestData: Fields;
  status?: number;
  responseHeader?: Headers;
  responseData?: unknown;
  /** The raw failure; absent when a complete answer with a 2xx status arrived. */
  error?: unknown;
  /** Epoch milliseconds. */
  beginDate: number;
  /** Milliseconds. */
  time: number;
  extraData?: unknown;
  timeout: number;
}

export interface RequestOptions {
  httpHeader?: Headers;
  /** For each attempt, in milliseconds; 0 and absent mean the client's own. */
  timeout?: number;
  /** Retries after the first attempt: 0 sends once, absent means the client's own limit. */
  repeatTimes?: number;
  cancelKey?: string;
  /** Gets the cancel operation of each attempt. */
  cancelHandle?: (cancel: Cancel) => void;
  /** Where a `postFullUrl` fails over to: the second of these addresses, or the only one. */
  serverUrlList?: string[];
  /** The login that the call belongs to, if not the current one. */
  loginCount?: number;
  /** Handed to the log interceptor as it is. */
  extraData?: unknown;
  needEncryption?: boolean;
  /** Sends to one origin only, by the rules of `fixedRequest.ts`. A `timeout` of 0 means none. */
  fixedRequest?: boolean;
  /** Called before each attempt of a fixed request, which is sent only if the result is true. */
  fixedBeforeDispatch?: () => unknown;
}

export interface ClientSettings {
  /** The configured server. The current one can differ from it after a fail-over. */
  baseURL: string;
  timeout: number;
  repeatTimes: number;
  errorMessage: {
    NotInternetMg: string;
    TimeOutMg: string;
    HttpErrorMg: string;
    BusinessErrorMg: string;
  };
  commonParams?: Fields;
  commonUrlParams?: Fields;
  httpHeader?: Headers;
  serverList?: string[];
  encryptionApiKeyList?: string[];
  requestInterceptor?: (params: Fields, options: RequestOptions) => Fields;
  defaultResultFilterInterceptor?: (body: unknown) => unknown;
  resultErrorInterceptor?: (error: JxError, failure: unknown) => JxError;
  resultInterceptor?: (error: JxError) => void;
  logInterceptor?: (info: NetworkLogInfo) => void;
  infoLog?: (text: string) => void;
}

export const defaultSettings = (): ClientSettings => ({
  baseURL: "",
  timeout: 15000,
  repeatTimes: 3,
  errorMessage: {
    NotInternetMg: "网络未连接",
    TimeOutMg: "网络不给力，请重试",
    HttpErrorMg: "服务器开小差了，请稍后重试",
    BusinessErrorMg: "",
  },
});
