import { crc32, deflateSync } from "node:zlib";

export const GARMENTS = ["shirt", "dress", "trousers"] as const;

interface Picture {
  width: number;
  height: number;
  /** "#rrggbb" */
  colour: string;
  garment?: Garment;
}

export type Garment = keyof typeof OUTLINES;

/** The right half of each outline, as "x,y" in hundredths from the top of the middle line. */
const OUTLINES = {
  shirt: "0,24 7,22 11,16 23,19 42,36 33,47 24,40 25,84 0,85",
  dress: "0,19 6,16 9,9 16,11 15,24 17,30 12,43 34,88 18,92 0,93",
  trousers: "0,10 18,10 22,30 26,91 8,91 0,38",
  skirt: "0,18 14,18 32,80 16,84 0,85",
};

/** All corners, as "x,y" in hundredths from the top left. */
export function outlineOf(garment: Garment): string[] {
  const right = OUTLINES[garment].split(" ").map((corner) => corner.split(",").map(Number));
  const corner =
    (side: number) =>
    ([x = 0, y = 0]: number[]) =>
      `${50 + side * x},${y}`;
  return [...right.map(corner(1)), ...right.toReversed().map(corner(-1))];
}

const SIGNATURE = Buffer.from("\x89PNG\r\n\x1a\n", "latin1");
const made = new Map<string, Buffer>();

/** A garment in this colour on a pale background. Cached, since every world has the same ones. */
export function garmentPng({ width, height, colour, garment = "shirt" }: Picture): Buffer {
  const key = [width, height, colour, garment].join();
  const picture = made.get(key) ?? encode(width, height, colour, draw(width, height, garment));
  made.set(key, picture);
  return picture;
}

/** Rows of palette indexes, each after a filter byte: 0 is the background, 1 the cloth. */
function draw(width: number, height: number, garment: Garment): Buffer {
  const side = Math.min(width, height);
  const corners = OUTLINES[garment].split(" ").map((corner) => {
    const [x = 0, y = 0] = corner.split(",").map((value) => (Number(value) * side) / 100);
    return { x, y: y + (height - side) / 2 };
  });
  const rows = Buffer.alloc((width + 1) * height);
  for (let y = 0; y < height; y += 1) {
    const edges = corners.flatMap((from, index) => {
      const to = corners.at(index - 1) ?? from;
      if (from.y <= y === to.y <= y) return [];
      return from.x + ((y - from.y) / (to.y - from.y)) * (to.x - from.x);
    });
    edges.sort((a, b) => a - b);
    const column = (x: number) => y * (width + 1) + 1 + Math.round(width / 2 + x);
    for (let at = 0; at < edges.length; at += 2) {
      const [inner = 0, outer = 0] = edges.slice(at);
      rows.fill(1, column(inner), column(outer)).fill(1, column(-outer), column(-inner));
    }
  }
  return rows;
}

/** A picture in one colour on a pale background, from rows like those of `draw`. */
export function encode(width: number, height: number, colour: string, rows: Buffer): Buffer {
  const cloth = Buffer.from(colour.slice(1), "hex");
  // White cloth would be invisible on the usual background.
  const ground = cloth.every((value) => value > 210) ? [196, 200, 206] : [244, 241, 236];
  // Eight bits for each pixel, out of a palette.
  const header = Buffer.concat([uint32(width), uint32(height), Buffer.from([8, 3, 0, 0, 0])]);
  return Buffer.concat([
    SIGNATURE,
    chunk("IHDR", header),
    chunk("PLTE", Buffer.from([...ground, ...cloth])),
    chunk("IDAT", deflateSync(rows)),
    chunk("IEND", Buffer.alloc(0)),
  ]);
}

function chunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type), data]);
  return Buffer.concat([uint32(data.length), body, uint32(crc32(body))]);
}

function uint32(value: number): Buffer {
  const bytes = Buffer.alloc(4);
  bytes.writeUInt32BE(value);
  return bytes;
}
