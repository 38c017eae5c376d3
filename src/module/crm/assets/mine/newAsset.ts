import type { Id } from "@/core/reading/answer";
import { ACCOUNTS, type AccountKind, FIELD_RULES, isFilled } from "../accounts";
import { EAccountType } from "../enums";

/** A new account as it is sent. Fields that were never touched are absent. */
export interface NewAsset {
  assetType: AccountKind;
  assetNumber?: string;
  bindMobile?: string;
  /** 0 for a platform without a code. */
  sourceId?: Id;
  sourceName?: string;
  /** 1 or 0, like `openChannels`. */
  authenticated?: number;
  authenticateUser?: string;
  openChannels?: number;
  friendsNum?: string;
  friendsNumPic?: string;
}

/** The first reason why the account can't be saved, as a message for the user. */
export function firstProblem(asset: NewAsset): string | undefined {
  const { phone, registeredPhone, count } = FIELD_RULES;
  const isWeChat = asset.assetType === EAccountType.WX;
  const rules: [holds: unknown, otherwise: string][] = [
    isWeChat
      ? [registeredPhone.holds(asset.assetNumber), registeredPhone.message]
      : [isFilled(asset.assetNumber), "请输入账号"],
    [!asset.authenticated || isFilled(asset.authenticateUser), "请填写认证人"],
    [count.holds(asset.friendsNum), `${ACCOUNTS[asset.assetType].countCaption}必须为正整数`],
    [asset.friendsNumPic, "请填上传截图"],
    [isWeChat || phone.holds(asset.bindMobile), "请填写正确的注册手机号"],
    [isWeChat || (asset.sourceId && asset.sourceName), "请选择平台"],
  ];
  return rules.find(([holds]) => !holds)?.[1];
}
