/*
 * Turns what the server or a bare file name says about a message into the plain record that the
 * cards draw. `kindOf` settles the kind first, and the kind then decides the default texts, how
 * strictly texts are read and which fields are filled. Values of the wrong type become empty text,
 * and defaults fill the title and footer. `shownEntries` works later, on the finished record, each
 * time a card is folded or unfolded.
 */
import { asNumber, fieldsOf, isRecord } from "@/core/reading/answer";
import { parseJson } from "@/core/reading/json";
import { metaLine } from "../../identity/contactTexts";
import {
  canonicalDocId,
  cappedFileName,
  cappedText,
  chatFileExtension,
  safeChatFileName,
  safeHttpUrl,
  safeLegacyTitle,
  safeQuoteText,
} from "./safeValues";

/**
 * The keys are also the list of known kinds. Keep each title and footer non-empty, since they are
 * the last resort of `presentType49`.
 */
const TYPE49_KIND_DEFAULTS = {
  file: { title: "微信文件", footer: "微信文件", actionLabel: "打开文件" },
  note: { title: "收藏笔记", footer: "微信收藏", actionLabel: "查看详情" },
  merged_forward: { title: "合并转发的聊天记录", footer: "聊天记录", actionLabel: "查看详情" },
  link: { title: "网页链接", footer: "网页链接", actionLabel: "打开链接" },
  mini_program: { title: "微信小程序", footer: "微信小程序", actionLabel: "请在微信中打开" },
  quote: { title: "引用消息", footer: "引用消息", actionLabel: "" },
  unsupported: { title: "暂不支持的微信消息", footer: "微信消息", actionLabel: "" },
};

export type Type49Kind = keyof typeof TYPE49_KIND_DEFAULTS;
const TYPE49_KINDS = Object.keys(TYPE49_KIND_DEFAULTS) as Type49Kind[];

/**
 * `FileCard` compares a description with this text to avoid saying it twice, so both must use the
 * constant.
 */
export const FILE_UNAVAILABLE = "文件暂不可用";
export const QUOTED_PICTURE = "[图片]";
const MOST_ENTRIES = 20;

export interface QuotedMessage {
  summary: string;
  sender: string;
  docId: string;
  imageAvailable: boolean;
}

/** What a card shows. Title and footer are never empty. */
export interface Type49Presentation {
  kind: Type49Kind;
  title: string;
  description: string;
  footer: string;
  /**
   * Filled for links alone; "" means that there is nothing to open.
   */
  actionUrl: string;
  actionLabel: string;
  items: string[];
  assets: string[];
  /** Entries that the server left out. */
  remainingCount: number;
  fileAvailable: boolean;
  /**
   * Present exactly when the kind is `quote`; `Type49Card` chooses the quote layout by it.
   */
  quote?: QuotedMessage;
}

type Fields = Record<string, unknown>;

/** A WeChat app message, from the payload that the server made of it, whatever its shape. */
export function presentType49(
  extProps: unknown,
  fallbackContent: unknown,
  docId: unknown,
): Type49Presentation {
  const payload = parsePayload(extProps);
  const kind = kindOf(payload);
  const defaults = TYPE49_KIND_DEFAULTS[kind];
  const isQuote = kind === "quote";
  // For a quote, the description and footer are dropped if they hold markup, addresses or paths.
  // Other kinds have theirs trimmed and cut.
  const readText = isQuote ? safeQuoteText : cappedText;
  const fileAvailable = kind === "file" && canonicalDocId(docId) !== "";
  return {
    kind,
    title: titleOf(kind, payload, fallbackContent) || defaults.title,
    description:
      readText(payload.description, 240) ||
      (kind === "file" ? fileFacts(fieldsOf(payload.file), fileAvailable) : ""),
    footer: readText(payload.source, 80) || defaults.footer,
    actionUrl: kind === "link" ? safeHttpUrl(payload.action_url) : "",
    actionLabel: defaults.actionLabel,
    items: isQuote ? [] : entries(payload.items, itemText),
    assets: isQuote ? [] : entries(payload.assets, assetText),
    remainingCount: Math.max(0, Math.floor(numberOf(payload.remaining_count) ?? 0)),
    fileAvailable,
    ...(isQuote && { quote: quotedMessage(fieldsOf(payload.quote)) }),
  };
}

/** A message that is only a file: it has a name and no payload. */
export function presentStandaloneFile(fileName: unknown, docId: unknown): Type49Presentation {
  const title = safeChatFileName(fileName);
  const fileAvailable = canonicalDocId(docId) !== "";
  const { footer, actionLabel } = TYPE49_KIND_DEFAULTS.file;
  return {
    kind: "file",
    title,
    description: chatFileExtension(title).toUpperCase() || (fileAvailable ? "" : FILE_UNAVAILABLE),
    footer: fileAvailable ? footer : FILE_UNAVAILABLE,
    actionUrl: "",
    actionLabel,
    items: [],
    assets: [],
    remainingCount: 0,
    fileAvailable,
  };
}

