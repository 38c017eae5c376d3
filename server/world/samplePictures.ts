import { type Garment, garmentPng } from "../samples/png";
import { markedSvg } from "../samples/svg";
import { type Documents, type StoredDocument, storeDocument } from "./documents";

/** Pictures of the sample company's goods. Each is stored when it is first needed. */

const GOODS = {
  "dress.png": { colour: "#C8566B", garment: "dress" },
  "shirt.png": { colour: "#3F6FB5", garment: "shirt" },
  "trousers.png": { colour: "#34405A", garment: "trousers" },
  "blueTrousers.png": { colour: "#8CA6C0", garment: "trousers" },
} as const;
export type GoodsPicture = keyof typeof GOODS;

function stored(world: Documents, name: string, make: () => Omit<StoredDocument, "name">): string {
  for (const [id, document] of world.documents) if (document.name === name) return id;
  return storeDocument(world, { name, ...make() });
}

export const garmentDocument = (world: Documents, name: GoodsPicture): string =>
  stored(world, name, () => ({
    type: "image/png",
    data: garmentPng({ width: 240, height: 320, ...GOODS[name] }),
  }));

/** What customers have written on a picture when they order. */
const ORDERS = {
  "2618 红": () =>
    markedSvg(
      { ...GOODS["dress.png"], marks: ["2618 红", "M 10", "L 15"] },
      { garment: "skirt", colour: "#6D7B5E", marks: ["5  5"] },
    ),
  "3307 蓝": () => markedSvg({ ...GOODS["shirt.png"], marks: ["3307 蓝", "两手"] }),
  长裤: () => markedSvg({ ...GOODS["trousers.png"], marks: [] }),
};
export type OrderPicture = keyof typeof ORDERS;

export const orderDocument = (world: Documents, name: OrderPicture): string =>
  stored(world, `${name}.svg`, () => ({ type: "image/svg+xml", data: ORDERS[name]() }));

function lookOf(goods: string): { garment: Garment; colour: string } {
  if (goods.includes("裤")) return { garment: "trousers", colour: "#5B7FA6" };
  if (goods === "半身裙") return { garment: "skirt", colour: "#8A6FA8" };
  if (goods.includes("裙")) return { garment: "dress", colour: "#A65B6F" };
  return { garment: "shirt", colour: "#B0785A" };
}

/** A picture of such goods with these words on it. */
export const markedDocument = (world: Documents, goods: string, words: string): string =>
  stored(world, `${goods} ${words}.svg`, () => ({
    type: "image/svg+xml",
    data: markedSvg({ ...lookOf(goods), marks: [words] }),
  }));
