import { type OpenCall, type OpenHandlers, text } from "../call";

function versionInfo({ world, query }: OpenCall) {
  text(query, "env");
  return world.version;
}

export const version: OpenHandlers = {
  // Called by clients that look for the fastest server.
  "GET /": () => null,
  "GET /api/workphone/versionInfo": versionInfo,
};
