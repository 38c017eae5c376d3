/** A mobile number, or the beginning of one: no other number is shown in groups. */
export const shouldFormatPhoneNumber = (text: string): boolean => /^1[013-9]\d{1,9}$/.test(text);

/** A number as it is shown while it is typed: "138 1234 5678". */
export function formatPhoneNumberRealTime(text: string): string {
  if (!shouldFormatPhoneNumber(text)) return text;
  return [text.slice(0, 3), text.slice(3, 7), text.slice(7)].filter(Boolean).join(" ");
}
