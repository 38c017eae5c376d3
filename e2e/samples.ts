import { readdirSync } from "node:fs";
import { createRequire } from "node:module";
import { basename, resolve } from "node:path";
import { deviceOf } from "../server/world/sessions";
import type { World } from "../server/world/world";
import type { RouteName, RouteParams } from "../src/core/navigation/routeTable";

/** One way to open a route or tab, for the checks that open them all. */
export interface Sample<Params = object | undefined> {
  /** Callbacks among them do nothing. */
  params?: Params;
  /** A text, or a part of one, that is there only once the server's data are drawn. */
  shows: string;
  /** The route has no screen: it leads back to the tabs, which show `shows`. */
  forwardsToTabs?: boolean;
}

/** Runs before the app starts, so it may add to the world. `staffId` is who will be logged in. */
type MakeSample<Params = object | undefined> = (world: World, staffId: number) => Sample<Params>;

/**
 * What each file in `e2e/samples/` exports as `samples`. Where its screens exist only in another
 * edition, it exports the `settings` of that build too.
 */
export type Samples = { [N in RouteName]?: MakeSample<RouteParams[N]> } & {
  [tab: `Tab${string}`]: MakeSample<undefined>;
};

export interface RouteSample {
  /** The name of its file. */
  feature: string;
  route: string;
  settings: object;
  make(world: World): Sample;
}

const folder = resolve("e2e/samples");
const load = createRequire(`${folder}/`);

export function allSamples(): RouteSample[] {
  return readdirSync(folder).flatMap((file) => {
    const given: { samples: Record<string, MakeSample>; settings?: object } = load(`./${file}`);
    const { samples, settings = {} } = given;
    return Object.entries(samples).map(([route, make]) => ({
      feature: basename(file, ".ts"),
      route,
      settings,
      make: (world) => make(world, deviceOf(world, "WP2026A0001").staffId),
    }));
  });
}

/** The first record; fails if the world has none. */
export function first<T>(records: readonly T[]): T {
  const [record] = records;
  if (record === undefined) throw new Error("The world has no record for this sample");
  return record;
}
