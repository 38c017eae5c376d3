/*
 * Sends each call straight to the backend's `answer`, with no network in between, and unwraps the
 * envelope. The phone's session is looked up anew at every call, not once when the caller is made.
 */
import { type Backend, COOKIE } from "./backend";
import type { Fields } from "./call";
import { sessionOf } from "./world/sessions";

/** For tests: calls gateway methods as a work phone's user. Returns `data`, or throws `msg`. */
export const gatewayCaller =
  ({ world, answer }: Backend, phoneSn: string) =>
  async <Data = Fields>(method: string, jsonParam: Fields = {}): Promise<Data> => {
    const reply = await answer({
      method: "POST",
      url: "/workphone/api.do",
      headers: {
        "content-type": "application/json",
        cookie: `${COOKIE}=${sessionOf(world, phoneSn)?.id}`,
      },
      bytes: Buffer.from(JSON.stringify({ apiKey: `tq-brivo-${method}`, jsonParam })),
    });
    const { code, msg, data } = JSON.parse(String(reply?.body));
    // Codes from 0 up count as success; a `Refusal` carries -1 unless it sets another code.
    if (code < 0) throw new Error(msg);
    return data;
  };
