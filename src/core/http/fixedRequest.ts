import type { ClientState } from "./attempt";
import { JxError, NetErrorType } from "./errors";
import type { RequestOptions } from "./settings";
import type { Method } from "./transport";

export async function sendFixedRequest(
  _client: ClientState,
  _url: string,
  _params: object,
  _method: Method,
  _options: RequestOptions,
): Promise<unknown> {
  throw new JxError("invalid fixed request configuration", {
    type: NetErrorType.requestSettingError,
  });
}
