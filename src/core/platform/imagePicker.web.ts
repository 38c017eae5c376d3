import type { ImagePicker, PickedImage } from "./types";
import { workPhone } from "./workPhone.web";

const call = (method: string, ...args: unknown[]) =>
  workPhone.call("ImagePicker", method, args) as Promise<PickedImage[]>;

export const imagePicker: ImagePicker = {
  takePhoto: () => call("takePhoto"),
  pickPhotos: (limit) => call("pickPhotos", limit),
};
