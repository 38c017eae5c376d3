/*
 * Fills the first contact's chat with sample messages, and builds long chats of a chosen length.
 * The history consists of weekly order talks, oldest first, followed by one batch that mixes
 * message types and cards. The contacts must exist before `sampleChat` runs, and documents are
 * stored before the messages that refer to them by id. Texts and quantities are derived from the
 * week or the message number, without chance, so they come out the same on each run.
 */
import { DAY, startOfDay } from "../businessTime";
import { textPdf } from "../samples/pdf";
import { garmentPng } from "../samples/png";
import { toneWav } from "../samples/wav";
import { tableXlsx, XLSX_TYPE } from "../samples/xlsx";
import { addContact, type Contact } from "./contacts";
import { storeDocument } from "./documents";
import { cardPayload, MESSAGE, type Message, type NewMessage, quote, say } from "./messages";
import { pick } from "./pick";
import type { Records } from "./records";
import { pictureDocument } from "./samplePictures";

const MINUTE = 60_000;
const OPENING_HOUR = 9 * 60 * MINUTE;

/** The new goods of each week, the latest first, with the colour that the friend ordered. */
const NEW_GOODS: [goods: string, colour: string, price: number][] = [
  ["针织开衫", "燕麦色", 58],
  ["阔腿裤", "黑色", 55],
  ["碎花连衣裙", "杏色", 68],
  ["通勤衬衫", "浅蓝色", 52],
  ["半身裙", "卡其色", 49],
];

/** The chat of `weeks` weeks ago. The friend begins, then the two take turns. */
function orderOf(weeks: number): string[] {
  // The weeks run up to 9 while the list has five entries, so this relies on `pick` accepting an
  // index beyond the end.
  const [goods, colour, price] = pick(NEW_GOODS, weeks - 1);
  // The entry after this week's is what was new a week earlier, so the friend reorders goods from
  // the previous talk.
  const [before] = pick(NEW_GOODS, weeks);
  // From 5 to 20 in steps of five. The restock is three times this, split two to one between M and
  // L: week 1 gives 20, so 60 pieces are 40 M and 20 L.
  const large = 5 + ((weeks * 7) % 4) * 5;
  // Speakers are assigned by position, the friend at even indexes, so adding or removing a single
  // line would swap the sides of those after it.
  return [
    "这两天有什么新款",
    `${goods}刚到，一共三个色，${colour}走得最快`,
    `${colour}拿 ${15 + ((weeks * 3) % 5) * 5} 件`,
    `好的。拿货价 ${price}，满 50 件按 ${price - 3} 算`,
    `上次那批${before}卖得不错，再补 ${3 * large} 件，M 码多配一点，L 码少一点，S 码这次先不要了`,
    `好的，M 码 ${2 * large} 件、L 码 ${large} 件，和${goods}一起打包`,
    "今天能发吗",
    "能，下午五点前交给物流，明天中午到",
    "款转过去了",
    "收到，谢谢",
  ];
}

/** A document of the older store, whose ids are short. */
const OLD_PICTURE = "52001";

function documents(world: Records) {
  const store = (name: string, type: string, data: Buffer) =>
    storeDocument(world, { name, type, data });
  const picture = garmentPng({ width: 360, height: 480, colour: "#4F8F7B" });
  const name = `${OLD_PICTURE}.png`;
  // Set in the map directly, because the id has to be `OLD_PICTURE`; `store` takes no id.
  world.documents.set(OLD_PICTURE, { name, type: "image/png", data: picture });
  const prices = ["新款报价单", "碎花连衣裙 68 元", "针织开衫 58 元"];
  const sizes = [
    ["款式", "M", "L"],
    ["碎花连衣裙", 15, 15],
  ];
  // The values are document ids, which the messages carry as `docId`.
  return {
    dress: pictureDocument(world, "dress.png"),
    question: store("question.wav", "audio/wav", toneWav(4)),
    answer: store("answer.wav", "audio/wav", toneWav(2, 520)),
    prices: store("新款报价单.pdf", "application/pdf", textPdf(prices)),
    sizes: store("尺码明细.xlsx", XLSX_TYPE, tableXlsx(sizes)),
  };
}

/**
 * The content travels as JSON in `extProps`; `text` holds just an empty shell.
 */
const card = (sent: boolean, kind: string, fields: object): NewMessage => ({
  sent,
  type: MESSAGE.card,
  text: "<msg><appmsg /></msg>",
  extProps: JSON.stringify(cardPayload(kind, fields)),
});

