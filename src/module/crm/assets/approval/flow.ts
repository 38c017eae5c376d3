/*
 * Says how a request is read from the server's answer, in its short form for the list and its long
 * form for the detail screen, and derives the types from these readers so that the two can't drift
 * apart. It also makes the texts that sum up a request's assets and describe a step.
 */
import {
  asDate,
  asId,
  asNumber,
  asRecord,
  asRows,
  asText,
  asTextOrEmpty,
  type Checked,
  required,
} from "@/core/reading/answer";
import { assetsNameMap, type EAccountType, EApprovalStatus } from "../enums";
import { type AssetRecord, asAssets } from "../records";

/**
 * Shared by the list's lastStep and the detail's stepList.
 */
const STEP = {
  stepName: asTextOrEmpty,
  auditByName: asTextOrEmpty,
  status: asNumber,
  statusName: asTextOrEmpty,
  remark: asTextOrEmpty,
  auditDate: asDate,
};

const REQUEST = {
  createdDate: asDate,
  /** Floor maps only. */
  remark: asTextOrEmpty,
  context: asRecord({ recipientName: asTextOrEmpty, assets: asAssets, docId: asText }),
};

/**
 * A plain set of fields and not a reader, because asPage takes it in this form. The id is required
 * since the list stores its rows by it.
 */
export const LISTED_FLOW = {
  ...REQUEST,
  id: required(asId),
  title: asTextOrEmpty,
  status: asNumber,
  /** The step that waits, or the one that ended the request. */
  lastStep: asRecord(STEP),
  /** Why it was rejected. */
  auditMsgs: asTextOrEmpty,
};

export const asFlowDetail = asRecord({
  ...REQUEST,
  ownerName: asTextOrEmpty,
  stepList: asRows(STEP),
  /** What the server lets this user do. */
  buttonList: asRows({ button: asTextOrEmpty, buttonName: required(asText) }),
});

/**
 * Takes the type of the reader that asRecord would make of these fields, without making one at run
 * time.
 */
export type FlowInstance = Checked<ReturnType<typeof asRecord<typeof LISTED_FLOW>>>;
export type FlowDetail = Checked<typeof asFlowDetail>;
export type FlowStep = FlowDetail["stepList"][number];
export type FlowButton = FlowDetail["buttonList"][number];

/** As "手机卡*2，微信*1". */
export function getAssetsDescription(assets: Pick<AssetRecord, "assetType">[] = []): string {
  // A missing kind becomes the largest number, so it sorts last and finds no name.
  const kinds = assets.map(({ assetType }) => assetType ?? Number.MAX_VALUE);
  // The set leaves each kind once: 10, 3, 1, 1 becomes 1, 3, 10, and the counts are then taken
  // from the full list.
  return [...new Set(kinds)]
    .sort((a, b) => a - b)
    .map((kind) => {
      const count = kinds.filter((other) => other === kind).length;
      return `${assetsNameMap[kind as EAccountType] ?? "未知类型"}*${count}`;
    })
    .join("，");
}

/** Who took a step and what they said. */
export function stepContent({ auditByName, status, statusName, remark }: FlowStep): string {
  // Only a rejection names its status. With no name and no remark, trimming leaves empty text.
  const refusal = status === EApprovalStatus.APPROVAL_REJECT ? `${statusName}：` : "";
  return `${auditByName} ${refusal} ${remark}`.trim();
}
