import { workPhone } from "./workPhone.web";

export async function saveToAlbum(fileUri: string): Promise<void> {
  await workPhone.call("Album", "save", [fileUri]);
}
