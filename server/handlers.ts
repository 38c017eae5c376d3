import type { Handlers, OpenHandlers } from "./call";
import { callRecords } from "./handlers/callRecords";
import { dataTab } from "./handlers/dataTab";
import { logins } from "./handlers/logins";
import { referenceData } from "./handlers/referenceData";
import { session } from "./handlers/session";
import { usage } from "./handlers/usage";
import { version } from "./handlers/version";
import { webPages } from "./handlers/webPages";

/** Every family of calls that the server answers. */
export const openHandlers: OpenHandlers = { ...session, ...logins, ...version };
export const handlers: Handlers = {
  ...referenceData,
  ...dataTab,
  ...callRecords,
  ...usage,
  ...webPages,
};
