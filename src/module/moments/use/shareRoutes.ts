import { logFailure } from "@/core/log/failure";
import { saveToAlbum } from "@/core/platform/album";
import { files } from "@/core/platform/files";
import {
  type MomentsNativeCapabilities as Capabilities,
  type MomentsNativeShareAnswer,
  prepareMomentsNativeMaterialPack,
  type MomentsNativeShareRequest as Request,
  shareMomentsDirectTimeline,
  shareMomentsOpenSdk,
  shareMomentsSystemChooser,
} from "@/core/share/momentsShare";

export interface MomentsShareResult extends MomentsNativeShareAnswer {
  /** How many pictures lie in the album because the timeline took only the first. */
  extraImagesSavedCount?: number;
}

type Step = (request: Request, phone: Capabilities) => Promise<MomentsShareResult>;
type Shape = "text" | "image" | "images" | "video";

function shapeOf({ materialType, mediaPaths }: Request): Shape {
  if (materialType === "IMAGES") return mediaPaths.length > 1 ? "images" : "image";
  return materialType === "VIDEO" ? "video" : "text";
}

const BY_PACK = { route: "MATERIAL_PACK", fallbackUsed: true } as const;

/** Saves the media to the album, from where the user posts them by hand. */
const preparePack: Step = async (request, phone) => {
  if (phone.materialPack) return prepareMomentsNativeMaterialPack(request);
  for (const path of request.mediaPaths) await saveToAlbum(files.toUri(path));
  return { ...BY_PACK, result: "FALLBACK_PREPARED", preparedMediaCount: request.mediaPaths.length };
};

const part = (request: Request, from: number, to?: number): Request => ({
  ...request,
  mediaPaths: request.mediaPaths.slice(from, to),
  mimeTypes: request.mimeTypes.slice(from, to),
});

/** The timeline takes only one picture, and gets it once all the others are in the album. */
const shareMultiImageViaTimeline: Step = async (request, phone) => {
  const others = part(request, 1);
  const pack = await preparePack(others, phone);
  if (pack.result === "CANCELLED") return pack;
  const saved = pack.preparedMediaCount ?? others.mediaPaths.length;
  if (pack.result === "FAILED_RECOVERABLE" || saved < others.mediaPaths.length) {
    throw new Error("moments_extra_images_not_saved");
  }
  const answer = await shareMomentsDirectTimeline(part(request, 0, 1));
  return { ...answer, extraImagesSavedCount: saved };
};

/** The first route that suits the phone and the material is used, else a pack. */
const ROUTES: { needs: keyof Capabilities; takes: Shape[]; step: Step }[] = [
  { needs: "directTimeline", takes: ["images"], step: shareMultiImageViaTimeline },
  { needs: "directTimeline", takes: ["image"], step: shareMomentsDirectTimeline },
  { needs: "openSdk", takes: ["image", "video"], step: shareMomentsOpenSdk },
  { needs: "systemChooser", takes: ["images"], step: shareMomentsSystemChooser },
];

/** Never rejects. If a route fails, a pack follows; if that fails too, the result says so. */
export const handOver: Step = async (request, phone) => {
  const shape = shapeOf(request);
  const route = ROUTES.find(({ needs, takes }) => phone[needs] && takes.includes(shape));
  for (const step of [route?.step ?? preparePack, preparePack]) {
    try {
      return await step(request, phone);
    } catch (error) {
      logFailure("moments share", error);
    }
  }
  return {
    ...BY_PACK,
    result: "FAILED_RECOVERABLE",
    preparedMediaCount: 0,
    errorCode: "MATERIAL_PACK_FAILED",
  };
};
