import type { Base } from "./base";
import type { Contact } from "./contacts";

/** WeChat's numbers for the kinds of message. */
export const MESSAGE = {
  text: 1,
  picture: 3,
  voice: 34,
  contactCard: 42,
  video: 43,
  sticker: 47,
  location: 48,
  card: 49,
  shortVideo: 62,
  system: 10_000,
  quote: 822_083_633,
  file: 1_090_519_089,
} as const;

/** Friends ask about a product, order, ask about a delivery or complain; the employee offers. */
export type Topic = "inquiry" | "order" | "delivery" | "complaint" | "offer";

export interface Message {
  /** Ids don't follow the order of the messages, and may be too long for a number. */
  msgId: string;
  at: number;
  /** Sent by the employee, not by the friend. */
  sent: boolean;
  type: number;
  /** The words, or the name of a file. */
  text: string;
  /** The picture, recording or file among the world's documents. */
  docId?: string;
  /** What a card shows. */
  extProps?: object | string;
  /** What is said in a voice message, and its transcript once somebody has asked for one. */
  spoken?: string;
  transcript?: string;
  /** What the statistics count it as, and the product that is asked about or offered. */
  topic?: Topic;
  product?: string;
}

export interface Messages extends Base {
  /** Conversations by contact id. */
  messages: Map<string, Message[]>;
}

export type NewMessage = Pick<Message, "sent" | "text"> & Partial<Message>;

/** What a card or a quote holds, as the phone has read it from WeChat. */
export const cardPayload = (kind: string, fields: object) => ({
  schema: "wp_type49_v1",
  parser_version: 3,
  kind,
  ...fields,
});

export const quote = (sent: boolean, text: string, quoted: object): NewMessage => ({
  sent,
  type: MESSAGE.quote,
  text,
  extProps: cardPayload("quote", { title: text, quote: quoted }),
});

const SHORT_IDS = 5_100_000_000_000_000n;
const LONG_IDS = 5_100_000_000_000_000_000n;

/** A conversation, the oldest message first. */
export const messagesOf = (world: Messages, contact: Contact): Message[] =>
  world.messages.get(contact.wxContactId) ?? [];

/** Adds a message to a conversation, sorted by time: by default a text message, sent now. */
export function say(world: Messages, contact: Contact, message: NewMessage): Message {
  world.issued.messages += 1;
  const n = world.issued.messages;
  const msgId = String((n % 2 ? LONG_IDS : SHORT_IDS) + BigInt(n));
  const said: Message = { msgId, at: world.now(), type: MESSAGE.text, ...message };
  const talk = messagesOf(world, contact);
  talk.splice(talk.findLastIndex(({ at }) => at <= said.at) + 1, 0, said);
  world.messages.set(contact.wxContactId, talk);
  contact.lastContactAt = Math.max(contact.lastContactAt, said.at);
  return said;
}
