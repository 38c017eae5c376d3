/*
 * Writes the smallest set of XML parts that makes a workbook and packs them with `zipOf`. A reader
 * goes from the package's relations to the workbook, and from the workbook's relations to the
 * sheet. The paths, the targets and the `rId1` in these parts therefore have to agree, and
 * renaming one means changing the others.
 */
import { zipOf } from "./zip";

export const XLSX_TYPE = "application/vnd.openxmlformats-officedocument.spreadsheetml.sheet";

type Cell = string | number;

const SCHEMAS = "http://schemas.openxmlformats.org";
const SHEETS = `${SCHEMAS}/spreadsheetml/2006/main`;
const RELATIONS = `${SCHEMAS}/officeDocument/2006/relationships`;

/** A workbook of one sheet; numbers stay numbers. */
export function tableXlsx(rows: Cell[][], sheetName = "数据"): Buffer {
  const data = rows.map((row) => `<row>${row.map(cell).join("")}</row>`).join("");
  return zipOf({
    "[Content_Types].xml": xml(
      `<Types xmlns="${SCHEMAS}/package/2006/content-types">`,
      `<Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>`,
      `<Override PartName="/xl/workbook.xml" ContentType="${XLSX_TYPE}.main+xml"/>`,
      `<Override PartName="/xl/worksheets/sheet1.xml" ContentType="application/vnd.openxmlformats-officedocument.spreadsheetml.worksheet+xml"/>`,
      "</Types>",
    ),
    "_rels/.rels": relation("officeDocument", "xl/workbook.xml"),
    "xl/workbook.xml": xml(
      `<workbook xmlns="${SHEETS}" xmlns:r="${RELATIONS}"><sheets>`,
      `<sheet name="${escaped(sheetName)}" sheetId="1" r:id="rId1"/></sheets></workbook>`,
    ),
    "xl/_rels/workbook.xml.rels": relation("worksheet", "worksheets/sheet1.xml"),
    "xl/worksheets/sheet1.xml": xml(
      `<worksheet xmlns="${SHEETS}"><sheetData>${data}</sheetData></worksheet>`,
    ),
  });
}

/**
 * Text is written inside its cell, so the workbook needs no part for shared strings.
 */
const cell = (value: Cell): string =>
  typeof value === "number"
    ? `<c><v>${value}</v></c>`
    : `<c t="inlineStr"><is><t>${escaped(value)}</t></is></c>`;

/**
 * One pass over the text, so the `&` of a new reference isn't escaped again: `A&B` becomes
 * `A&#38;B`. Quotes are included because the sheet's name stands in an attribute.
 */
const escaped = (text: string): string =>
  text.replace(/[<>&"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

const xml = (...parts: string[]): string =>
  `<?xml version="1.0" encoding="UTF-8" standalone="yes"?>\n${parts.join("")}`;

/**
 * Each relations part holds a single entry, so `rId1` can serve in both. The target is relative to
 * the folder of the part it belongs to: `worksheets/sheet1.xml` is found under `xl/`.
 */
const relation = (type: string, target: string): string =>
  xml(
    `<Relationships xmlns="${SCHEMAS}/package/2006/relationships">`,
    `<Relationship Id="rId1" Type="${RELATIONS}/${type}" Target="${target}"/></Relationships>`,
  );
