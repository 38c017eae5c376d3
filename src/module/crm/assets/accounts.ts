import { validateUtils } from "@/core/reading/validate";
import { EAccountType } from "./enums";

export type AccountKind = EAccountType.WX | EAccountType.ACCOUNT_SOURCE;

/** A rule for typed text, and the message if the text breaks it. */
export interface FieldRule {
  holds(text: unknown): boolean;
  message: string;
}

export const isFilled = (text: unknown): boolean => !validateUtils.isEmpty(String(text ?? ""));

export const FIELD_RULES = {
  phone: { holds: validateUtils.isPhoneNumber, message: "请输入正确的手机号" },
  registeredPhone: { holds: validateUtils.isPhoneNumber, message: "请输入正确的注册手机号" },
  verifiedName: { holds: isFilled, message: "请输入认证人" },
  count: {
    holds: (text) => isFilled(text) && validateUtils.isPureNumber(text),
    message: "请输入正确的数值",
  },
} satisfies Record<string, FieldRule>;

/** One line of an account, on its card, in the check and in the dialog that adds one. */
export interface AccountLine {
  /** As the asset list names it. */
  field:
    | "assetNumber"
    | "bindMobile"
    | "source"
    | "authenticated"
    | "authenticateUser"
    | "openChannels"
    | "friendsNum";
  caption: string;
  /** Only if the dialog has another caption. */
  dialogCaption?: string;
  holds: "phone" | "text" | "flag" | "platform";
  rule?: FieldRule;
}

interface Account {
  lines: AccountLine[];
  countCaption: string;
  /** In the answer of the text recognition. */
  countField: "friendNum" | "fanNum";
  placeholder: "upload_screenshot_friends" | "upload_screenshot_fans";
}

const verifiedName: AccountLine = {
  field: "authenticateUser",
  caption: "认证人",
  holds: "text",
  rule: FIELD_RULES.verifiedName,
};

/** All that the two kinds of account differ in. */
export const ACCOUNTS: Record<AccountKind, Account> = {
  [EAccountType.WX]: {
    lines: [
      {
        field: "assetNumber",
        caption: "注册手机号",
        holds: "phone",
        rule: FIELD_RULES.registeredPhone,
      },
      { field: "authenticated", caption: "是否实名", holds: "flag" },
      verifiedName,
      { field: "openChannels", caption: "是否开通视频号", holds: "flag" },
      { field: "friendsNum", caption: "好友数", holds: "text", rule: FIELD_RULES.count },
    ],
    countCaption: "好友数",
    countField: "friendNum",
    placeholder: "upload_screenshot_friends",
  },
  [EAccountType.ACCOUNT_SOURCE]: {
    lines: [
      { field: "assetNumber", caption: "账号", holds: "text" },
      { field: "bindMobile", caption: "注册手机号", holds: "phone" },
      { field: "source", caption: "平台", holds: "platform" },
      { field: "authenticated", caption: "是否认证", dialogCaption: "是否实名", holds: "flag" },
      verifiedName,
      { field: "friendsNum", caption: "粉丝数", holds: "text", rule: FIELD_RULES.count },
    ],
    countCaption: "粉丝数",
    countField: "fanNum",
    placeholder: "upload_screenshot_fans",
  },
};

/** Only a verified account names a person. */
export const linesOf = (kind: AccountKind, isVerified: boolean): AccountLine[] =>
  ACCOUNTS[kind].lines.filter((line) => isVerified || line !== verifiedName);
