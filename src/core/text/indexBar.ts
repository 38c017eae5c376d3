/** Sections by first letter for a list with an index bar. Accepts the list's JSON text too. */
export async function format2IndexBarData<T extends object>(
  rows: T[] | string | null | undefined,
  field = "codeName",
) {
  const data: T[] = typeof rows === "string" && rows ? JSON.parse(rows) : rows || [];
  const { letterSections } = await import("./letters");
  const resData = letterSections(data, field);
  return { letters: resData.map((section) => section.title), resData, data };
}
