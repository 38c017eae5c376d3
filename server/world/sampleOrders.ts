import { DAY, startOfDay } from "../businessTime";
import { garmentPng } from "../samples/png";
import { isBound } from "./bindings";
import { buyersOf, type Contact } from "./contacts";
import { storeDocument } from "./documents";
import { MESSAGE, type Message, messagesOf, say } from "./messages";
import { take } from "./pick";
import type { Records } from "./records";
import { type Trade, tradeOf } from "./sampleGoods";

/** Orders that friends have placed in their chats, and what the server has read from them. */

const PICTURES = {
  "dress.png": { colour: "#C8566B", garment: "dress" },
  "shirt.png": { colour: "#3F6FB5", garment: "shirt" },
  "trousers.png": { colour: "#34405A", garment: "trousers" },
  "blueTrousers.png": { colour: "#8CA6C0", garment: "trousers" },
} as const;
type Picture = keyof typeof PICTURES;

/** A picture of the sample company's goods, stored when it is first needed. */
export function garmentDocument(world: Records, name: Picture): string {
  const stored = [...world.documents].find(([, document]) => document.name === name);
  const data = garmentPng({ width: 240, height: 320, ...PICTURES[name] });
  return stored?.[0] ?? storeDocument(world, { name, type: "image/png", data });
}

const sizes = (quantities: Record<string, number>) =>
  Object.entries(quantities).map(([size, quantity]) => ({ size, quantity }));

/** One message of the friend's. `about` is the picture that it quotes or speaks of. */
interface Line {
  sourceType: "text" | "image" | "quoted_image";
  words?: string;
  picture?: Picture;
  about?: Picture;
  read: object;
}

const ORDERS: { trade: Trade; lines: Line[] }[] = [
  {
    trade: "女装",
    lines: [
      {
        sourceType: "image",
        picture: "dress.png",
        read: {
          orderItems: [
            { styleNo: "2618", visibleColor: "红", sizeQuantities: sizes({ M: 10, L: 15 }) },
            { garmentCategory: "半身裙", relativePosition: "左下", rawNumberGroups: ["5", "5"] },
          ],
          fieldsToConfirm: ["color", "size"],
        },
      },
      {
        sourceType: "text",
        words: "A12 黑色再要 M 码 20 件",
        read: {
          orderItems: [{ styleNo: "A12", visibleColor: "黑", sizeQuantities: sizes({ M: 20 }) }],
        },
      },
    ],
  },
  {
    trade: "女装",
    lines: [
      { sourceType: "image", picture: "shirt.png", read: { recognizedText: "3307 蓝 两手" } },
      {
        sourceType: "text",
        words: "上面那件白色也来一手，38、40 多配点",
        about: "shirt.png",
        read: {
          orderItems: [{ styleNo: "3307", visibleColor: "白", quantityText: "一手" }],
          unassignedNumberGroups: ["38", "40"],
        },
      },
      {
        sourceType: "quoted_image",
        words: "这条裤子配上面那件，各 10 件",
        picture: "trousers.png",
        about: "shirt.png",
        read: { quotedContent: "3307 蓝 两手", fieldsToConfirm: ["size"] },
      },
    ],
  },
  {
    trade: "牛仔",
    lines: [
      {
        sourceType: "text",
        words: "8806 直筒裤 28 到 31 码各 12 条，深蓝",
        read: { orderItems: [{ styleNo: "8806", visibleColor: "深蓝", quantityText: "48 条" }] },
      },
    ],
  },
];

/** An employee's buyers with whom there is a conversation, which a task can point into. */
export const talkingBuyers = (world: Records, staffId: number): Contact[] =>
  buyersOf(world, staffId).filter((one) => messagesOf(world, one).length > 0);

const messageOf = (world: Records, { words, picture }: Line) => ({
  type: picture ? MESSAGE.picture : MESSAGE.text,
  text: words ?? "[图片]",
  docId: picture && garmentDocument(world, picture),
});

/** By customers who ask for such goods, else by any who talk to the employee. */
function placedOrders(world: Records, staffId: number) {
  const rest = talkingBuyers(world, staffId).filter((one) => isBound(world, one));
  return ORDERS.flatMap(({ trade, lines }) => {
    const friend = take(rest, (one) => tradeOf(world, one) === trade) ?? take(rest, () => true);
    return friend ? { friend, lines } : [];
  });
}

/** They were placed yesterday afternoon. */
export function sampleOrders(world: Records): void {
  for (const { staffId } of world.devices) {
    for (const [n, { friend, lines }] of placedOrders(world, staffId).entries()) {
      let at = startOfDay(world.now()) - DAY / 3 + n * 1_500_000;
      for (const line of lines) {
        say(world, friend, { ...messageOf(world, line), sent: false, at });
        at += 95_000;
      }
      say(world, friend, { sent: true, text: "收到，我对一下库存再给您开单", at });
    }
  }
}

/** Each order with its friend, and its demands as a purchase-order task carries them. */
export const ordersOf = (sample: Records, staffId: number) =>
  placedOrders(sample, staffId).map(({ friend, lines }) => {
    const talk = messagesOf(sample, friend);
    const demands = lines.map((line) => demandOf(sample, talk, line));
    return { friend, evidence: { demands, defaultAnchorMessageId: demands[0]?.anchorMessageId } };
  });

function demandOf(sample: Records, talk: Message[], line: Line) {
  const { text, docId } = messageOf(sample, line);
  const message = talk.find((one) => one.text === text && one.docId === docId);
  if (!message) throw new Error(`Nobody has said "${text}"`);
  const aboutId = line.about && garmentDocument(sample, line.about);
  const about = aboutId && talk.find((one) => one.docId === aboutId);
  return {
    demandId: `demand-${message.msgId}`,
    anchorMessageId: message.msgId,
    sourceType: line.sourceType,
    content: text,
    docId,
    requestedAt: new Date(message.at).toISOString(),
    ...(about &&
      (line.sourceType === "text"
        ? { relatedImageMessageId: about.msgId, relatedDocId: aboutId }
        : { quotedDocId: aboutId })),
    ...line.read,
  };
}
