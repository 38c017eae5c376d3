/*
 * Asks the simulated phone for its position, without converting the answer.
 */
import type { Position } from "./types";
import { workPhone } from "./workPhone.web";

export const currentPosition = (): Promise<Position> =>
  workPhone.call("Location", "position", []) as Promise<Position>;
