import type { Fields } from "../../call";
import { worldPart } from "../part";
import type { World } from "../world";
import { type Asset, assetsHeldBy, KIND, PLATFORMS } from "./assets";

/** The company's periodic check, in which everybody confirms the assets in their hands. */
interface CheckCycle {
  id: number;
  isOpen: boolean;
  kinds: number[];
  /** The rows that were sent, by staff id. */
  submitted: Map<number, Fields[]>;
}

export const checkCycleOf = worldPart(
  (): CheckCycle => ({ id: 31, isOpen: true, kinds: Object.values(KIND), submitted: new Map() }),
);

export function setCheckKinds(world: World, kinds: number[]): void {
  checkCycleOf(world).kinds = kinds;
}

export function endCheckCycle(world: World): void {
  checkCycleOf(world).isOpen = false;
}

/** Somebody's check in the present cycle; its status is 0 until it is submitted, then 1. */
export function checkOf(world: World, staffId: number) {
  const { id, submitted } = checkCycleOf(world);
  return { id: id * 1_000_000 + staffId, cycleId: id, checkStatus: Number(submitted.has(staffId)) };
}

export const checkRows = (world: World, staffId: number): Fields[] =>
  checkCycleOf(world).submitted.get(staffId) ?? assetsHeldBy(world, staffId).map(checkRow);

/** The check has its own names for an asset's fields, and booleans for the flags of accounts. */
function checkRow(asset: Asset): Fields {
  const { id, assetType, assetNumber, authenticateUser, source } = asset;
  const row = {
    id: 700_000 + id,
    assetId: id,
    accountType: assetType,
    accountNumber: assetNumber,
    changeType: 0,
  };
  if (assetType === KIND.phone) return { ...row, defaultMobile: asset.defaultMobile };

  const verified = { authenticated: Boolean(asset.authenticated), authenticateUser };
  const account = {
    ...row,
    ...verified,
    beforeAccountInfo: verified,
    friendsNum: String(asset.friendsNum ?? ""),
    picId: asset.friendsNumPic,
  };
  if (assetType === KIND.weChat) return { ...account, openChannels: Boolean(asset.openChannels) };
  const sourceId = PLATFORMS.find(({ codeName }) => codeName === source)?.codeValue;
  return { ...account, bindMobile: asset.bindMobile, source, sourceId };
}
