import { type Department, departments, type Staff, staff } from "./people";
import { type Device, devices, renewSession, type Session } from "./sessions";

/**
 * Everything the local server knows. Handlers read and write it, and so do tests: directly, or
 * with the functions that stand beside each kind of data.
 */
export interface World {
  /** The server's clock. */
  now(): number;
  /** Where the server is reached, for addresses that it hands out. */
  origin: string;
  departments: Department[];
  staff: Staff[];
  devices: Device[];
  sessions: Session[];
}

export function createWorld(now: () => number = Date.now): World {
  const people = staff();
  const world: World = {
    now,
    origin: "",
    departments: departments(),
    staff: people,
    devices: devices(people),
    sessions: [],
  };
  for (const one of world.devices) renewSession(world, one.phoneSn);
  return world;
}
