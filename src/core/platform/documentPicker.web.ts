/*
 * Lets the simulated phone pick the recording, so its answer sets uri and name.
 */
import type { PickedDocument } from "./types";
import { workPhone } from "./workPhone.web";

export const pickAudioDocument = (): Promise<PickedDocument | undefined> =>
  workPhone.call("DocumentPicker", "pickAudio", []) as Promise<PickedDocument | undefined>;
