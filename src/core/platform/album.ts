import { Asset, getPermissionsAsync, requestPermissionsAsync } from "expo-media-library";
import { askInTurn } from "./askInTurn";
import { albumFailed } from "./refusal";

/** Saves a file of the app to the phone's photo album; fails with the phone's reason. */
export async function saveToAlbum(fileUri: string): Promise<void> {
  const { granted } = await getPermissionsAsync(true);
  if (!granted) await askInTurn(() => requestPermissionsAsync(true));
  await Asset.create(fileUri).catch(albumFailed);
}
