import {
  asFlag,
  asId,
  asList,
  asNumber,
  asText,
  type Checked,
  type Id,
  record,
} from "@/core/reading/answer";
import { EAccountType } from "./enums";

/** Flags come as 1 or 0 in the asset list, and as true or false in a check. */
export const isSet = (flag: unknown): boolean => asFlag(flag) ?? Boolean(flag);

const asset = record({
  id: asId,
  /** The asset's id in the list of pending hand-overs. */
  assetId: asId,
  assetType: asNumber,
  /** The phone number, or the name of a source account. */
  assetNumber: asText,
  defaultMobile: isSet,
  authenticated: isSet,
  authenticateUser: asText,
  openChannels: isSet,
  /** Friends or fans. */
  friendsNum: asText,
  /** Document id of the screenshot that shows the count. */
  friendsNumPic: asText,
  bindMobile: asText,
  /** The platform's name. */
  source: asText,
});

export const asAssets = asList(asset);

export interface AssetRecord extends Checked<typeof asset> {
  /** Chosen for a hand-over; never sent. */
  checked?: boolean;
  /** In a hand-over that is still pending; never sent. */
  isProcessing?: boolean;
}

export interface AssetRef {
  assetType: number;
  assetId: Id;
}

export type ByKind<Row> = Record<EAccountType, Row[]>;

export const KINDS = [EAccountType.PHONE, EAccountType.WX, EAccountType.ACCOUNT_SOURCE] as const;

/** Rows keep their order within each kind; rows of any other kind are dropped. */
export function splitByKind<Row>(rows: readonly Row[], field: keyof Row): ByKind<Row> {
  const lists = KINDS.map((kind) => [kind, rows.filter((row) => asNumber(row[field]) === kind)]);
  return Object.fromEntries(lists);
}
