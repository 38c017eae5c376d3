/*
 * Opens the recent calls, recognised by the first call's number.
 */
import { first, type Samples } from "../samples";

export const samples: Samples = {
  RecentCallsScreen: (world) => ({ shows: first(world.calls).phoneNumber }),
};
