/*
 * Hands the package's path to `workPhone` and waits for its answer.
 */
import { workPhone } from "./workPhone.web";

export async function openSystemInstaller(path: string): Promise<void> {
  await workPhone.call("System", "installPackage", [path]);
}
