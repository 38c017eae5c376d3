/*
 * Compares the app's route list with the `routes.ts` files found on disk, so a feature's route
 * can't be forgotten.
 */
import { readdirSync } from "node:fs";
import { resolve } from "node:path";
import { expect, test } from "vitest";
import type { RouteEntry } from "@/core/navigation/routeTable";
import { settings } from "@/core/settings/settings";

test("lists every route that a feature declares", async () => {
  // The list reads this setting once, while its module loads, so it has to be set before the
  // import.
  settings.PELMAR_TEST_BUILD = true;
  const { allRouterNames, webRoute } = await import("./routes");
  const files = readdirSync("src", { recursive: true, encoding: "utf8" });
  const features = files.filter((file) => /^(?!app\/).*\/routes\.ts$/.test(file));
  const declared: Record<string, RouteEntry | RouteEntry[]>[] = await Promise.all(
    features.map((file) => import(resolve("src", file))),
  );
  // A file may export single routes or arrays of them.
  const routes = [webRoute, ...declared.flatMap((file) => Object.values(file).flat())];
  expect(new Set(allRouterNames)).toEqual(new Set(routes.map(({ name }) => name)));
});
