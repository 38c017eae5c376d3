import { type CallRecord, sampleCalls } from "./calls";
import { type Contact, sampleFriends } from "./contacts";
import { type Customer, customers } from "./customers";
import type { StoredDocument } from "./documents";
import { type Message, sampleTalks } from "./messages";
import { type Department, departments, type Staff, staff } from "./people";
import { type Device, devices, renewSession, type Session } from "./sessions";
import type { TaskLoad, UsageEvent } from "./usage";

/** The newest package of the app. */
export interface Version {
  upgradeChannel: string;
  versionName: string;
  downloadUrl: string;
  forceUpgrade: number;
}

/**
 * Everything the local server knows. Handlers read and write it, and so do tests: directly, or
 * with the functions that stand beside each kind of data.
 */
export interface World {
  /** The server's clock. */
  now(): number;
  /** Where the server is reached, for addresses that it hands out. */
  origin: string;
  version: Version;
  departments: Department[];
  staff: Staff[];
  devices: Device[];
  sessions: Session[];
  customers: Customer[];
  contacts: Contact[];
  /** Conversations by contact id. */
  messages: Map<string, Message[]>;
  messageCount: number;
  calls: CallRecord[];
  documents: Map<string, StoredDocument>;
  usage: Map<string, UsageEvent>;
  /** By the proof's token. */
  taskLoads: Map<string, TaskLoad>;
}

export function createWorld(now: () => number = Date.now): World {
  const people = staff();
  const world: World = {
    now,
    origin: "",
    version: { upgradeChannel: "app", versionName: "1.0.0", downloadUrl: "", forceUpgrade: 0 },
    departments: departments(),
    staff: people,
    devices: devices(people),
    sessions: [],
    customers: customers(people),
    contacts: [],
    messages: new Map(),
    messageCount: 0,
    calls: [],
    documents: new Map(),
    usage: new Map(),
    taskLoads: new Map(),
  };
  for (const { phoneSn, staffId } of world.devices) {
    renewSession(world, phoneSn);
    sampleFriends(world, staffId);
    sampleCalls(world, phoneSn);
  }
  sampleTalks(world);
  return world;
}
