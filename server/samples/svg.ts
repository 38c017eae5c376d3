import { type Garment, outlineOf } from "./png";

interface Piece {
  garment: Garment;
  /** "#rrggbb" */
  colour: string;
  /** Written across it. */
  marks: string[];
}

const text = (line: string, n: number, all: string[]) =>
  `<text x="50" y="${57 + (n - (all.length - 1) / 2) * 19}">${line}</text>`;

const drawn = ({ garment, colour, marks }: Piece, transform: string) =>
  `<g transform="${transform}"><path d="M${outlineOf(garment).join("L")}Z" fill="${colour}"/>` +
  `<g transform="rotate(-4 50 50)">${marks.map(text).join("")}</g></g>`;

/**
 * A photo on which somebody has written: a garment, and perhaps a small one at the lower left. An
 * SVG and not a PNG, because the text then uses the viewer's font.
 */
export const markedSvg = (main: Piece, small?: Piece): Buffer =>
  Buffer.from(
    '<svg xmlns="http://www.w3.org/2000/svg" width="480" height="480" viewBox="0 0 100 100">' +
      '<rect width="100" height="100" fill="#F4F1EC"/><g font-size="17" font-weight="bold" ' +
      'font-family="sans-serif" text-anchor="middle" fill="#D3202A" stroke="#fff" ' +
      'stroke-width="3" stroke-linejoin="round" paint-order="stroke">' +
      drawn(main, small ? "translate(14 -3) scale(.8)" : "") +
      (small ? drawn(small, "translate(3 54) scale(.46)") : "") +
      "</g></svg>",
  );
