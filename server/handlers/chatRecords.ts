/*
 * Pages through the messages of one chat, turns voice messages into text and finds a person's
 * entries across employees. Paging treats a chat as an array from oldest to newest: a message id
 * becomes an index, STARTS turns that into a start, and stretch cuts the page and names the
 * cursors. The page is reversed on output, so clients get the newest message first.
 */
import { dateTimeOf } from "../businessTime";
import { type Call, count, type Handlers, Malformed, Refusal, text } from "../call";
import { accountName, findContact, wireId } from "../world/contacts";
import { MESSAGE, type Message, messagesOf } from "../world/messages";
import { staffOf } from "../world/people";
import { idText } from "./contactFields";

/** The chat can be on any employee's phone: the company's pages show them all. */
function talkOf({ world, body }: Call): Message[] {
  const contact = findContact(world, idText(body.wxContactId));
  if (!contact) throw new Refusal("联系人不存在");
  return messagesOf(world, contact);
}

const onTheWire = (message: Message) => ({
  msgId: message.msgId,
  isSend: Number(message.sent),
  msgDate: dateTimeOf(message.at),
  type: message.type,
  content: message.text,
  docId: message.docId ?? "",
  extProps: message.extProps,
  voiceTranscript: message.type === MESSAGE.voice ? (message.transcript ?? "") : undefined,
});

/** For each field that can name a message: where the page starts, given that message's index. */
const STARTS = {
  // Puts the named message in the middle: index 50 with size 30 starts at 35 and ends before 65.
  anchorMsgId: (index: number, size: number) => index - Math.floor(size / 2),
  // May go below zero. Index 10 with size 30 gives -20, and as stretch ends at start + size, the
  // page is messages 0 to 9.
  beforeMsgId: (index: number, size: number) => index - size,
  afterMsgId: (index: number) => index + 1,
};

/**
 * Only the lower bound is clamped; the end is reckoned from the raw start, or a page before index
 * 10 would repeat later messages. A cursor is left undefined when nothing lies beyond that side.
 */
function stretch(talk: Message[], start: number, size: number) {
  const page = talk.slice(Math.max(0, start), start + size);
  const olderCursor = start > 0 ? page[0]?.msgId : undefined;
  return {
    list: page.map(onTheWire).reverse(),
    olderCursor,
    nextCursor: olderCursor,
    newerCursor: start + size < talk.length ? page.at(-1)?.msgId : undefined,
  };
}

function list(call: Call) {
  const talk = talkOf(call);
  const size = count(call.body, "pageSize", 30);
  // The presence of a key counts, not its value. Without any, the page is the end of the chat.
  const [place, ...others] = Object.entries(STARTS).filter(([name]) => name in call.body);
  if (others.length > 0) throw new Malformed("at most one message id expected");
  if (!place) return stretch(talk, talk.length - size, size);

  const [name, startOf] = place;
  const id = text(call.body, name);
  const index = talk.findIndex(({ msgId }) => msgId === id);
  // An unknown anchor is an ordinary answer with a flag, whereas an unknown id in the other two
  // fields is a malformed request.
  if (name === "anchorMsgId") {
    if (index < 0) return { list: [], anchorFound: false };
    return { ...stretch(talk, startOf(index, size), size), anchorFound: true };
  }
  if (index < 0) throw new Malformed(`${name}: no message of this chat`);
  return stretch(talk, startOf(index, size), size);
}

function transcribe(call: Call) {
  const id = text(call.body, "msgId");
  const message = talkOf(call).find(({ msgId }) => msgId === id);
  if (message?.type !== MESSAGE.voice || !message.docId) throw new Refusal("语音不存在");
  // Kept on the message, so a later list shows it as voiceTranscript and a second request returns
  // the same text.
  message.transcript ??= message.spoken ?? "";
  return { text: message.transcript };
}

/** One person's contact entries on all employees' phones. */
function accountsWithContact({ world, body }: Call) {
  const wxUserId = idText(body.contactWxUserId);
  const rows = world.contacts
    .filter((contact) => contact.wxUserId === wxUserId)
    .map((contact) => ({
      wxContactId: wireId(contact.wxContactId),
      staffId: contact.staffId,
      staffName: staffOf(world, contact.staffId).name,
      wxUserName: accountName(world, contact),
    }));
  return { rows, total: rows.length };
}

export const chatRecords: Handlers = {
  "/api/workphone/chat-record/list": list,
  "/api/workphone/chat-record/voice/transcribe": transcribe,
  "/api/workphone/wxContact/list": accountsWithContact,
};
