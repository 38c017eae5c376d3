import { randomBytes } from "node:crypto";
import type { People, Staff } from "./people";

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
  /** Made by the demo's login: what it binds, unbinds or completes isn't kept. */
  isDemo?: boolean;
}

export interface Phones extends People {
  devices: Device[];
  sessions: Session[];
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

const PROVIDERS = {
  MVR: { providerName: "Mivra", capabilities: ALL_CAPABILITIES },
  QNDA: {
    providerName: "Quenda日记",
    capabilities: ALL_CAPABILITIES.filter((one) => one !== "ARREARS" && one !== "STATEMENT_PDF"),
  },
  PELMAR: { providerName: "Pelmar", capabilities: ["CUSTOMER"] },
};

/** The serial numbers of the work phones. The simulated phone is the first, a stall manager's. */
export const PHONES = {
  first: "WP2026A0001",
  seller: "WP2026A0002",
  secondSeller: "WP2026A0003",
  thirdSeller: "WP2026A0004",
  operator: "WP2026A0005",
  boss: "WP2026A0006",
  quenda: "WP2026A0007",
  pelmar: "WP2026A0008",
} as const;

const HOLDERS: [phoneSn: string, name: string, provider: Device["providerType"]][] = [
  [PHONES.first, "林晓雯", "MVR"],
  [PHONES.seller, "陈志强", "MVR"],
  [PHONES.secondSeller, "黄美玲", "MVR"],
  [PHONES.thirdSeller, "吴海涛", "MVR"],
  [PHONES.operator, "罗建国", "MVR"],
  [PHONES.boss, "沈国栋", "MVR"],
  [PHONES.quenda, "何俊杰", "QNDA"],
  [PHONES.pelmar, "苏婉婷", "PELMAR"],
];

export const devices = (staff: Staff[]): Device[] =>
  HOLDERS.map(([phoneSn, name, providerType], index) => ({
    phoneSn,
    deviceId: 330101 + index,
    staffId: staff.find((one) => one.name === name)?.staffId ?? 0,
    providerType,
    providerName: PROVIDERS[providerType].providerName,
    capabilities: [...PROVIDERS[providerType].capabilities],
    businessSessionStatus: "VALID",
  }));

export function deviceOf(world: Phones, phoneSn: string): Device {
  const found = world.devices.find((one) => one.phoneSn === phoneSn);
  if (!found) throw new Error(`No work phone ${phoneSn}`);
  return found;
}

/** The live session of a work phone. */
export const sessionOf = (world: Phones, phoneSn: string): Session | undefined =>
  world.sessions.find((one) => one.phoneSn === phoneSn);

/** What the management app does when the employee logs in there: earlier sessions end. */
export function renewSession(world: Phones, phoneSn: string, staff?: Staff): Session {
  const owner =
    staff ?? world.staff.find((one) => one.staffId === deviceOf(world, phoneSn).staffId);
  if (!owner) throw new Error(`Nobody works with ${phoneSn}`);
  endSession(world, phoneSn);
  const session = { id: randomBytes(16).toString("hex"), phoneSn, staff: owner };
  world.sessions.push(session);
  return session;
}

export function endSession(world: Phones, phoneSn: string): void {
  world.sessions = world.sessions.filter((one) => one.phoneSn !== phoneSn);
}
