import type { Envelope } from "@/core/http/jxFetch";
import { refused } from "@/core/log/failure";
import { asId, asNumber, asRows, asText, isRecord, required } from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";
import {
  fetchHandoverProcessingAssets,
  fetchMyAsset,
  getPlatformDictList,
  parseScreenShortAccount,
} from "@/session/api/gateway";
import { ACCOUNTS, type AccountKind } from "./accounts";
import { type AssetRecord, type AssetRef, asAssets } from "./records";

export const LOAD_FAILED = "数据加载失败，请重试";
export const READING_FAILED = "解析好友数/粉丝数失败，请手动输入";

/** Treats an answer without data as a failure, not as an empty record. */
export async function loadRecord(call: Promise<Envelope>): Promise<Record<string, unknown>> {
  const data = dataOf(await call);
  if (!isRecord(data)) throw refused("data", new Error(LOAD_FAILED));
  return data;
}

/** For a list that the server may leave out when it is empty. */
async function rowsOf(call: Promise<Envelope>): Promise<unknown> {
  const data = dataOf(await call);
  return isRecord(data) ? data.rows : undefined;
}

export const loadMyAssets = async (): Promise<AssetRecord[]> =>
  asAssets((await loadRecord(fetchMyAsset())).rows);

const asRefs = asRows({ assetType: required(asNumber), assetId: required(asId) });

export const loadPendingAssets = (): Promise<AssetRef[]> =>
  rowsOf(fetchHandoverProcessingAssets()).then(asRefs);

const asPlatforms = asRows({ codeName: required(asText), codeValue: asId });

export type Platform = ReturnType<typeof asPlatforms>[number];

export const loadPlatforms = (): Promise<Platform[]> =>
  rowsOf(getPlatformDictList()).then(asPlatforms);

/** The friends or fans that the server reads from a screenshot, as a decimal string. */
export async function readCount(kind: AccountKind, docId: string): Promise<string> {
  const data = dataOf(await parseScreenShortAccount({ docId }));
  const count = isRecord(data) ? asNumber(data[ACCOUNTS[kind].countField]) : undefined;
  if (count === undefined) throw new Error(READING_FAILED);
  return String(count);
}
