import { randomBytes } from "node:crypto";
import type { Staff } from "./people";
import type { World } from "./world";

type BusinessSessionStatus = "VALID" | "INVALID" | "UNKNOWN";

/** A work phone that the management app has registered for a staff member. */
export interface Device {
  phoneSn: string;
  deviceId: number;
  staffId: number;
  providerType: "MVR" | "QNDA" | "PELMAR";
  providerName: string;
  capabilities: string[];
  businessSessionStatus: BusinessSessionStatus;
}

export interface Session {
  id: string;
  phoneSn: string;
  staff: Staff;
}

const ALL_CAPABILITIES = [
  "CUSTOMER",
  "STAFF",
  "CUSTOMER_SALE_SUMMARY",
  "SALE_LIST",
  "SALE_LINE_LIST",
  "PRODUCT",
  "BUSINESS_CONTEXT",
  "ARREARS",
  "STATEMENT_PDF",
];

const device = (n: number, staffId: number): Device => ({
  phoneSn: `WP2026A${String(n).padStart(4, "0")}`,
  deviceId: 330100 + n,
  staffId,
  providerType: "MVR",
  providerName: "Mivra",
  capabilities: [...ALL_CAPABILITIES],
  businessSessionStatus: "VALID",
});

/** One work phone for each of the first four staff members; the simulated phone is the first. */
export const devices = (staff: Staff[]): Device[] =>
  staff.slice(0, 4).map((one, index) => device(index + 1, one.staffId));

export function deviceOf(world: World, phoneSn: string): Device {
  const found = world.devices.find((one) => one.phoneSn === phoneSn);
  if (!found) throw new Error(`No work phone ${phoneSn}`);
  return found;
}

/** The live session of a work phone. */
export const sessionOf = (world: World, phoneSn: string): Session | undefined =>
  world.sessions.find((one) => one.phoneSn === phoneSn);

/** What the management app does when the employee logs in there: earlier sessions end. */
export function renewSession(world: World, phoneSn: string, staff?: Staff): Session {
  const owner =
    staff ?? world.staff.find((one) => one.staffId === deviceOf(world, phoneSn).staffId);
  if (!owner) throw new Error(`Nobody works with ${phoneSn}`);
  endSession(world, phoneSn);
  const session = { id: randomBytes(16).toString("hex"), phoneSn, staff: owner };
  world.sessions.push(session);
  return session;
}

export function endSession(world: World, phoneSn: string): void {
  world.sessions = world.sessions.filter((one) => one.phoneSn !== phoneSn);
}
