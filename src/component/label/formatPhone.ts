/** A phone number in groups of 3, 4 and 4 digits, whatever stood between its digits before. */
export function formatPhone(value: string | number): string {
  const digits = String(value).slice(0, 50).replace(/\D/g, "");
  if (digits.length > 7) return `${digits.slice(0, 3)} ${digits.slice(3, 7)} ${digits.slice(7)}`;
  if (digits.length > 3) return `${digits.slice(0, 3)} ${digits.slice(3)}`;
  return digits;
}
