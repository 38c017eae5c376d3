const ISO_TEXT =
  /^(\d{4})-(\d\d)-(\d\d)(?:[T ](\d\d):(\d\d)(?::(\d\d)(?:\.(\d{1,3})\d*)?)?(Z|[+-]\d\d:?\d\d)?)?$/;

/**
 * Milliseconds since 1970 of a string in ISO 8601 form, with a space or "T" before the time;
 * without a zone it is the phone's local time. NaN for any other string and for days that don't
 * exist. The phone's JavaScript engine reads fewer forms than a browser does.
 */
export function isoTime(text: string): number {
  const match = ISO_TEXT.exec(text);
  if (!match) return Number.NaN;
  const [year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0] = match
    .slice(1, 7)
    .map((part) => Number(part ?? 0));
  const millisecond = Number((match[7] ?? "").padEnd(3, "0"));
  const daysInMonth = new Date(Date.UTC(year, month, 0)).getUTCDate();
  if (month < 1 || month > 12 || day < 1 || day > daysInMonth) return Number.NaN;
  if (hour > 23 || minute > 59 || second > 59) return Number.NaN;

  const zone = match[8];
  if (!zone) {
    return new Date(year, month - 1, day, hour, minute, second, millisecond).getTime();
  }
  const utc = Date.UTC(year, month - 1, day, hour, minute, second, millisecond);
  if (zone === "Z") return utc;
  const [, sign, hours, minutes] = /([+-])(\d\d):?(\d\d)/.exec(zone) ?? [];
  const offset = (Number(hours) * 60 + Number(minutes)) * 60_000;
  return sign === "-" ? utc + offset : utc - offset;
}

/** Reads dates as JavaScript does: a day without a time is midnight in UTC. */
export function plainTime(value: string | number | Date | null | undefined): number {
  if (!value) return Number.NaN;
  if (typeof value !== "string") return new Date(value).getTime();
  return /^\d{4}-\d\d-\d\d$/.test(value) ? Date.parse(value) : isoTime(value);
}
