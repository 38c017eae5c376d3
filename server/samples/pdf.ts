const A4 = { width: 595, height: 842 };
const MARGIN = 56;
const LINE_HEIGHT = 20;

/** One page with these lines, the first as its title; the page grows when they need more room. */
export function textPdf(lines: string[]): Buffer {
  const height = Math.max(A4.height, 2 * MARGIN + lines.length * LINE_HEIGHT);
  const text = lines.map((line, index) => `/F1 ${index === 0 ? 16 : 11} Tf <${hex(line)}> Tj T*`);
  const content = [`BT ${LINE_HEIGHT} TL ${MARGIN} ${height - MARGIN} Td`, ...text, "ET"].join(
    "\n",
  );
  return fileOf([
    "<< /Type /Catalog /Pages 2 0 R >>",
    "<< /Type /Pages /Kids [3 0 R] /Count 1 >>",
    `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${A4.width} ${height}] /Contents 4 0 R ` +
      "/Resources << /Font << /F1 5 0 R >> >> >>",
    `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    // PDF readers have this Chinese font or a substitute, so none is embedded.
    "<< /Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UTF16-H " +
      "/DescendantFonts [6 0 R] >>",
    "<< /Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /FontDescriptor 7 0 R " +
      "/CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 4 >> /W [1 95 560] >>",
    "<< /Type /FontDescriptor /FontName /STSong-Light /Flags 6 /FontBBox [-25 -254 1000 880] " +
      "/ItalicAngle 0 /Ascent 880 /Descent -120 /CapHeight 880 /StemV 93 >>",
  ]);
}

const hex = (line: string): string => Buffer.from(line, "utf16le").swap16().toString("hex");

/** The objects are numbered from 1 in their order; the first is the catalogue. */
function fileOf(objects: string[]): Buffer {
  let body = "%PDF-1.5\n";
  let places = "0000000000 65535 f \n";
  for (const [index, object] of objects.entries()) {
    places += `${String(body.length).padStart(10, "0")} 00000 n \n`;
    body += `${index + 1} 0 obj\n${object}\nendobj\n`;
  }
  const size = objects.length + 1;
  const trailer = `trailer\n<< /Size ${size} /Root 1 0 R >>\nstartxref\n${body.length}\n%%EOF\n`;
  return Buffer.from(`${body}xref\n0 ${size}\n${places}${trailer}`);
}
