import { settings } from "../settings/settings";

const LOCAL_FILES = "https://files.invalid/";

/**
 * The app takes media only from https addresses, and the local server speaks plain http. So its
 * files get URLs with an origin that doesn't exist, which is replaced here by the server's own.
 */
export function fetchAddress(url: string): string {
  const { serverOrigin } = settings;
  if (!serverOrigin || !url.startsWith(LOCAL_FILES)) return url;
  return `${serverOrigin}/${url.slice(LOCAL_FILES.length)}`;
}
