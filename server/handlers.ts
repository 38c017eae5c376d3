import type { Handlers, OpenHandlers } from "./call";
import { session } from "./handlers/session";

/** Every family of calls that the server answers. */
export const openHandlers: OpenHandlers = { ...session };
export const handlers: Handlers = {};
