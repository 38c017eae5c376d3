import { CLOSING, daysBetween, OPENING, startOfDay } from "../businessTime";
import { isBound } from "./bindings";
import { CONTACT, type Contact } from "./contacts";
import { MESSAGE, say, type Topic } from "./messages";
import { pick, take } from "./pick";
import type { Records } from "./records";
import { goodsFor, tradeOf } from "./sampleGoods";
import { markedDocument } from "./samplePictures";
import { TALKS } from "./talks";

interface Line {
  sent: boolean;
  /** Milliseconds after the conversation began. */
  after: number;
  text: string;
  /** The words on the picture, if the line is one. */
  marks?: string;
  topic?: Topic;
}

interface Talk {
  with: string;
  lines: Line[];
}

/** People answer at once or after a few minutes. */
const pauseBefore = (text: string, place: number): number =>
  place && 1000 * (8 + ((text.length * 7 + place * 5) % 17) ** 2);

function talkFrom(written: string): Talk {
  const [kind = "", ...rows] = written.trim().split("\n");
  let after = 0;
  const lines = rows.map((row, place) => {
    const [text = "", topic] = row.slice(2).split(" #");
    after += pauseBefore(text, place);
    const marks = text.match(/^\[图 (.+)\]$/)?.[1];
    return { sent: row.startsWith(">"), after, text, marks, topic: topic as Topic | undefined };
  });
  return { with: kind, lines };
}

const ALL_TALKS = TALKS.split("\n\n").map(talkFrom);

/** The headings in `TALKS` that suit a contact. */
function kindsOf(world: Records, contact: Contact): string[] {
  const { contactType, identityKind, identityLabels } = contact;
  if (contactType === CONTACT.group) return ["群"];
  if (identityKind === "SUPPLIER") return identityLabels;
  if (identityKind) return [identityKind === "PEER" ? "同行" : "同事"];
  // A colleague's customer isn't a new one.
  const hasBought = world.contacts.some(
    (one) => one.wxUserId === contact.wxUserId && isBound(world, one),
  );
  return hasBought ? ["客户", tradeOf(world, contact)] : ["新客"];
}

/**
 * Gives every contact who was in touch within the last month a conversation on the day of the last
 * contact: of those that suit, the one used longest ago. Each phone's latest contacts choose first,
 * so that neighbours in a list don't say the same.
 */
export function sampleTalks(world: Records): void {
  const talks = [...ALL_TALKS];
  const said = new Set<string>();
  const inTouch = world.contacts
    .map((contact) => ({ contact, days: daysBetween(contact.lastContactAt, world.now()) }))
    .filter(({ days }) => days <= 30)
    .sort((one, other) => one.days - other.days);
  for (const { staffId } of world.devices) {
    const partners = inTouch
      .filter(({ contact }) => contact.staffId === staffId)
      .map((one) => ({ ...one, kinds: kindsOf(world, one.contact) }));
    // Of the customers in touch since yesterday, every third still waits for an answer.
    const latest = partners.filter(({ days, kinds }) => days < 2 && kinds.includes("客户"));
    for (let n = 1; n < latest.length; n += 3) pick(latest, n).kinds = ["未回复"];

    for (const { contact, kinds } of partners) {
      // Nobody says the same to two of the staff.
      const key = (one: Talk) => contact.wxUserId + one.lines[0]?.text;
      const find = (heads: string[]) =>
        take(talks, (one) => heads.includes(one.with) && !said.has(key(one)));
      const talk = find([contact.nickname]) ?? find(kinds);
      if (!talk) throw new Error(`No conversation with ${kinds}`);
      talks.push(talk);
      said.add(key(talk));
      write(world, contact, talk);
    }
  }
}

/** Today's messages are before now: in opening hours or, before these begin, after midnight. */
function write(world: Records, contact: Contact, { lines }: Talk): void {
  const now = world.now();
  const day = startOfDay(contact.lastContactAt);
  const length = lines.at(-1)?.after ?? 0;
  const first = now > day + OPENING ? day + OPENING : day;
  const open = Math.min(now, day + CLOSING) - first;
  const squeeze = Math.min(1, open / (length + 1));
  const place = (Number(contact.wxContactId.slice(-3)) % 9) / 9;
  const start = first + place * Math.max(0, open - length);
  const goods = goodsFor(world, contact);
  contact.lastContactAt = 0;
  for (const { sent, after, text, marks, topic } of lines) {
    const docId = marks && markedDocument(world, goods, marks);
    say(world, contact, {
      sent,
      at: Math.floor(start + after * squeeze),
      type: docId ? MESSAGE.picture : MESSAGE.text,
      text: docId ? "[图片]" : text.replaceAll("*", goods),
      docId,
      topic,
      product: topic === "inquiry" || topic === "offer" ? goods : undefined,
    });
  }
}
