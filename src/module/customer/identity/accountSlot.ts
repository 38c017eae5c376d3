import { metaLine } from "./contactTexts";

/** A work phone runs WeChat twice: the main one and a clone. */
export function getWxAccountSlotLabel(slot: unknown): string {
  if (slot === "MAIN") return "主微信";
  return slot === "SECONDARY" ? "微信分身" : "所属微信";
}

export const buildWxAccountSource = (slot: unknown, accountName?: string): string =>
  metaLine(getWxAccountSlotLabel(slot), accountName?.trim());
