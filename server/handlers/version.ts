import { type OpenCall, type OpenHandlers, text } from "../call";
import type { Version } from "../world/world";

function versionInfo({ world, query }: OpenCall): Version {
  text(query, "env");
  return world.version;
}

export const version: OpenHandlers = {
  // Asked by a client that looks for the quickest server.
  "GET /": () => null,
  "GET /api/workphone/versionInfo": versionInfo,
};
