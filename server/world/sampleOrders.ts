/*
 * Writes sample orders into chats and later finds them again as evidence for tasks. placedOrders
 * matches the fixed ORDERS with a staff member's customers; sampleOrders turns the demands into
 * messages, and ordersOf repeats the matching and looks up those messages by their words or
 * picture. Both runs must match the same friends, so bindings and trades mustn't change in
 * between. sampleOrders has to run first, or demandOf throws.
 */
import { DAY, startOfDay } from "../businessTime";
import { isBound } from "./bindings";
import { buyersOf, type Contact } from "./contacts";
import { MESSAGE, type Message, messagesOf, type NewMessage, quote, say } from "./messages";
import { take } from "./pick";
import type { Records } from "./records";
import { type Trade, tradeOf } from "./sampleGoods";
import { type Picture, pictureDocument } from "./samplePictures";

// Orders that friends have placed in their chats, and what the server has read from them.

const sizes = (quantities: Record<string, number>) =>
  Object.entries(quantities).map(([size, quantity]) => ({ size, quantity }));

/** One demand: a picture, words (perhaps about one), or a picture and words that quote another. */
interface Line {
  sourceType: "text" | "image" | "quoted_image";
  picture?: Picture;
  words?: string;
  about?: Picture;
  /**
   * Spread last into the demand, so a key here would replace a field of the same name.
   */
  read: object;
}

/**
 * The 8806 order has to stay last: purchases in sampleRenkaTasks.ts takes the last placed order
 * and describes it in fixed words about these trousers.
 */
const ORDERS: { trade: Trade; lines: Line[] }[] = [
  {
    trade: "女装",
    lines: [
      {
        sourceType: "image",
        picture: "dressOrder.svg",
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
      { sourceType: "image", picture: "shirtOrder.svg", read: { recognizedText: "3307 蓝 两手" } },
      {
        sourceType: "text",
        words: "上面那件白色也来一手，38、40 多配点",
        about: "shirtOrder.svg",
        read: {
          orderItems: [{ styleNo: "3307", visibleColor: "白", quantityText: "一手" }],
          unassignedNumberGroups: ["38", "40"],
        },
      },
      {
        sourceType: "quoted_image",
        words: "这条裤子配上面那件，各 10 件",
        picture: "trousers.png",
        about: "shirtOrder.svg",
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

/** What the friend sends for a demand: the picture before the words. */
function messagesFor(world: Records, { nickname }: Contact, line: Line): NewMessage[] {
  const { picture, words, about, sourceType } = line;
  const messages: NewMessage[] = [];
  if (picture) {
    const docId = pictureDocument(world, picture);
    messages.push({ sent: false, type: MESSAGE.picture, text: "[图片]", docId });
  }
  // Only a quoted_image quotes the other picture in the chat. A text demand with `about` is sent
  // as plain words, and its link to the picture appears only in the evidence.
  if (words && about && sourceType === "quoted_image") {
    const quoted_doc_id = pictureDocument(world, about);
    const quoted = { quoted_type: MESSAGE.picture, quoted_doc_id, quoted_sender: nickname };
    messages.push(quote(false, words, quoted));
  } else if (words) messages.push({ sent: false, text: words });
  return messages;
}

/** Each order with a customer of its trade who isn't waiting for an answer to something else. */
function placedOrders(world: Records, staffId: number) {
  // A friend without messages passes as well, since undefined isn't false.
  const rest = buyersOf(world, staffId).filter(
    (one) => isBound(world, one) && messagesOf(world, one).at(-1)?.sent !== false,
  );
  return ORDERS.flatMap(({ trade, lines }) => {
    const friend = take(rest, (one) => tradeOf(world, one) === trade);
    // An order without a friend of its trade is left out: flatMap drops the empty array.
    return friend ? { friend, lines } : [];
  });
}

/** Adds the orders to the chats, as placed yesterday afternoon at different times. */
export function sampleOrders(world: Records): void {
  // Friends are chosen for all phones before the first message is written, so the new messages
  // can't affect the choice.
  const orders = world.devices.flatMap(({ staffId }) => placedOrders(world, staffId));
  for (const [n, { friend, lines }] of orders.entries()) {
    // A third of a day before midnight is 16:00 yesterday. Orders start 25 minutes apart and wrap
    // after three hours: number 7 starts at 18:55, number 8 at 16:20.
    let at = startOfDay(world.now()) - DAY / 3 + ((n * 25) % 180) * 60_000;
    for (const message of lines.flatMap((line) => messagesFor(world, friend, line))) {
      say(world, friend, { ...message, at });
      // The shirt order makes four messages (picture, words, picture, quotation), so its answer
      // comes 380 seconds after the start.
      at += 95_000;
    }
    // This answer makes the last message a sent one. Without it the friend would count as waiting,
    // and placedOrders would pass over them when ordersOf repeats the matching.
    say(world, friend, { sent: true, text: "收到，我对一下库存再给您开单", at });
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
  // The picture is already stored under its name, so this gives the id that the message carries.
  const docId = line.picture && pictureDocument(sample, line.picture);
  const aboutId = line.about && pictureDocument(sample, line.about);
  const find = (fits: (one: Message) => boolean) => {
    const message = talk.find(fits);
    // Reached when the orders were never written to this chat, or the matching has changed since.
    if (!message) throw new Error(`Nobody has sent "${line.words ?? line.picture}"`);
    return message;
  };
  // Words take precedence over the picture: a demand with both is anchored at its words. The text
  // must match exactly, and the earliest match counts.
  const message = find(
    line.words ? ({ text }) => text === line.words : (one) => one.docId === docId,
  );
  // A text demand about a picture also names the message that showed it, which must be in the same
  // chat; a quotation names only the document.
  return {
    demandId: `demand-${message.msgId}`,
    anchorMessageId: message.msgId,
    sourceType: line.sourceType,
    content: message.text,
    docId,
    requestedAt: new Date(message.at).toISOString(),
    ...(aboutId &&
      (line.sourceType === "text"
        ? {
            relatedImageMessageId: find((one) => one.docId === aboutId).msgId,
            relatedDocId: aboutId,
          }
        : { quotedDocId: aboutId })),
    ...line.read,
  };
}
