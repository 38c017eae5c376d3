import { dayjs } from "@/core/date/dayjs";
import { isoTime } from "@/core/date/parse";
import { asText } from "@/core/reading/answer";

const MINUTE = 60_000;

/** When a message was sent, by the phone's own clock. What can't be read stays as it came. */
export function formatChatTime(value: string | number | undefined, now = Date.now()): string {
  if (!value) return "";
  const time = dayjs(typeof value === "number" ? value : isoTime(value.replaceAll("/", "-")));
  if (!time.isValid()) return String(value);
  const age = now - time.valueOf();
  if (age >= 0 && age < MINUTE) return "刚刚";
  const today = dayjs(now);
  if (time.isSame(today, "day")) return time.format("HH:mm");
  if (time.isSame(today.subtract(1, "day"), "day")) return time.format("昨天 HH:mm");
  return time.format(time.isSame(today, "year") ? "M-D HH:mm" : "YYYY-M-D HH:mm");
}

/**
 * A message's words without WeChat's markup. Entities come last: a decoded "<" begins no tag. A tag
 * that is never closed stays. It is matched up to the message's end, since searching on from each of
 * 16,000 "<" would take a second.
 */
export const formatChatContent = (value: unknown): string =>
  (asText(value) ?? "")
    .replace(/<_wc_custom_link_[^>]*>(.*?)<\/_wc_custom_link_>|(<_wc_custom_link_.*)/gis, "$1$2")
    .replace(/<[^>]+>|(<[^>]+)/g, "$1")
    .replaceAll("&nbsp;", " ")
    .replaceAll("&lt;", "<")
    .replaceAll("&gt;", ">")
    .replaceAll("&amp;", "&")
    .trim();