/** A message of every type, and a card of every kind. */
function everyKind(world: Records, { nickname }: Contact): NewMessage[] {
  const { dress, question, answer, prices, sizes } = documents(world);
  // `more` is spread last, so it can replace the empty text, as the file messages do with their
  // names.
  const media = (sent: boolean, type: number, more?: Partial<Message>) => ({
    sent,
    type,
    text: "",
    ...more,
  });
  // The order reads as a conversation: the picture of the dress comes before the quote that refers
  // to it. Some entries, such as the video and the .docx file, have no `docId`.
  return [
    media(false, MESSAGE.system),
    media(false, MESSAGE.picture, { docId: dress }),
    media(false, MESSAGE.voice, { docId: question, spoken: "这条裙子还有没有货，我想拿三十件" }),
    quote(true, "这款有现货", { quoted_type: 3, quoted_doc_id: dress, quoted_sender: nickname }),
    media(true, MESSAGE.voice, { docId: answer, transcript: "有的，我把报价单发给你" }),
    media(true, MESSAGE.file, { text: "新款报价单.pdf", docId: prices }),
    media(true, MESSAGE.picture, { docId: OLD_PICTURE }),
    quote(false, "就按这个价", { quoted_type: 1, quoted_summary: "满 50 件按 55 算" }),
    {
      ...card(false, "file", { file: { name: "尺码明细.xlsx", extension: "xlsx", size: 2350 } }),
      docId: sizes,
    },
    media(false, MESSAGE.file, { text: "去年的对账单.docx" }),
    card(true, "note", {
      title: "新款拿货须知",
      items: ["一手 5 件起，可混色", "下午四点前付款当天发货", "质量问题七天内包换"],
      assets: [{ name: "洗护说明", extension: "pdf", size: 182_000 }],
    }),
    card(false, "merged_forward", {
      title: "和店员的聊天记录",
      items: [
        { title: "小周", content: "连衣裙 M 码卖完了" },
        { title: nickname, content: "L 码还剩几件" },
        { title: "小周", content: "两件" },
      ],
      remaining_count: 4,
    }),
    card(true, "link", {
      title: "云禾新款上新图册",
      description: "连衣裙、针织、外套共 46 款",
      action_url: "https://example.com/new",
    }),
    card(true, "mini_program", { title: "在线下单，当天发货", source: "云禾订货" }),
    card(false, "red_packet", {}),
    media(true, MESSAGE.video),
    media(false, MESSAGE.shortVideo),
    media(true, MESSAGE.location),
    media(false, MESSAGE.contactCard),
    media(false, MESSAGE.sticker),
    {
      sent: true,
      text: '下单请点<_wc_custom_link_ href="weixin://order">订货单</_wc_custom_link_>',
    },
  ];
}

/** The first friend's chat goes back some weeks, and holds all that a chat can hold. */
export function sampleChat(world: Records): void {
  const friend = pick(world.contacts, 0);
  // Days are counted back from the friend's last contact, not from now. Messages start at nine and
  // follow two minutes apart, so the ten of an order talk end at 9:18. `at` comes after the spread
  // and replaces a time that the message brings along.
  const write = (daysAgo: number, messages: NewMessage[]) => {
    const start = startOfDay(friend.lastContactAt) - daysAgo * DAY + OPENING_HOUR;
    for (const [n, message] of messages.entries()) {
      say(world, friend, { ...message, at: start + n * 2 * MINUTE });
    }
  };
  // Counts down so that messages are said in order of time: 63 days back first, 7 days back last,
  // then the mixed batch at 3 days.
  for (let weeks = 9; weeks > 0; weeks -= 1) {
    const order = orderOf(weeks).map((text, n) => ({ sent: n % 2 === 1, text }));
    write(weeks * 7, order);
  }
  write(3, everyKind(world, friend));
}

/** Adds a friend with `length` messages of mixed size, the oldest "第1条": for long chats. */
export function addLongChat(world: Records, staffId: number, length: number) {
  const contact = addContact(world, { staffId, nickname: `聊了${length}条的好友` });
  // One minute apart, with the last a minute before now. The phrase is repeated 0 to 9 times, in a
  // pattern that recurs every eleven messages: 0, 1, 4, 9, 5, 3, 3, 5, 9, 4, 1.
  const messages = Array.from({ length }, (_, n) =>
    say(world, contact, {
      sent: n % 3 === 0,
      text: `第${n + 1}条 ${"这款还有货吗，".repeat((n * n) % 11)}`,
      at: world.now() - (length - n) * MINUTE,
    }),
  );
  return { contact, messages };
}
