/*
 * Takes or picks photos and videos through the phone's system screens and turns each chosen asset
 * into the app's own record. The camera path goes through openCamera, which asks for permission
 * first; the library path opens the picker directly. Both end in images or videos, which read
 * assets in parallel but keep their order, and give an empty list when the user cancels.
 */
import * as Picker from "expo-image-picker";
import { IMAGE_ENDINGS, imageTypeOf } from "../media/imageType";
import { askInTurn } from "./askInTurn";
import { files } from "./files";
import { cameraFailed } from "./refusal";
import type { ImagePicker, PickedImage, PickedVideo } from "./types";

/** Android's picker reports the original's type, size and name, even for a HEIC turned JPEG. */
async function imageOf(asset: Picker.ImagePickerAsset): Promise<PickedImage> {
  // The type read from the file wins over the reported one. When they differ, the name gets the
  // real type's ending: IMG_1.HEIC loses .HEIC, and a name without a dot has the ending appended.
  // A failed read of type or size is swallowed, so the picture still arrives with fewer fields.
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

async function videoOf(asset: Picker.ImagePickerAsset): Promise<PickedVideo> {
  return { ...(await imageOf(asset)), ...(asset.duration && { durationMs: asset.duration }) };
}

const videos = ({ assets }: Picker.ImagePickerResult): Promise<PickedVideo[]> =>
  Promise.all((assets ?? []).map(videoOf));

async function openCamera(options: Picker.ImagePickerOptions) {
  const { granted } = await askInTurn(Picker.requestCameraPermissionsAsync);
  // On Android the camera would ask again, and after two refusals it can never ask again.
  if (!granted) cameraFailed("no permission");
  return askInTurn(() => Picker.launchCameraAsync(options)).catch(cameraFailed);
}

/**
 * A limit of 1 turns multiple selection off.
 */
export const imagePicker: ImagePicker = {
  takePhoto: (quality = 1) => openCamera({ mediaTypes: ["images"], quality }).then(images),
  async pickPhotos(limit, quality = 1) {
    const answer = await Picker.launchImageLibraryAsync({
      mediaTypes: ["images"],
      quality,
      allowsMultipleSelection: limit !== 1,
      selectionLimit: limit,
      orderedSelection: true,
    });
    return images(answer);
  },
  takeVideo: () => openCamera({ mediaTypes: ["videos"] }).then(videos),
  pickVideo: () => Picker.launchImageLibraryAsync({ mediaTypes: ["videos"] }).then(videos),
};
