/*
 * Keeps everybody's assets in one flat list for each world, where `staffId` alone says who holds
 * an asset. Reads go through `assetsHeldBy` and new entries through `addAsset`, which then calls
 * `settleDefault` so that a holder of phone cards has one default among them. The list starts with
 * six sample assets for each device. `assetRecord` turns an entry into what is sent out, without
 * its holder.
 */
import { Malformed } from "../../call";
import { countScreenshot } from "../../samples/screenshot";
import { storeDocument } from "../documents";
import { worldPart } from "../part";
import { staffOf } from "../people";
import { pick } from "../pick";
import type { World } from "../world";

export const KIND = { phone: 1, weChat: 2, source: 3 } as const;

/**
 * Codes follow the order here, from 1, so 直播间 is 2; moving an entry changes its code.
 */
export const PLATFORMS = ["短视频", "直播间", "批发商城", "种草社区"].map((codeName, index) => ({
  codeName,
  codeValue: index + 1,
}));

/** The platform that a record names by both its name and its code. */
export function platformOf(name: unknown, code: unknown) {
  // Both must fit the same entry, and the comparison is strict: a code sent as the string "2" is
  // refused.
  const found = PLATFORMS.find(
    ({ codeName, codeValue }) => codeName === name && codeValue === code,
  );
  if (!found) throw new Malformed("sourceId: the code of the named platform expected");
  return found;
}

/** A phone card, a WeChat account or an account on another platform. Flags are 1 or 0. */
export interface Asset {
  id: number;
  /** Who has it now. */
  staffId: number;
  assetType: number;
  assetNumber: string;
  defaultMobile?: number;
  authenticated?: number;
  authenticateUser?: string;
  openChannels?: number;
  friendsNum?: number;
  friendsNumPic?: string;
  bindMobile?: string;
  source?: string | undefined;
}

const FIRST_ID = 52_001;

export const assetsOf = worldPart(sampleAssets);

export const assetsHeldBy = (world: World, staffId: number, kind?: number): Asset[] =>
  assetsOf(world).filter(
    (one) => one.staffId === staffId && (kind === undefined || one.assetType === kind),
  );

export function addAsset(world: World, fields: Omit<Asset, "id">): Asset {
  const all = assetsOf(world);
  // One above the highest id in the list, and 52,002 when the list is empty.
  const asset = { ...fields, id: Math.max(FIRST_ID, ...all.map(({ id }) => id)) + 1 };
  all.push(asset);
  settleDefault(world, asset.staffId);
  return asset;
}

/** Makes one of somebody's phone cards the only default: `chosen`, the current one or the first. */
export function settleDefault(world: World, staffId: number, chosen?: Asset): void {
  const cards = assetsHeldBy(world, staffId, KIND.phone);
  // `chosen` must be the object from the list itself: cards are compared by identity, so a copy or
  // somebody else's card would leave all of these at 0.
  const standard = chosen ?? cards.find((card) => card.defaultMobile) ?? cards[0];
  for (const card of cards) card.defaultMobile = Number(card === standard);
}

/** An asset as the app gets it. */
export const assetRecord = ({ staffId: _, ...asset }: Asset) => ({ ...asset, assetId: asset.id });

/** No picture is really read here: the counts are made up from the document's id. */
export function countsIn(docId: string) {
  // Takes the last four characters as a number, so the same document gives the same counts each
  // time: for 0012, 1,944 friends and 11,932 fans. Characters other than digits give NaN.
  const n = Number(docId.slice(-4));
  return { friendNum: 300 + ((n * 137) % 4500), fanNum: 1000 + ((n * 911) % 60_000) };
}

function sampleAssets(sample: World): Asset[] {
  const counted = (friendsNum: number, colour: string) => ({
    friendsNum,
    friendsNumPic: storeDocument(sample, {
      name: "screenshot.png",
      type: "image/png",
      data: countScreenshot(friendsNum, colour),
    }),
  });
  const held = sample.devices.flatMap(({ staffId }, n): Omit<Asset, "id">[] => {
    const { name, mobile } = staffOf(sample, staffId);
    const number = (prefix: string) => prefix + mobile.slice(3);
    const phone = { staffId, assetType: KIND.phone, defaultMobile: 0 };
    const weChat = { staffId, assetType: KIND.weChat };
    return [
      { ...phone, assetNumber: mobile, defaultMobile: 1 },
      { ...phone, assetNumber: number("139") },
      { ...phone, assetNumber: number("186") },
      {
        ...weChat,
        assetNumber: mobile,
        authenticated: 1,
        authenticateUser: name,
        openChannels: 1,
        ...counted(1860 + n * 215, "#3BAD7F"),
      },
      {
        ...weChat,
        assetNumber: number("139"),
        authenticated: 0,
        openChannels: 0,
        ...counted(420 + n * 37, "#3BAD7F"),
      },
      {
        staffId,
        assetType: KIND.source,
        assetNumber: `云禾服饰${name.slice(1)}`,
        bindMobile: mobile,
        source: pick(PLATFORMS, n).codeName,
        authenticated: 0,
        ...counted(12_400 + n * 1730, "#5B7FA6"),
      },
    ];
  });
  // Numbered over all holders together: the second device's first asset has index 6 and gets
  // 52,007.
  return held.map((asset, index) => ({ ...asset, id: FIRST_ID + index }));
}
