import { settings } from "../settings/settings";

const LOCAL_FILES = "https://files.invalid/";

/**
 * The app takes media only from https addresses, and the local server speaks plain http. So it hands
 * its files out under an origin that exists nowhere, and here the server's own takes its place.
 */
export function fetchAddress(url: string): string {
  const { serverOrigin } = settings;
  if (!serverOrigin || !url.startsWith(LOCAL_FILES)) return url;
  return `${serverOrigin}/${url.slice(LOCAL_FILES.length)}`;
}
