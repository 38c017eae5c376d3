import { findFirstDuplicateKeyWithoutIdIndex } from "@/core/list/rowFields";
import { asId, fieldsOf } from "@/core/reading/answer";
import { validateUtils } from "@/core/reading/validate";
import { isFilled } from "../accounts";
import { EAccountType, EChangeType } from "../enums";
import { isSet, KINDS } from "../records";

/**
 * An asset in a check: the server's record as it came, with the employee's edits written into it.
 * It goes back whole, so nothing in it is converted and its fields are read where they are used.
 */
export type CheckRow = Record<string, unknown>;

export const DATA_KEYS = {
  [EAccountType.PHONE]: "phoneNumbers",
  [EAccountType.WX]: "weChatNumbers",
  [EAccountType.ACCOUNT_SOURCE]: "accountSource",
} as const;

export type DataKey = (typeof DATA_KEYS)[EAccountType];
export type CheckLists = Record<DataKey, CheckRow[]>;

/** Added on the phone. */
export const isNew = (row: CheckRow): boolean => asId(row.id) === undefined;

/** Not deleted by the employee. A row that only the server marks as deleted must still be valid. */
export const isKept = (row: CheckRow): boolean => !isSet(row.deleteFlag);

/** Shown as deleted. */
export const isDelete = (row: CheckRow): boolean =>
  !isKept(row) || row.changeType === EChangeType.DELETE;

/** The account as it was recorded before this check. */
export const recordedBefore = ({ beforeAccountInfo }: CheckRow): CheckRow =>
  fieldsOf(beforeAccountInfo);

export function newRow(accountType: EAccountType, isFirst: boolean): CheckRow {
  const row = { accountType, accountNumber: "" };
  if (accountType === EAccountType.PHONE) return { ...row, defaultMobile: Number(isFirst) };
  const own = accountType === EAccountType.WX ? { openChannels: false } : { bindMobile: "" };
  return { ...row, ...own, authenticated: false, friendsNum: "", picId: "" };
}

export interface Removal {
  dataKey: DataKey;
  /** For a row from the server. */
  id?: unknown;
  deleteReason?: string;
  /** For a row without an id. */
  removeIndex?: number;
}

/**
 * What a deletion does to a list: the rows that remain, and what is written into one of them. An
 * account that the server knows remains in the list, marked as deleted, with the reason.
 */
export function deletion(
  rows: readonly CheckRow[],
  row: CheckRow,
  { dataKey, deleteReason }: Removal,
): { remaining: CheckRow[]; edit?: [CheckRow, CheckRow] } {
  const remaining = rows.filter((other) => other !== row);
  if (isNew(row)) return { remaining };
  if (dataKey !== "phoneNumbers") {
    return { remaining: [...rows], edit: [row, { deleteReason, deleteFlag: 1 }] };
  }
  const [first] = remaining;
  const hasDefault = remaining.some((other) => isSet(other.defaultMobile));
  return first && !hasDefault ? { remaining, edit: [first, { defaultMobile: 1 }] } : { remaining };
}

const { isPhoneNumber, isPureNumber } = validateUtils;

const isProved = (row: CheckRow): boolean =>
  isFilled(row.friendsNum) &&
  Boolean(row.picId) &&
  (!isSet(row.authenticated) || Boolean(row.authenticateUser));

// What identifies an asset is judged only in new rows: in the server's rows it can't be edited.
const hasNumber = (row: CheckRow): boolean => !isNew(row) || isPhoneNumber(row.accountNumber);
const hasAccount = (row: CheckRow): boolean =>
  !isNew(row) || (isFilled(row.accountNumber) && Boolean(row.source));

/** This one can be edited, but nobody would find out that its blanks are at fault. */
const hasBoundMobile = ({ bindMobile }: CheckRow): boolean =>
  isPhoneNumber(String(bindMobile ?? "").replace(/\s/g, ""));

const IS_COMPLETE: Record<EAccountType, (row: CheckRow) => boolean> = {
  [EAccountType.PHONE]: hasNumber,
  [EAccountType.WX]: (row) => !isKept(row) || (hasNumber(row) && isProved(row)),
  [EAccountType.ACCOUNT_SOURCE]: (row) =>
    !isKept(row) || (hasAccount(row) && hasBoundMobile(row) && isProved(row)),
};

/** Looks only at the kinds being checked: the others have no card to correct them on. */
export const isComplete = (lists: CheckLists, checked: readonly EAccountType[]): boolean =>
  checked.every((kind) => lists[DATA_KEYS[kind]].every(IS_COMPLETE[kind]));

export const areCountsWhole = (lists: CheckLists, checked: readonly EAccountType[]): boolean =>
  checked
    .filter((kind) => kind !== EAccountType.PHONE)
    .flatMap((kind) => lists[DATA_KEYS[kind]].filter(isKept))
    .every((row) => isPureNumber(row.friendsNum ?? ""));

/** The first new row that repeats a number. Rows that are still blank repeat nothing. */
export function firstDuplicate(rows: readonly CheckRow[]): CheckRow | undefined {
  const numbered = rows.filter((row) => isFilled(row.accountNumber));
  return numbered[findFirstDuplicateKeyWithoutIdIndex(numbered, "accountNumber")];
}

export const checkDetailList = (lists: CheckLists): CheckRow[] =>
  KINDS.flatMap((kind) => lists[DATA_KEYS[kind]].map((row) => ({ ...row })));
