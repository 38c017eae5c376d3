import { toast } from "@/core/look/toast";
import { imagePicker } from "@/core/platform/imagePicker";
import { PermissionRefused } from "@/core/platform/refusal";
import type { PickedImage } from "@/core/platform/types";
import { showActionSheetWithOptions } from "../../overlay/ActionSheet";

export interface ChooseOptions {
  /** Lets the user pick several photos from the album. */
  multiple?: boolean;
  maxFiles?: number;
  /** Ignored: photos keep their size. */
  width?: number;
  height?: number;
}

/** One photo, or a list if `multiple` photos were picked from the album. */
export type Chosen = PickedImage | PickedImage[];

/** Takes a photo or picks photos. Nothing is reported when the user cancels. */
export const ImageChooser = {
  chooseImage(options: ChooseOptions, done: (chosen: Chosen) => void, directSelect = false): void {
    if (directSelect) {
      void ImageChooser.selectImage(options, done);
      return;
    }
    showActionSheetWithOptions({ options: ["拍摄照片", "从相册中选取"] }, (index) =>
      index === 0 ? takePhoto(done) : ImageChooser.selectImage(options, done),
    );
  },

  async selectImage(options: ChooseOptions = {}, done: (chosen: Chosen) => void): Promise<void> {
    const { multiple = false, maxFiles = 0 } = options;
    const picked = await imagePicker.pickPhotos(multiple ? maxFiles : 1).catch(() => []);
    const [first] = picked;
    if (first) done(multiple ? picked : first);
  },
};

async function takePhoto(done: (chosen: Chosen) => void): Promise<void> {
  let photo: PickedImage | undefined;
  try {
    [photo] = await imagePicker.takePhoto();
  } catch (error) {
    if (error instanceof PermissionRefused) toast.show(error.message);
  }
  if (photo) done(photo);
}
