/*
 * Opens the screens that show, write, use and dispatch a material. The detail screen is given an
 * id, whereas the two editors are given a whole detail response, built by `sourceIn` from records
 * in the world.
 */
import { documentAddress } from "../../server/samples/address";
import { momentsOf } from "../../server/world/moments";
import { SAMPLE_MOMENTS } from "../../server/world/sampleMoments";
import type { World } from "../../server/world/world";
import type { MomentsDetailResponse } from "../../src/module/moments/contract";
import { first, type Samples } from "../samples";

const { createdMaterial: materialId, pictureDelivery: deliveryId } = SAMPLE_MOMENTS;

/** The editors get their material from the detail screen, and ask the server for none. */
function sourceIn(world: World): MomentsDetailResponse {
  // Both editors are expected to show 拖动排序 · 3, so a material with exactly three media is needed.
  // `first` throws if there is none.
  const { content, media } = first(
    momentsOf(world).materials.filter((it) => it.media.length === 3),
  );
  const createdAt = "2026-03-05T08:00:00Z";
  // Content and media come from the material found above, but the id is the fixed sample's. The
  // media are numbered by their place, here 0 to 2.
  return {
    material: { materialId, creatorName: "沈国栋", content, materialType: "IMAGES", createdAt },
    media: media.map(({ kind, metadata, documentId }, sequenceNo) => ({
      mediaId: documentId,
      sequenceNo,
      kind,
      url: documentAddress(documentId),
      metadata,
    })),
    accessRole: "RECEIVER",
    allowedActions: ["USE"],
  };
}

export const samples: Samples = {
  MomentsDetailScreen: () => ({ params: { materialId }, shows: "东门档口返单到货" }),
  MomentsCreateScreen: (world) => ({
    params: { copySource: sourceIn(world) },
    shows: "拖动排序 · 3",
  }),
  MomentsUseEditorScreen: (world) => ({
    params: { source: sourceIn(world), deliveryId },
    shows: "拖动排序 · 3",
  }),
  MomentsAudienceScreen: (world) => ({
    params: { mode: "CREATE", draft: { materialType: "TEXT", content: "新款到仓" } },
    shows: `${world.devices.length} 台工作机`,
  }),
  MomentsDispatchSuccessScreen: () => ({
    params: { materialId, deliveredCount: 4, alreadyReceivedCount: 2 },
    shows: "已派发给 4 台工作机",
  }),
};
