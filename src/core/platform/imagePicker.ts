import * as Picker from "expo-image-picker";
import type { ImagePicker, PickedImage } from "./types";

const images = ({ assets }: Picker.ImagePickerResult): PickedImage[] =>
  (assets ?? []).map(({ uri, width, height }) => ({ path: uri, width, height }));

export const imagePicker: ImagePicker = {
  async takePhoto() {
    // Without the permission the camera fails and says so.
    await Picker.requestCameraPermissionsAsync();
    return images(await Picker.launchCameraAsync({ mediaTypes: ["images"], quality: 1 }));
  },
  async pickPhotos(limit) {
    const answer = await Picker.launchImageLibraryAsync({
      mediaTypes: ["images"],
      quality: 1,
      allowsMultipleSelection: limit !== 1,
      selectionLimit: limit,
      orderedSelection: true,
    });
    return images(answer);
  },
};
