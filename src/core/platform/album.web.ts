/*
 * Has `workPhone` save the file, and hands a rejection to `albumFailed` as the native version
 * does.
 */
import { albumFailed } from "./refusal";
import { workPhone } from "./workPhone.web";

export async function saveToAlbum(fileUri: string): Promise<void> {
  const saving = workPhone.call("Album", "save", [fileUri]) as Promise<unknown>;
  await saving.catch(albumFailed);
}
