/*
 * Sends one request per permission to the simulated phone; Promise.all keeps the answers in the
 * order of the names.
 */
import type { AndroidPermission, IosPermission } from "./types";
import { workPhone } from "./workPhone.web";

const request = (name: string) =>
  workPhone.call("Permissions", "request", [name]) as Promise<string>;

export const requestAndroidPermissions = (names: AndroidPermission[]): Promise<string[]> =>
  Promise.all(names.map(request));

export const requestIosPermission = (name: IosPermission): Promise<string> => request(name);
