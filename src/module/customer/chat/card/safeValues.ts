import { isId64 } from "@/core/reading/ids";
import { originOf } from "@/core/text/url";

// A card's content comes from its sender. These return only what is safe to show or use.

const trimmed = (value: unknown): string => (typeof value === "string" ? value.trim() : "");

/** A string, trimmed and cut; "" for anything else. */
export const cappedText = (value: unknown, max: number): string => trimmed(value).slice(0, max);

/** Empty unless a valid id. A number is refused too: a long one has lost digits on its way. */
export function canonicalDocId(value: unknown): string {
  const digits = cappedText(value, 64);
  const id = digits.replace(/^0+/, "");
  return digits.length <= 19 && isId64(id) ? id : "";
}

const EXTENSION = /\.([a-z\d]{1,10})$/i;

/** In lower case; empty for a name without one. */
export const extensionOf = (name: string): string => EXTENSION.exec(name)?.[1]?.toLowerCase() ?? "";

/** A long name is cut before its extension, by which the phone chooses the app to open it. */
export function cappedFileName(value: unknown, max = 120): string {
  const name = trimmed(value);
  if (name.length <= max) return name;
  const ending = EXTENSION.exec(name)?.[0] ?? "";
  return name.slice(0, max - ending.length) + ending;
}

const isPrintable = (sign: string) => sign >= " " && sign !== "\x7f";

export function safeChatFileName(value: unknown): string {
  const name = cappedFileName(value, 512).split(/[/\\]/).pop() ?? "";
  const printable = [...name].filter(isPrintable).join("");
  return cappedFileName(printable.replace(/[<>:"|?*]/g, "_")) || "微信文件";
}

export const chatFileExtension = (value: unknown): string => extensionOf(safeChatFileName(value));

const HTTPS_ORIGIN = /^https:\/\/(\[[\da-f:.]+\]|[^\s:<>^|[\]]+)(:\d{0,5})?$/;

/** A whole https address, or "". A cut one would lead elsewhere, so a long one is refused. */
export function safeHttpUrl(value: unknown): string {
  const url = trimmed(value);
  return url.length <= 2048 && HTTPS_ORIGIN.test(originOf(url) ?? "") ? url : "";
}

/** Markup, a web address, an absolute path, a drive: what WeChat's raw messages are full of. */
const RAW = [/<[^>]*>/, /https?:\/\//i, /(^|[\s"'])\/([^/\s]+\/)+[^/\s]/, /[a-z]:\\/i];

const isRaw = (text: string) => RAW.some((pattern) => pattern.test(text));

export function safeQuoteText(value: unknown, max = 240): string {
  const text = cappedText(value, max);
  return isRaw(text) || /file:\/\//i.test(text) ? "" : text;
}

/** The content of a message from before the server made payloads. */
export function safeLegacyTitle(value: unknown): string {
  const text = cappedText(value, 512);
  return isRaw(text) ? "" : text.slice(0, 120);
}
