/*
 * Opens the query screen, recognised by the member's name after a dot.
 */
import { staffOf } from "../../server/world/people";
import type { Samples } from "../samples";

export const samples: Samples = {
  QuillonQueryScreen: (world, staffId) => ({ shows: ` · ${staffOf(world, staffId).name}` }),
};
