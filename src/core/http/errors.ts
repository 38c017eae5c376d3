import type { HttpResponse } from "./transport";

/** Why a call failed. The codes are strings. */
export enum NetErrorType {
  NotInternet = "0",
  TimeOut = "1",
  BusinessError = "2",
  HttpError = "3",
  UnknownError = "4",
  cancelRequest = "5",
  /** The request was never built or sent. */
  requestSettingError = "6",
}

/** The answer of the work-phone server; `code` below zero is a business failure. */
export interface Envelope<T = unknown> {
  code?: number;
  msg?: string;
  data?: T;
  errorCode?: string;
  [field: string]: unknown;
}

/** The error of every failed server call. Its message is meant for the user. */
export class JxError extends Error {
  type: NetErrorType = NetErrorType.UnknownError;
  /** The envelope's numeric code, for a business failure. */
  errorCode?: number;
  /** The whole envelope, for a business failure. */
  extErrorInfo?: Envelope;
  requestUrl?: string;
  requestParams?: Record<string, unknown>;
  /** Present when an HTTP response arrived. */
  response?: HttpResponse;
  /** The login count when the call began; if it has risen since, an earlier login made the call. */
  loginCount?: number;
  /** Confirmation count when the call began; if higher now, the session was confirmed since. */
  confirmationCount?: number;

  constructor(message = "", details: Partial<Omit<JxError, "name" | "message" | "stack">> = {}) {
    super(message);
    this.name = "JxError";
    Object.assign(this, details);
  }
}

export type FailureKind = "notSent" | "timeout" | "noResponse" | "status" | "cancelled";

/** How the transport reports a failure, still without a message for the user. */
export class TransportFailure extends Error {
  readonly kind: FailureKind;
  readonly response?: HttpResponse;

  constructor(kind: FailureKind, message: string, response?: HttpResponse) {
    super(message);
    this.kind = kind;
    if (response) this.response = response;
  }
}

export function isCancel(error: unknown): boolean {
  if (error instanceof TransportFailure) return error.kind === "cancelled";
  return error instanceof JxError && error.type === NetErrorType.cancelRequest;
}

/** Whether the server answered and said no. */
export const isRefusal = (error: unknown): error is JxError =>
  error instanceof JxError && error.type === NetErrorType.BusinessError;
