import { useRef } from "react";
import { LatestLoads, type Load } from "@/core/async/latest";
import { toast } from "@/core/look/toast";
import { failureText } from "@/core/reading/failureText";
import { envConfig } from "@/core/settings/config";
import { useOwned } from "../../useOwned";
import { type Chosen, ImageChooser } from "./ImageChooser";
import { ImageUploader } from "./ImageUploader";

const SIZE = 500;

interface ImageField {
  ids: readonly string[];
  max: number;
  /** Opens the album directly, without offering the camera. */
  directSelect?: boolean | undefined;
  onChange(ids: string[]): void;
}

/**
 * The action of a field's add tile: uploads the chosen photos and adds them after those that the
 * field has by then. Nothing is reported to a field that has unmounted meanwhile.
 */
export function useImageUpload(field: ImageField): () => void {
  const latest = useRef(field);
  latest.current = field;
  const uploads = useOwned(() => new LatestLoads());

  const upload = async (load: Load, chosen: Chosen) => {
    if (load.late) return;
    try {
      const paths = [chosen].flat().map(({ path }) => path);
      const added = await load.underToast(uploadAll(paths), "上传中");
      const { ids, max, onChange } = latest.current;
      if (!load.late && ids.length < max) onChange([...ids, ...added].slice(0, max));
    } catch (error) {
      if (!load.late) toast.show(failureText(error, "上传失败"));
    }
  };

  return () => {
    const load = uploads.join();
    const room = field.max - field.ids.length;
    ImageChooser.chooseImage(
      { width: SIZE, height: SIZE, multiple: room > 1, maxFiles: room },
      (chosen) => upload(load, chosen),
      field.directSelect,
    );
  };
}

/** All ids, or the first failure: photos are added together or not at all. */
async function uploadAll(paths: string[]): Promise<string[]> {
  const { imageUrls } = envConfig;
  const [only] = paths;
  if (paths.length !== 1 || only === undefined) {
    return Promise.all(paths.map((path) => ImageUploader.newUploadFilePromise(path, imageUrls)));
  }
  return new Promise((resolve, reject) => {
    ImageUploader.newUploadFile(only, imageUrls, (...[stored, outcome]) =>
      stored ? resolve([outcome]) : reject(outcome),
    );
  });
}
