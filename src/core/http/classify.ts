import { networkState } from "../platform/network";
import { asText, isRecord } from "../reading/answer";
import type { ClientSettings } from "./clientSettings";
import { type Envelope, isCancel, JxError, NetErrorType, TransportFailure } from "./errors";

const BUSINESS_ERROR = "BusinessError";

/** An envelope's `msg` is shown to the user, so anything but a string or a number is dropped. */
function withTextMessage(body: unknown): unknown {
  if (!isRecord(body) || body.msg === undefined || body.msg === null) return body;
  return { ...body, msg: asText(body.msg) };
}

/** Gives the body of a good answer and fails for an envelope with a negative code. */
export function defaultResultFilter(settings: ClientSettings, sent: unknown): unknown {
  if (settings.defaultResultFilterInterceptor) return settings.defaultResultFilterInterceptor(sent);
  const body = withTextMessage(sent);
  const code = (body as Envelope | null | undefined)?.code;
  if (!code || !(code < 0)) return body;
  throw new JxError(BUSINESS_ERROR, {
    type: NetErrorType.BusinessError,
    errorCode: code,
    extErrorInfo: body as Envelope,
  });
}

/** Turns any failure of an attempt into a `JxError` with a message for the user. */
export async function getJxError(settings: ClientSettings, failure: unknown): Promise<JxError> {
  const error = new JxError("", failure instanceof Error ? { ...failure } : {});
  const is = (type: NetErrorType, message: string) => Object.assign(error, { type, message });
  const texts = settings.errorMessage;

  if (isCancel(failure)) return is(NetErrorType.cancelRequest, "cancel request");
  if (failure instanceof Error && failure.message.startsWith(BUSINESS_ERROR)) {
    const message = texts.BusinessErrorMg || error.extErrorInfo?.msg || "";
    return is(NetErrorType.BusinessError, message);
  }
  if (error.response) {
    return is(NetErrorType.HttpError, `${texts.HttpErrorMg}(${error.response.status})`);
  }
  if (!(failure instanceof TransportFailure) || failure.kind === "notSent") {
    return is(NetErrorType.requestSettingError, "");
  }
  if (failure.kind === "timeout") return is(NetErrorType.TimeOut, texts.TimeOutMg);
  const network = await networkState().catch(() => undefined);
  if (network?.isConnected === false) return is(NetErrorType.NotInternet, texts.NotInternetMg);
  return is(NetErrorType.UnknownError, `网络连接错误:${failure.message}`);
}
