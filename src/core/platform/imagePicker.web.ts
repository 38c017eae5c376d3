/*
 * Hands each pick to the simulated work phone under the same method name and arguments. Only the
 * two camera calls translate a permission failure into the user's message.
 */
import { cameraFailed } from "./refusal";
import type { ImagePicker, PickedImage } from "./types";
import { workPhone } from "./workPhone.web";

const call = (method: string, ...args: unknown[]) =>
  workPhone.call("ImagePicker", method, args) as Promise<PickedImage[]>;

export const imagePicker: ImagePicker = {
  takePhoto: (...args) => call("takePhoto", ...args).catch(cameraFailed),
  pickPhotos: (...args) => call("pickPhotos", ...args),
  takeVideo: () => call("takeVideo").catch(cameraFailed),
  pickVideo: () => call("pickVideo"),
};
