import { sampleCalls } from "./calls";
import type { Records } from "./records";
import { sampleChat } from "./sampleChat";
import { sampleContacts } from "./sampleContacts";
import { sampleCustomers } from "./sampleCustomers";
import { sampleOrders } from "./sampleOrders";
import { sampleTalks } from "./sampleTalks";

/**
 * Functions that fill the shared records of a new world, in this order. Every new world runs all of
 * them, so state that only one feature reads belongs in a `worldPart`. They use no randomness, and
 * no clock except `world.now()`.
 */
export const SAMPLES: ((world: Records) => void)[] = [
  sampleCustomers,
  sampleContacts,
  sampleTalks,
  sampleOrders,
  sampleChat,
  sampleCalls,
];
