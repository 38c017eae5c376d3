import { buildWeb, isWebBuilt } from "../scripts/setup.mjs";

/** Journeys never drive an old build, unless WEB_BUILD names one. */
export default async function build() {
  if (!process.env.WEB_BUILD && !isWebBuilt()) await buildWeb();
}
