import { cities, markets } from "./dictionaries";
import { worldPart } from "./part";

/** The inspections that a manager has set for one salesperson. */
export interface Patrol {
  /** Shops to visit each week. */
  targetNum: number;
  marketIds: number[];
}

/** Where the company's salespeople go from stall to stall. */
const CITIES = ["广州", "佛山", "杭州"];

export const patrolMarkets = cities()
  .filter(({ codeName }) => CITIES.includes(codeName))
  .flatMap((city) =>
    (markets()[city.codeValue] ?? []).map((one) => ({ ...one, rem: city.codeName })),
  );

/** `markets` are indexes into `patrolMarkets`. Two people share the first one. */
const SAMPLE: Record<string, [targetNum: number, markets: number[]]> = {
  陈志强: [12, [0, 1]],
  黄美玲: [8, [0]],
  郑雅琴: [10, [2, 3, 4]],
  许慧敏: [6, [5]],
  何俊杰: [10, [6]],
};

/** By staff id; staff without an entry have no inspections set. */
export const patrolsOf = worldPart((sample) => {
  const patrols = new Map<number, Patrol>();
  for (const { name, staffId } of sample.staff) {
    if (!SAMPLE[name]) continue;
    const [targetNum, places] = SAMPLE[name];
    const held = patrolMarkets.filter((_market, place) => places.includes(place));
    patrols.set(staffId, { targetNum, marketIds: held.map(({ codeValue }) => codeValue) });
  }
  return patrols;
});

/** The staff ids of those who may not enter the markets; at first nobody. */
export const barredFromMarkets = worldPart(() => new Set<number>());
