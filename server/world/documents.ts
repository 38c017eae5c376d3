import { GARMENTS, garmentPng } from "../samples/png";

export interface StoredDocument {
  name: string;
  type: string;
  data: Buffer;
}

export interface Documents {
  documents: Map<string, StoredDocument>;
}

const FIRST_ID = 610_000_000_000_000_000n;

/** Stores a file and returns its id on the document server. */
export function storeDocument(world: Documents, document: StoredDocument): string {
  const id = String(FIRST_ID + BigInt(world.documents.size + 1));
  world.documents.set(id, document);
  return id;
}

const COLOURS = ["#5B7FA6", "#8A6FA8", "#4F8F7B", "#B0785A", "#A65B6F"];

/** Stores a clothes dealer's profile picture and returns its id. */
export function storeAvatar(world: Documents, n: number): string {
  const colour = COLOURS[n % COLOURS.length] ?? "";
  const garment = GARMENTS[n % GARMENTS.length];
  const data = garmentPng({ width: 120, height: 120, colour, garment });
  return storeDocument(world, { name: `${n}.png`, type: "image/png", data });
}
