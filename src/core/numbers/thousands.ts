/** 1234567.5 as "1,234,567.5". The decimals stay as they are. */
export function fmtThousands(value: number | string | null | undefined): string {
  if (value === null || value === undefined) return "—";
  const [whole = "", decimals] = String(value).split(".");
  const grouped = whole.replace(/\B(?=(\d{3})+(?!\d))/g, ",");
  return decimals ? `${grouped}.${decimals}` : grouped;
}
