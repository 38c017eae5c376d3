/*
 * Draws the pictures of the sample goods and keeps one document for each name in a world. PICTURES
 * holds functions, so drawing waits until stored() has found no document of that name. Asking
 * again gives the same id, and sampleOrders.ts relies on this to find messages by their picture.
 */
import { type Garment, garmentPng } from "../samples/png";
import { markedSvg } from "../samples/svg";
import { type Documents, type StoredDocument, storeDocument } from "./documents";

// Pictures of the sample company's goods. Each is stored when it is first needed.

type Make = () => Omit<StoredDocument, "name">;

const plain =
  (garment: Garment, colour: string): Make =>
  () => ({ type: "image/png", data: garmentPng({ width: 240, height: 320, colour, garment }) });

const marked =
  (...pieces: Parameters<typeof markedSvg>): Make =>
  () => ({ type: "image/svg+xml", data: markedSvg(...pieces) });

const PICTURES = {
  "dress.png": plain("dress", "#C8566B"),
  "shirt.png": plain("shirt", "#3F6FB5"),
  "trousers.png": plain("trousers", "#34405A"),
  "blueTrousers.png": plain("trousers", "#8CA6C0"),
  // Customers have written their orders on these.
  "dressOrder.svg": marked(
    { garment: "dress", colour: "#C8566B", marks: ["2618 红", "M 10", "L 15"] },
    { garment: "skirt", colour: "#6D7B5E", marks: ["5  5"] },
  ),
  "shirtOrder.svg": marked({ garment: "shirt", colour: "#3F6FB5", marks: ["3307 蓝", "两手"] }),
};
export type Picture = keyof typeof PICTURES;

function stored(world: Documents, name: string, make: Make): string {
  // The name alone decides, not the content: different pictures need different names, or the
  // second request gets the first picture.
  for (const [id, document] of world.documents) if (document.name === name) return id;
  return storeDocument(world, { name, ...make() });
}

export const pictureDocument = (world: Documents, name: Picture): string =>
  stored(world, name, PICTURES[name]);

function lookOf(goods: string): { garment: Garment; colour: string } {
  if (goods.includes("裤")) return { garment: "trousers", colour: "#5B7FA6" };
  // Must come before the test for 裙, which 半身裙 contains too and which would make it a dress.
  // Whatever matches nothing, such as 针织开衫, looks like a shirt.
  if (goods === "半身裙") return { garment: "skirt", colour: "#8A6FA8" };
  if (goods.includes("裙")) return { garment: "dress", colour: "#A65B6F" };
  return { garment: "shirt", colour: "#B0785A" };
}

/** A picture of such goods with these words on it. */
export const markedDocument = (world: Documents, goods: string, words: string): string =>
  stored(world, `${goods} ${words}.svg`, marked({ ...lookOf(goods), marks: [words] }));
