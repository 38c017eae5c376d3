import { getDocumentAsync } from "expo-document-picker";
import type { PickedDocument } from "./types";

/** One recording, copied into the app's cache; nothing when the user cancels. */
export async function pickAudioDocument(): Promise<PickedDocument | undefined> {
  const { assets } = await getDocumentAsync({ type: "audio/*", copyToCacheDirectory: true });
  const picked = assets?.[0];
  return picked && { uri: picked.uri, name: picked.name };
}
