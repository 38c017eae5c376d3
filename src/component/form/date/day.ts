/** Local midnight of a day written "YYYY-MM-DD"; nothing for anything else. */
export function parseDay(text: string | undefined): Date | undefined {
  const [, year, month, day] = /^(\d{4})-(\d{2})-(\d{2})/.exec(text ?? "") ?? [];
  return year ? new Date(Number(year), Number(month) - 1, Number(day)) : undefined;
}