const FOLDED_ENTRIES = 2;

/** The entries of a note or a forward that are on view, and how many are not. */
export function shownEntries(card: Type49Presentation, expanded: boolean) {
  const all = card.items.length + card.assets.length;
  // Items fill the room before assets do. With 1 item and 3 assets, folded room is 2: the item and
  // one asset show, and 0 + 4 - 2 = 2 are hidden.
  const room = expanded ? all : Math.min(all, FOLDED_ENTRIES);
  const items = card.items.slice(0, room);
  const hasEntries = card.kind === "note" || card.kind === "merged_forward";
  return {
    items,
    assets: card.assets.slice(0, room - items.length),
    hidden: card.remainingCount + all - room,
    expandable: hasEntries && (all > FOLDED_ENTRIES || card.remainingCount > 0),
  };
}

const parsePayload = (value: unknown): Fields =>
  fieldsOf(typeof value === "string" ? parseJson(value) : value);

const schemaOf = (payload: Fields) => cappedText(payload.schema, 40);

function kindOf(payload: Fields): Type49Kind {
  const named = cappedText(payload.kind, 40);
  const kind = TYPE49_KINDS.find((known) => known === named);
  // A kind counts only under the schema known here. A quote must also have parser version 3, or it
  // is shown as unsupported.
  if (!kind || schemaOf(payload) !== "wp_type49_v1") return "unsupported";
  return kind === "quote" && numberOf(payload.parser_version) !== 3 ? "unsupported" : kind;
}

function titleOf(kind: Type49Kind, payload: Fields, content: unknown): string {
  switch (kind) {
    case "file":
      return cappedFileName(fieldsOf(payload.file).name) || cappedFileName(payload.title);
    case "quote":
      return safeQuoteText(payload.title) || safeQuoteText(content);
    case "unsupported":
      // A payload that names a schema but isn't understood gets the default title. The message's
      // raw content is used just when there is no schema.
      return schemaOf(payload) ? "" : safeLegacyTitle(content);
    default:
      return cappedText(payload.title, 120);
  }
}

function quotedMessage(quote: Fields): QuotedMessage {
  const isPicture = numberOf(quote.quoted_type) === 3;
  const docId = canonicalDocId(quote.quoted_doc_id);
  // The summary is never empty: a refused or missing one becomes the picture label or the general
  // quote text.
  return {
    summary: safeQuoteText(quote.quoted_summary) || (isPicture ? QUOTED_PICTURE : "引用消息"),
    sender: safeQuoteText(quote.quoted_sender, 80),
    docId,
    imageAvailable: isPicture && docId !== "",
  };
}

/**
 * Blanks go before the cut, so they don't use up any of the 20 places.
 */
const entries = (list: unknown, textOf: (entry: unknown) => string): string[] =>
  Array.isArray(list) ? list.map(textOf).filter(Boolean).slice(0, MOST_ENTRIES) : [];

function itemText(entry: unknown): string {
  if (!isRecord(entry)) return cappedText(entry, 240);
  const title = cappedText(entry.title, 120);
  // `??` passes over null and missing fields, but an empty `content` is taken as it is and hides
  // the other two.
  const body = cappedText(entry.content ?? entry.description ?? entry.text, 240);
  return title && body && title !== body ? `${title}：${body}` : title || body;
}

const typeAndSize = (file: Fields) =>
  metaLine(cappedText(file.extension, 20).toUpperCase(), formatBytes(file.size));

const fileFacts = (file: Fields, isAvailable: boolean) =>
  typeAndSize(file) || (isAvailable ? "" : FILE_UNAVAILABLE);

/** The server keeps no files from inside a note or a forward. */
const assetText = (entry: unknown): string =>
  isRecord(entry)
    ? metaLine(cappedText(entry.name, 120), typeAndSize(entry), FILE_UNAVAILABLE)
    : "";

/**
 * `Number` makes 0 of null and "", and 0 or 1 of a boolean; the rest is left to `asNumber`.
 * Undefined means no number, which `formatBytes` keeps apart from zero.
 */
const numberOf = (value: unknown): number | undefined =>
  value === null || value === "" || typeof value === "boolean" ? Number(value) : asNumber(value);

const KB = 1024;
const MB = KB * KB;

function formatBytes(size: unknown): string {
  const bytes = numberOf(size);
  if (bytes === undefined || bytes < 0) return "";
  // The unit is chosen before rounding: 1536 is 1.5 KB and is written `2 KB`. From 10 MB on the
  // decimal is dropped, so 1,310,720 gives `1.3 MB` and 10,485,760 gives `10 MB`.
  if (bytes < KB) return `${Math.floor(bytes)} B`;
  if (bytes < MB) return `${Math.round(bytes / KB)} KB`;
  return `${(bytes / MB).toFixed(bytes >= 10 * MB ? 0 : 1)} MB`;
}
