/*
 * Builds four materials for the moments: three that the boss sent to the first phone (words only,
 * pictures, a video) and one that the first phone's user sent to colleagues. Pictures and video
 * are stored in the world as documents while the list is built, and the media refer to them by id.
 * The list has the same order as the ids in SAMPLE_MOMENTS, but the materials themselves carry no
 * id.
 */
import { readFileSync } from "node:fs";
import { GARMENTS, garmentPng } from "../samples/png";
import { storeDocument } from "./documents";
import type { Material, Medium } from "./moments";
import { deviceOf, PHONES } from "./sessions";
import type { World } from "./world";

const HOUR = 3_600_000;

/** What the simulated phone has received, and one material that its user has created. */
export const SAMPLE_MOMENTS = {
  textDelivery: "7200000000000000001",
  pictureDelivery: "7200000000000000002",
  videoDelivery: "7200000000000000003",
  createdMaterial: "7100000000000000004",
};

function picture(world: World, colour: string, index: number, size = { width: 600, height: 800 }) {
  // The index wraps around, so pictures of one material show different garments for as long as
  // there are enough kinds.
  const data = garmentPng({ ...size, colour, garment: GARMENTS[index % GARMENTS.length] });
  const documentId = storeDocument(world, { name: "新款.png", type: "image/png", data });
  const metadata = { mimeType: "image/png", fileSize: data.length, ...size };
  // The shape is checked against Medium, but the inferred type stays, and video() reads documentId
  // from it.
  return { kind: "IMAGE", metadata, documentId } satisfies Medium;
}

function video(world: World): Medium {
  // The path is relative to the working directory, so reading fails if the server starts elsewhere
  // than in the project's root.
  const data = readFileSync("src/resource/samples/video.mp4");
  const size = { width: 320, height: 180 };
  // Size and duration are written by hand, not read from the file, and must change along with it.
  // The cover is drawn in the same size as the video.
  return {
    kind: "VIDEO",
    metadata: { mimeType: "video/mp4", fileSize: data.length, ...size, durationMs: 1941 },
    documentId: storeDocument(world, { name: "新款.mp4", type: "video/mp4", data }),
    coverId: picture(world, "#B0785A", 0, size).documentId,
  };
}

interface SampleMaterial extends Omit<Material, "materialId"> {
  /** Serial numbers of work phones. */
  receivers: string[];
  /**
   * Serial numbers too, unlike the sharers, who are staff ids. Somebody who shares three times is
   * listed three times.
   */
  openers: string[];
  /** A staff id for each share. */
  sharers: number[];
}

export function sampleMoments(world: World): SampleMaterial[] {
  const holderOf = (phoneSn: string) => deviceOf(world, phoneSn).staffId;
  const pictures = (...colours: string[]) => colours.map((one, at) => picture(world, one, at));
  const fromBoss = (hoursAgo: number, content: string, media: Medium[]) => ({
    creatorId: holderOf(PHONES.boss),
    createdAt: world.now() - hoursAgo * HOUR,
    content,
    media,
    receivers: [PHONES.first],
    openers: [],
    sharers: [],
  });
  const { seller, secondSeller, thirdSeller, operator } = PHONES;
  return [
    fromBoss(50, "周末档口照常营业，早上六点开门。老客户补货提前说一声，给您留好。", []),
    fromBoss(
      26,
      "新款到仓！衬衫、连衣裙、阔腿裤现货齐码，五件起批，当天发货。",
      pictures("#5B7FA6", "#A65B6F", "#4F8F7B"),
    ),
    fromBoss(5, "焦糖色纯棉 T 恤实拍，不起球不变形，欢迎来档口看版。", [video(world)]),
    {
      creatorId: holderOf(PHONES.first),
      createdAt: world.now() - 3 * HOUR,
      content: "东门档口返单到货：两款爆款补齐颜色，数量不多，先到先得。",
      media: pictures("#8A6FA8", "#6B8E4E"),
      receivers: [seller, secondSeller, thirdSeller, operator],
      openers: [seller, secondSeller, thirdSeller],
      sharers: [seller, seller, seller, secondSeller, secondSeller].map(holderOf),
    },
  ];
}
