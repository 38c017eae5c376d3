/*
 * Forwards system actions to `workPhone` by module and method name, with the arguments in an
 * array.
 */
import { workPhone } from "./workPhone.web";

export async function openUrl(url: string): Promise<unknown> {
  const answer = await workPhone.call("System", "openUrl", [url]);
  // Opens a tab for web addresses after `workPhone` has answered; a "tel:" address opens none.
  if (/^https?:/i.test(url)) globalThis.open?.(url, "_blank", "noopener");
  return answer;
}

export const canOpenUrl = (url: string): Promise<boolean> =>
  workPhone.call("System", "canOpenUrl", [url]) as Promise<boolean>;
export const openSettings = (): Promise<void> =>
  workPhone.call("System", "openSettings", []) as Promise<void>;
export const quitApp = (): void => void workPhone.call("System", "quit", []);
