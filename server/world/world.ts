import type { Binding } from "./bindings";
import type { CallRecord } from "./calls";
import type { Contact } from "./contacts";
import type { Customer } from "./customers";
import type { StoredDocument } from "./documents";
import type { Message } from "./messages";
import { type Department, departments, type Staff, staff } from "./people";
import { SAMPLES } from "./samples";
import { type Device, devices, renewSession, type Session } from "./sessions";

/** The newest package of the app. */
export interface Version {
  upgradeChannel: string;
  versionName: string;
  downloadUrl: string;
  forceUpgrade: number;
}

/** What a work phone reported about its use, once for each event id. */
export interface UsageEvent {
  eventId: string;
  featureCode: string;
  eventStage: string;
  result: string;
  operationId?: string;
  occurredAt: string;
  staffId: number;
}

/**
 * What all features of the local server share. Handlers read and write it, and so do tests:
 * directly, or with the functions that stand beside each kind of data. A feature's own state is
 * a `worldPart` in the feature's own file.
 */
export interface World {
  /** The server's clock. */
  now(): number;
  /** This world as it was made, not to be changed: what a `worldPart` is made from. */
  asItBegan(): World;
  /** Where the server is reached, for addresses that it hands out. */
  origin: string;
  version: Version;
  departments: Department[];
  staff: Staff[];
  devices: Device[];
  sessions: Session[];
  customers: Customer[];
  contacts: Contact[];
  bindings: Binding[];
  /** Conversations by contact id. */
  messages: Map<string, Message[]>;
  /** How many ids were given out, so that none comes twice after records were removed. */
  issued: { customers: number; contacts: number; bindings: number; messages: number };
  calls: CallRecord[];
  documents: Map<string, StoredDocument>;
  usage: Map<string, UsageEvent>;
}

function sampleWorld(madeAt: number): World {
  const people = staff();
  const world: World = {
    now: () => madeAt,
    asItBegan() {
      throw new Error("A part can't be read while the samples are made");
    },
    origin: "",
    version: { upgradeChannel: "app", versionName: "1.0.0", downloadUrl: "", forceUpgrade: 0 },
    departments: departments(),
    staff: people,
    devices: devices(people),
    sessions: [],
    customers: [],
    contacts: [],
    bindings: [],
    messages: new Map(),
    issued: { customers: 0, contacts: 0, bindings: 0, messages: 0 },
    calls: [],
    documents: new Map(),
    usage: new Map(),
  };
  for (const { phoneSn } of world.devices) renewSession(world, phoneSn);
  for (const fill of SAMPLES) fill(world);
  return world;
}

/** The samples depend on nothing but their moment, so making them again is as good as a copy. */
function frozenTwin({ origin, documents }: World, madeAt: number): World {
  const twin: World = { ...sampleWorld(madeAt), origin, documents, asItBegan: () => twin };
  const lists = [...Object.values(twin).filter(Array.isArray), ...twin.messages.values()];
  for (const one of [twin, twin.issued, ...lists, ...lists.flat()]) Object.freeze(one);
  return twin;
}

export function createWorld(now: () => number = Date.now): World {
  const madeAt = now();
  const world = sampleWorld(madeAt);
  let twin: World | undefined;
  world.now = now;
  world.asItBegan = () => {
    twin ??= frozenTwin(world, madeAt);
    return twin;
  };
  return world;
}
