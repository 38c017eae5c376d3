import * as Picker from "expo-image-picker";
import { IMAGE_ENDINGS, imageTypeOf } from "../imageType";
import { files } from "./files";
import type { ImagePicker, PickedImage } from "./types";

/** On Android the library's type, size and name are the original's, though a HEIC came as a JPEG. */
async function imageOf(asset: Picker.ImagePickerAsset): Promise<PickedImage> {
  const { uri: path, width, height, fileName } = asset;
  const type = await imageTypeOf(path).catch(() => undefined);
  const size = (await files.info(path).catch(() => undefined))?.size;
  const mime = type ?? asset.mimeType;
  const isConverted = type && type !== asset.mimeType;
  const filename = isConverted
    ? fileName?.replace(/(\.[^.]*)?$/, `.${IMAGE_ENDINGS[type]}`)
    : fileName;
  return {
    path,
    width,
    height,
    ...(mime && { mime }),
    ...(size && { size }),
    ...(filename && { filename }),
  };
}

const images = ({ assets }: Picker.ImagePickerResult): Promise<PickedImage[]> =>
  Promise.all((assets ?? []).map(imageOf));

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
