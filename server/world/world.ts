import { departments, staff } from "./people";
import type { Records } from "./records";
import { SAMPLES } from "./samples";
import { devices, renewSession } from "./sessions";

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
export interface World extends Records {
  /** A read-only copy of this world as it was made, from which each `worldPart` is made. */
  asItBegan(): World;
  /** The newest package of the app. */
  version: {
    upgradeChannel: string;
    versionName: string;
    downloadUrl: string;
    forceUpgrade: number;
  };
  usage: Map<string, UsageEvent>;
}

function sampleWorld(madeAt: number): Omit<World, "asItBegan"> {
  const people = staff();
  const world: Omit<World, "asItBegan"> = {
    now: () => madeAt,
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

/** The samples depend only on the time, so making them again is as good as copying the world. */
function frozenTwin({ origin, documents }: World, madeAt: number): World {
  const twin: World = { ...sampleWorld(madeAt), origin, documents, asItBegan: () => twin };
  const lists = [...Object.values(twin).filter(Array.isArray), ...twin.messages.values()];
  for (const one of [twin, twin.issued, ...lists, ...lists.flat()]) Object.freeze(one);
  return twin;
}

export function createWorld(now: () => number = Date.now): World {
  const madeAt = now();
  let twin: World | undefined;
  const world: World = {
    ...sampleWorld(madeAt),
    now,
    asItBegan() {
      twin ??= frozenTwin(world, madeAt);
      return twin;
    },
  };
  return world;
}
