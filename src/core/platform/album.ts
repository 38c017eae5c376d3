import { Asset, requestPermissionsAsync } from "expo-media-library";
import { albumFailed } from "./refusal";

/** Saves a file of the app to the phone's photo album; fails with the phone's reason. */
export async function saveToAlbum(fileUri: string): Promise<void> {
  await requestPermissionsAsync(true);
  await Asset.create(fileUri).catch(albumFailed);
}
