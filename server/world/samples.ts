import { sampleCalls } from "./calls";
import type { Records } from "./records";
import { sampleChat } from "./sampleChat";
import { sampleContacts } from "./sampleContacts";
import { sampleCustomers } from "./sampleCustomers";
import { sampleOrders } from "./sampleOrders";
import { sampleTalks } from "./sampleTalks";

/**
 * What fills the shared records of a new world, in this order. Every world pays for each of them:
 * state that only one feature reads is a `worldPart`. No chance and no clock but `world.now()`.
 */
export const SAMPLES: ((world: Records) => void)[] = [
  sampleCustomers,
  sampleContacts,
  sampleTalks,
  sampleOrders,
  sampleChat,
  sampleCalls,
];
