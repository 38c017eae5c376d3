import { worldPart } from "./part";
import { sampleMoments } from "./sampleMoments";
import type { World } from "./world";

export interface Metadata {
  mimeType: string;
  fileSize: number;
  width?: number;
  height?: number;
  durationMs?: number;
}

/** A picture or a video whose upload is confirmed. */
export interface Medium {
  kind: "IMAGE" | "VIDEO";
  metadata: Metadata;
  /** Ids of the document server. */
  documentId: string;
  coverId?: string;
}

/** The permission to upload one picture or video. It gains the ids of the files as they arrive. */
export interface Ticket extends Omit<Medium, "documentId"> {
  staffId: number;
  documentId?: string;
  coverFileSize?: number;
  /** Set by the confirmation. */
  mediaRef?: string;
}

export interface Material {
  materialId: string;
  creatorId: number;
  content: string;
  media: Medium[];
  createdAt: number;
}

export interface Delivery {
  deliveryId: string;
  materialId: string;
  phoneSn: string;
  deliveredAt: number;
  openedAt?: number;
}

interface ShareEvent {
  materialId: string;
  staffId: number;
  route: string;
  result: string;
}

/** A message that the server would hand to the push service. */
export interface Push {
  phoneSn: string;
  cid: string;
  payload: { deepLinkType: "MOMENTS_DELIVERY"; deliveryId: string };
}

export interface Moments {
  tickets: Map<string, Ticket>;
  /** By `mediaRef`. */
  media: Map<string, Medium & { staffId: number }>;
  materials: Material[];
  deliveries: Delivery[];
  shares: ShareEvent[];
  /** The push client ids, by the serial numbers of their phones. */
  clientIds: Map<string, string>;
  pushes: Push[];
}

/** Too large for a JavaScript number, like the ids of the real server. */
const FIRST_MATERIAL = 7_100_000_000_000_000_001n;
const FIRST_DELIVERY = 7_200_000_000_000_000_001n;

export const momentsOf = worldPart((sample) => {
  const moments: Moments = {
    tickets: new Map(),
    media: new Map(),
    materials: [],
    deliveries: [],
    shares: [],
    clientIds: new Map(),
    pushes: [],
  };
  for (const { receivers, openers, sharers, ...written } of sampleMoments(sample)) {
    const { materialId, createdAt } = addMaterial(moments, written);
    for (const delivery of deliver(moments, materialId, receivers, createdAt)) {
      if (openers.includes(delivery.phoneSn)) delivery.openedAt = createdAt + 600_000;
    }
    for (const staffId of sharers) {
      moments.shares.push({ materialId, staffId, route: "OPEN_SDK", result: "HANDOFF_REQUESTED" });
    }
  }
  return moments;
});

export function addMaterial(moments: Moments, written: Omit<Material, "materialId">): Material {
  const materialId = String(FIRST_MATERIAL + BigInt(moments.materials.length));
  const material = { materialId, ...written };
  moments.materials.push(material);
  return material;
}

const deliveriesOf = (moments: Moments, materialId: string): Delivery[] =>
  moments.deliveries.filter((one) => one.materialId === materialId);

export const receiversOf = (moments: Moments, materialId: string): Set<string> =>
  new Set(deliveriesOf(moments, materialId).map(({ phoneSn }) => phoneSn));

/** Delivers to phones that don't have the material yet, with a push if they have a client id. */
export function deliver(moments: Moments, materialId: string, phones: string[], at: number) {
  const served = receiversOf(moments, materialId);
  return phones
    .filter((phoneSn) => !served.has(phoneSn))
    .map((phoneSn) => {
      const deliveryId = String(FIRST_DELIVERY + BigInt(moments.deliveries.length));
      const delivery: Delivery = { deliveryId, materialId, phoneSn, deliveredAt: at };
      moments.deliveries.push(delivery);
      const cid = moments.clientIds.get(phoneSn);
      const payload = { deepLinkType: "MOMENTS_DELIVERY" as const, deliveryId };
      if (cid) moments.pushes.push({ phoneSn, cid, payload });
      return delivery;
    });
}

export function materialTypeOf({ media: [first] }: Pick<Material, "media">) {
  if (!first) return "TEXT";
  return first.kind === "VIDEO" ? "VIDEO" : "IMAGES";
}

export function metricsOf(world: World, materialId: string) {
  const moments = momentsOf(world);
  const deliveries = deliveriesOf(moments, materialId);
  const shares = moments.shares.filter((one) => one.materialId === materialId);
  return {
    deliveredCount: deliveries.length,
    openedCount: deliveries.filter(({ openedAt }) => openedAt !== undefined).length,
    shareActorCount: new Set(shares.map(({ staffId }) => staffId)).size,
    shareInvokedCount: shares.length,
  };
}
