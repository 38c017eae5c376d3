import { CLOSING, daysBetween, OPENING, startOfDay } from "../businessTime";
import { isBound } from "./bindings";
import { CONTACT, type Contact } from "./contacts";
import { pictureMessage, say, type Topic } from "./messages";
import { take } from "./pick";
import type { Records } from "./records";
import { goodsFor, tradeOf } from "./sampleGoods";
import { markedDocument } from "./samplePictures";
import { TALKS } from "./talks";

interface Line {
  sent: boolean;
  /** Milliseconds after the conversation began. */
  after: number;
  text: string;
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
    return { sent: row.startsWith(">"), after, text, topic: topic as Topic | undefined };
  });
  return { with: kind, lines };
}

const ALL_TALKS = TALKS.split("\n\n").map(talkFrom);

/** What a contact is to the employee, in the words that stand above the conversations. */
function kindsOf(world: Records, contact: Contact): string[] {
  const { contactType, identityKind, identityLabels } = contact;
  if (contactType === CONTACT.group) return ["群"];
  if (identityKind === "SUPPLIER") return identityLabels;
  if (identityKind) return [identityKind === "PEER" ? "同行" : "同事"];
  return isBound(world, contact) ? ["客户", tradeOf(world, contact)] : ["新客"];
}

/**
 * Gives every contact who was in touch within the last month a conversation on that day: the one
 * that suits and was longest not heard, the latest contacts of a phone first. So those who stand
 * together in a list don't say the same. Every third customer since yesterday waits for an answer.
 */
export function sampleTalks(world: Records): void {
  const talks = [...ALL_TALKS];
  const daysSince = ({ lastContactAt }: Contact) => daysBetween(lastContactAt, world.now());
  for (const { staffId } of world.devices) {
    const contacts = world.contacts.filter(
      (one) => one.staffId === staffId && daysSince(one) <= 30,
    );
    let latest = 0;
    for (const contact of contacts.sort((one, other) => daysSince(one) - daysSince(other))) {
      let kinds = kindsOf(world, contact);
      if (kinds.includes("客户") && daysSince(contact) < 2 && latest++ % 3 === 1)
        kinds = ["未回复"];
      const talk = take(talks, (one) => kinds.includes(one.with));
      if (!talk) throw new Error(`No conversation with ${kinds}`);
      talks.push(talk);
      hold(world, contact, talk);
    }
  }
}

/** Today's lie before now: in the opening hours or, while there were none yet, after midnight. */
function hold(world: Records, contact: Contact, { lines }: Talk): void {
  const now = world.now();
  const day = startOfDay(contact.lastContactAt);
  const length = lines.at(-1)?.after ?? 0;
  const first = now > day + OPENING ? day + OPENING : day;
  const open = Math.min(now, day + CLOSING) - first;
  const squeeze = Math.min(1, open / (length + 1));
  const start =
    first + ((Number(contact.wxContactId.slice(-3)) % 9) / 9) * Math.max(0, open - length);
  const goods = goodsFor(world, contact);
  contact.lastContactAt = 0;
  for (const { sent, after, text, topic } of lines) {
    const marks = text.match(/^\[图 (.+)\]$/)?.[1];
    say(world, contact, {
      ...(marks
        ? pictureMessage(sent, markedDocument(world, goods, marks))
        : { sent, text: text.replaceAll("*", goods) }),
      at: Math.floor(start + after * squeeze),
      topic,
      product: topic === "inquiry" || topic === "offer" ? goods : undefined,
    });
  }
}
