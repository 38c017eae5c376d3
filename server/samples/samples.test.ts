/*
 * Makes samples of four formats and reads them back the way a reader of the format would, by
 * following the offsets and lengths stored in the bytes.
 */
import { inflateSync } from "node:zlib";
import { expect, it } from "vitest";
import { textPdf } from "./pdf";
import { GARMENTS, garmentPng } from "./png";
import { toneWav } from "./wav";
import { tableXlsx } from "./xlsx";

it.each(GARMENTS)("a picture of a %s has its size, and cloth on a background", (garment) => {
  const png = garmentPng({ width: 61, height: 80, colour: "#A65B6F", garment });
  expect([png.readUInt32BE(16), png.readUInt32BE(20)]).toEqual([61, 80]);
  const rows = inflateSync(png.subarray(png.indexOf("IDAT") + 4));
  // Each of the 80 rows has 61 pixels and a filter byte in front, so 62 bytes.
  expect(rows.length).toBe(62 * 80);
  // In row 28, byte 1 is the leftmost pixel and byte 31 the middle one.
  expect([rows[62 * 28 + 1], rows[62 * 28 + 31]]).toEqual([0, 1]);
});

it("a PDF's cross-reference table points to each of its objects", () => {
  const pdf = textPdf(["对账单", "欠款 (元)：1,200"]).toString("latin1");
  const table = pdf.slice(Number(pdf.match(/startxref\n(\d+)/)?.[1]));
  const found = [...table.matchAll(/(\d{10}) 00000 n/g)].map(([, at]) => pdf.slice(Number(at)));
  expect(table).toMatch(/^xref/);
  expect(found.map((object) => object.match(/^(\d+) 0 obj/)?.[1]).join("")).toBe("1234567");
  // The title 对账单 in big-endian UTF-16, two bytes for each character.
  expect(pdf).toContain("<5bf98d265355>");
});

it("a workbook's zip directory is where the end record says, and its cells are escaped", () => {
  const xlsx = tableXlsx([["A&B 服饰", 12.5]]);
  // The archive ends with the directory's offset in four bytes and a comment length in two, hence
  // the 6.
  expect(xlsx.readUInt32LE(xlsx.readUInt32LE(xlsx.length - 6))).toBe(0x02014b50);
  expect(xlsx.toString()).toContain("<t>A&#38;B 服饰</t></is></c><c><v>12.5</v>");
});

it("a recording lasts as long as asked", () => {
  const wav = toneWav(3);
  // Data length over bytes per second: 24000 / 8000 = 3.
  expect(wav.readUInt32LE(40) / wav.readUInt32LE(28)).toBe(3);
  expect(wav.readUInt32LE(4)).toBe(wav.length - 8);
});
