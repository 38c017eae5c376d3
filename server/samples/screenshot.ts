import { encode } from "./png";

/** Each digit's pattern, 3 dots wide and 5 high: one octal digit per row of dots. */
const DIGITS = "75557 26227 71747 71717 55711 74717 74757 71111 75757 75717".split(" ");
const WIDTH = 120;
const HEIGHT = 160;
const DOT = 5;

/** The end of a contact list on a phone, with the count under it. */
export function countScreenshot(count: number, colour: string): Buffer {
  const rows = Buffer.alloc((WIDTH + 1) * HEIGHT);
  const box = (left: number, top: number, width: number, height: number) => {
    for (let y = top; y < top + height; y += 1) {
      const start = y * (WIDTH + 1) + 1 + left;
      rows.fill(1, start, start + width);
    }
  };

  box(0, 0, WIDTH, 26);
  for (const top of [38, 64]) {
    box(10, top, 18, 18);
    box(36, top + 7, 64, 4);
  }
  const digits = [...String(count)];
  const left = Math.round((WIDTH - (digits.length * 4 - 1) * DOT) / 2);
  digits.forEach((digit, place) => {
    [...(DIGITS[Number(digit)] ?? "")].forEach((dots, line) => {
      for (const column of [0, 1, 2]) {
        if (!(Number(dots) & (4 >> column))) continue;
        box(left + (place * 4 + column) * DOT, 102 + line * DOT, DOT, DOT);
      }
    });
  });
  return encode(WIDTH, HEIGHT, colour, rows);
}
