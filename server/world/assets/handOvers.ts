/*
 * Keeps the requests to hand assets over, from filing to their end. `startHandOver` files one with
 * copies of the assets and an approver found by walking up the departments; it stays pending, and
 * counts in `pendingAssets`, until `endHandOver` gives it an `end`. Agreement also changes the
 * live list of assets, after which both people's default cards are settled. The samples are built
 * from what people hold at that moment.
 */
import { DAY } from "../../businessTime";
import { worldPart } from "../part";
import { LEVEL, presentStaff, staffOf } from "../people";
import { pick } from "../pick";
import { deviceOf, PHONES } from "../sessions";
import type { World } from "../world";
import { type Asset, assetsHeldBy, assetsOf, KIND, settleDefault } from "./assets";

export type Outcome = "agreed" | "rejected" | "withdrawn";

/** A request to give assets to a colleague, on which one approver decides. */
export interface HandOver {
  id: number;
  ownerId: number;
  recipientId: number;
  approverId: number;
  /** Copies from the time of the request. */
  assets: Asset[];
  createdAt: number;
  /** Absent while it is pending. */
  end?: { outcome: Outcome; at: number; reason?: string | undefined };
}

type Asked = Pick<HandOver, "ownerId" | "recipientId" | "assets">;

const FIRST_ID = 90_001;
const HOUR = DAY / 24;

/** The oldest first. */
export const handOversOf = worldPart(sampleHandOvers);

/** The manager of the nearest department that has one; for a manager, the boss. */
function approverOf(world: World, staffId: number): number {
  const { level, depId } = staffOf(world, staffId);
  const staff = presentStaff(world);
  // Climbs by `parentId` until a department has a manager present. At the top it gives undefined,
  // and the boss decides instead; with no boss either, the request goes to its owner.
  const managerOf = (id: number | undefined): number | undefined => {
    if (id === undefined) return undefined;
    const manager = staff.find((one) => one.depId === id && one.level === LEVEL.manager);
    return manager?.staffId ?? managerOf(world.departments.find((one) => one.id === id)?.parentId);
  };
  // A manager skips the climb, which would start in their own department and could find
  // themselves.
  const manager = level === LEVEL.manager ? undefined : managerOf(depId);
  return manager ?? staff.find((one) => one.level === LEVEL.boss)?.staffId ?? staffId;
}

/**
 * Ids come from the length of the list, so they stay unique only while nothing is removed. The
 * list is a parameter because the samples are filed while it is still being built.
 */
function file(world: World, all: HandOver[], asked: Asked, createdAt: number): HandOver {
  const request = {
    ...asked,
    id: FIRST_ID + all.length,
    approverId: approverOf(world, asked.ownerId),
    assets: asked.assets.map((asset) => ({ ...asset })),
    createdAt,
  };
  all.push(request);
  return request;
}

export const startHandOver = (world: World, asked: Asked): HandOver =>
  file(world, handOversOf(world), asked, world.now());

/** The assets in somebody's pending requests, which they can't hand over again meanwhile. */
export const pendingAssets = (world: World, staffId: number): Asset[] =>
  handOversOf(world).flatMap(({ ownerId, end, assets }) =>
    ownerId === staffId && !end ? assets : [],
  );

export function endHandOver(world: World, request: HandOver, outcome: Outcome, reason?: string) {
  request.end = { outcome, at: world.now(), reason };
  if (outcome !== "agreed") return;
  const { ownerId, recipientId, assets } = request;
  for (const asset of assetsOf(world)) {
    // The request holds copies, so the live assets are found by id.
    if (!assets.some(({ id }) => id === asset.id)) continue;
    asset.staffId = recipientId;
    // A card that arrives flagged could otherwise win over the recipient's own default, as
    // `settleDefault` keeps the first flagged card it finds.
    if (asset.defaultMobile && recipientId !== ownerId) asset.defaultMobile = 0;
  }
  settleDefault(world, ownerId);
  settleDefault(world, recipientId);
}

const REASONS = ["号码仍在对接老客户，月底再交接", "接手人名下账号已满", "请先补齐好友数截图"];

function sampleHandOvers(sample: World): HandOver[] {
  const holder = (phoneSn: string) => deviceOf(sample, phoneSn).staffId;
  const first = holder(PHONES.first);
  const sellers = [PHONES.seller, PHONES.secondSeller, PHONES.thirdSeller].map(holder);
  const all: HandOver[] = [];

  for (let n = 0; n < 32; n += 1) {
    const seller = pick(sellers, n);
    const [ownerId, recipientId] = n % 4 === 3 ? [seller, first] : [first, seller];
    const outcome = pick<Outcome>(["agreed", "rejected", "agreed", "withdrawn", "agreed"], n);
    // Assets whose hand-over was agreed are with the recipient by now.
    const held = assetsHeldBy(sample, outcome === "agreed" ? recipientId : ownerId);
    // Of six assets this skips one to five and takes up to three: for n = 4 it skips five, and
    // only one is left.
    const assets = held.slice(1 + (n % 5)).slice(0, 1 + (n % 3));
    const createdAt = sample.now() - (34 - n) * 3 * DAY - (n % 5) * HOUR;
    const reason = outcome === "rejected" ? pick(REASONS, n) : undefined;
    const request = file(sample, all, { ownerId, recipientId, assets }, createdAt);
    // Set directly, as `endHandOver` would use the present time and move the assets.
    request.end = { outcome, at: createdAt + 2 * HOUR, reason };
  }

  const pending = [
    { ownerId: pick(sellers, 2), recipientId: first, kinds: [KIND.phone] },
    { ownerId: pick(sellers, 1), recipientId: pick(sellers, 2), kinds: Object.values(KIND) },
    { ownerId: first, recipientId: pick(sellers, 0), kinds: [KIND.phone] },
  ];
  pending.forEach(({ kinds, ...people }, n) => {
    const assets = kinds.flatMap((kind) => assetsHeldBy(sample, people.ownerId, kind).slice(-1));
    file(sample, all, { ...people, assets }, sample.now() - (3 - n) * 9 * HOUR);
  });
  return all;
}
