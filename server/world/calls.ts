import { CLOSING, DAY, OPENING, startOfDay } from "../businessTime";
import { type Customers, customersOf } from "./customers";
import type { Device, Phones } from "./sessions";

/** The phone's codes for the kinds of call. */
export const CALL = { incoming: 1, outgoing: 2, missed: 3, rejected: 5 } as const;

/** One entry of a work phone's call list. */
export interface CallRecord {
  id: number;
  phoneSn: string;
  phoneNumber: string;
  callType: number;
  at: number;
  /** Seconds. */
  duration: number;
  phoneLocation: string;
}

export interface Calls extends Customers, Phones {
  calls: CallRecord[];
}

export const addCall = (world: Calls, call: Omit<CallRecord, "id">): void =>
  void world.calls.push({ ...call, id: world.calls.length + 1 });

const PLACES = ["江苏常州", "广东佛山", "湖南长沙", "湖北武汉", "浙江杭州"];
const TYPES = [CALL.outgoing, CALL.incoming, CALL.missed, CALL.outgoing, CALL.rejected];

/** When the n-th latest call was made: there is one for every 80 minutes of the market's hours. */
function momentOf(now: number, n: number): number {
  const today = startOfDay(now);
  const hours = CLOSING - OPENING;
  const openToday = Math.min(Math.max(now - today - OPENING, 0), hours);
  const sinceOpening = openToday - 600_000 - n * 4_800_000;
  const day = Math.floor(sinceOpening / hours);
  return today + day * DAY + OPENING + (sinceOpening - day * hours);
}

/** Calls of the last days, some with customers and some with numbers nobody knows. */
function callsOfPhone(world: Calls, { phoneSn, staffId }: Device): void {
  const known = customersOf(world, staffId).filter(({ mobile }) => mobile);
  for (let n = 0; n < 46; n += 1) {
    const callType = TYPES[n % TYPES.length] ?? CALL.outgoing;
    const talked = callType === CALL.outgoing || callType === CALL.incoming;
    const customer = n % 3 === 0 ? undefined : known[n % known.length];
    addCall(world, {
      phoneSn,
      phoneNumber: customer?.mobile ?? `1590000${String(2000 + n)}`,
      callType,
      at: momentOf(world.now(), n),
      duration: talked ? 20 + ((n * 47) % 400) : 0,
      phoneLocation: customer?.address ?? PLACES[n % PLACES.length] ?? "",
    });
  }
}

export function sampleCalls(world: Calls): void {
  for (const device of world.devices) callsOfPhone(world, device);
}
