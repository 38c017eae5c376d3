import { numberUtils } from "../numbers/numberUtils";
import { getFileNameFromPath } from "./url";

/** A character class of what names and codes must not contain. */
export const SPECIAL_CHAR_REG_PATTER = "[`~!@#$^&*()=|{}';,\\[\\]<>?！￥…（）—【】‘；”“。，、？]";

type Text = string | null | undefined;

const isNull = (value: unknown): boolean =>
  value === null || value === undefined || (value as { length?: number }).length === 0;

/** The part of a document's URL after "stream/", up to the first of `ends` that it contains. */
function documentId(url: Text, ...ends: string[]): string {
  const path = url?.split("stream/").slice(1).join("stream/") ?? "";
  const end = ends.find((sign) => path.includes(sign));
  return end ? path.slice(0, path.indexOf(end)) : path;
}

function deleteExtraSymbol(text: Text, separator: string): string {
  if (!text) return "";
  const start = text.startsWith(separator) ? separator.length : 0;
  const rest = text.slice(start);
  return rest.endsWith(separator) ? rest.slice(0, rest.length - separator.length) : rest;
}

function splitByWholeSeperator(text: Text, separator: Text): string[] {
  if (!text || !separator) return [];
  return deleteExtraSymbol(text, separator).split(separator);
}

/** Drops surrogate pairs, which most emoji are, and the special characters above. */
function replaceSpacialChar(text: Text): string {
  return (text ?? "")
    .replace(/[\uD800-\uDBFF][\uDC00-\uDFFF]/g, "")
    .replace(new RegExp(SPECIAL_CHAR_REG_PATTER, "g"), "");
}

const SINGLE_SIGNS =
  /^[\u2100-\u27FF\u2B05-\u2B07\u2934\u2935\u3297-\u3299\u00A9\u00AE\u303D\u3030\u2B55\u2B1C\u2B1B\u2B50]$/;

export const stringUtils = {
  /** Null, undefined or of length 0. Never true for a number. */
  isNull,
  splitByWholeSeperator,
  /** Drops one separator at each end. */
  deleteExtraSymbol,

  getFirstStringFromSplitString: (text: Text): string => splitByWholeSeperator(text, ",")[0] ?? "",

  getFileNameFromPath: (path: Text): string => getFileNameFromPath(path ?? ""),

  isContainSpecialChar: (text: Text): boolean =>
    new RegExp(SPECIAL_CHAR_REG_PATTER).test(text ?? ""),

  /** Some keyboards put narrow blanks between the syllables of unfinished pinyin. */
  filterChineseSpace: (text: string): string => text.replace(/\u2006/g, ""),

  filterSpaceChar: (text: string): string => text.replace(/\s/g, ""),

  stringWithComma: (...parts: (string | number | null | undefined)[]): string =>
    parts.filter(Boolean).join(", "),

  /** Rounds in floating point; `numberUtils.toFixed` rounds the decimal digits. */
  roundFun: (value: number, places = 2): number => Math.round(value * 10 ** places) / 10 ** places,

  replaceSpacialChar,
  checkCode: replaceSpacialChar,

  /** Characters such as "!" and "*" count too: some keyboards offer them among their emoji. */
  isEmojiCharacter(text: Text): boolean {
    if (!text) return false;
    if (/[~#^$@&!?*,+]/.test(text)) return true;
    if (text.length === 1) return SINGLE_SIGNS.test(text);
    if (/[^\uD800-\uDBFF]\u20E3/.test(text)) return true;
    return Array.from(text).some((sign) => {
      const code = sign.codePointAt(0) ?? 0;
      return code >= 0x1d000 && code <= 0x1f77f;
    });
  },

  getDocIdFromUrl: (url: Text): string => documentId(url, "?", "!"),
  getImgDocId: (url: Text): string => documentId(url, "!"),

  /** 0.12345 as "12.35%"; 0 and anything but a number come back unchanged. */
  toPercent<T>(fraction: T): T | string {
    if (!fraction || !numberUtils.isNumber(fraction)) return fraction;
    return `${numberUtils.toFixed((Number(fraction) * 100).toFixed(4))}%`;
  },

  hidePhoneCenter: (phone: Text): string =>
    phone ? `${phone.slice(0, 3)} **** ${phone.slice(7)}` : "",

  getLocalUri: <T extends Text>(path: T): T | string =>
    path && !/^(http|file:\/\/)/.test(path) ? `file://${path}` : path,

  /** Writes a number of 11 characters in groups of 3, 4 and 4. */
  replacePhoneFormat(phone: Text): string {
    const digits = (phone ?? "").replace(/\s/g, "");
    if (digits.length !== 11) return digits;
    return `${digits.slice(0, 3)} ${digits.slice(3, 7)} ${digits.slice(7)}`;
  },
};
