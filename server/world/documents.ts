export interface StoredDocument {
  name: string;
  type: string;
  data: Buffer;
}

export interface Documents {
  documents: Map<string, StoredDocument>;
}

const FIRST_ID = 610_000_000_000_000_000n;

/** Keeps a file and gives the id under which the document server hands it out. */
export function storeDocument(world: Documents, document: StoredDocument): string {
  const id = String(FIRST_ID + BigInt(world.documents.size + 1));
  world.documents.set(id, document);
  return id;
}

const COLOURS = ["#5B7FA6", "#8A6FA8", "#4F8F7B", "#B0785A", "#A65B6F", "#6B8E4E"];

/** A picture for someone without a photo: the first letter on a calm ground. */
export function storeAvatar(world: Documents, name: string, n: number): string {
  const colour = COLOURS[n % COLOURS.length];
  const svg =
    `<svg xmlns="http://www.w3.org/2000/svg" width="120" height="120">` +
    `<rect width="120" height="120" fill="${colour}"/><text x="60" y="78" font-size="52" ` +
    `font-family="sans-serif" fill="#fff" text-anchor="middle">${[...name][0]}</text></svg>`;
  return storeDocument(world, { name: `${n}.svg`, type: "image/svg+xml", data: Buffer.from(svg) });
}
