import type { Bindings } from "./bindings";
import type { Calls } from "./calls";
import type { Documents } from "./documents";
import type { Messages } from "./messages";

/** The records that all features share. The samples fill them before there is a `World`. */
export interface Records extends Bindings, Calls, Documents, Messages {}
