import { type OpenCall, type OpenHandlers, text } from "../call";

function versionInfo({ world, query }: OpenCall) {
  text(query, "env");
  return world.version;
}

export const version: OpenHandlers = {
  // Asked by a client that looks for the quickest server.
  "GET /": () => null,
  "GET /api/workphone/versionInfo": versionInfo,
};
