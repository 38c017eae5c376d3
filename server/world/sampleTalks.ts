import { CLOSING, DAY, OPENING, startOfDay } from "../businessTime";
import { isBound } from "./bindings";
import { CONTACT, type Contact } from "./contacts";
import { say, type Topic } from "./messages";
import { pick } from "./pick";
import type { Records } from "./records";
import { withGoods } from "./sampleGoods";

/**
 * Lines of the friend begin with "<", those of the employee with ">"; then the seconds waited. The
 * topic and its product follow the words, each after " #"; "*" is what the friend's shop asks for.
 */
const CUSTOMERS = [
  `< 0 上次那款*还有现货吗 #inquiry #*
> 45 有的，大码和中码各还有 40 件，小码明天到
< 30 那大码中码各拿 15 件，今天能发吗 #order
< 10 店里快断货了
> 70 付了款今天就发
< 120 好，我这就转
> 40 收到，单号晚点发您`,
  `< 0 老板，新款图发我看看 #inquiry #*
> 95 好的，这批是*，6 个色 #offer #*
> 15 价格标在图上了，一手 5 件起
< 200 质量怎么样，会不会掉色
> 60 不掉色，可以先拿一手试卖
< 80 行，先来两手 #order`,
  `> 0 老板，您上次订的*到仓了，今天给您发？
< 300 发吧，走上次那家物流 #delivery
> 50 好的，一共 60 件，尺码单发您核对 #delivery`,
  `< 0 *能不能再便宜点 #inquiry #*
> 130 量上 50 件，每件少 4 块
< 90 那我凑 50 件，混色可以吧 #order
> 35 可以混色，不混款`,
  `< 0 上次那批货有两件拉链是坏的 #complaint
> 180 不好意思，您拍个照片给我，下次发货给您补上
< 60 照片发你了
> 45 看到了，补两件，不用退回来。其他的好卖吗？
< 90 大码卖得快，小码还压着 8 件`,
  `> 0 新到的*给您留了三个色 #offer #*
< 700 这两天我去市场，到档口看
> 40 好，到了给我打电话`,
  `< 0 *的大码还有吗 #inquiry #*
> 80 刚断码，补的货在路上，到了告诉您
< 60 行，到了给我留 20 件 #order`,
  `< 0 要换大码的那六件昨天寄出了 #delivery
> 70 好的，收到就给您发新的`,
];

const NEWCOMERS = [
  `< 0 你好，*现在怎么批 #inquiry #*
> 90 您好，一手 5 件起，价格都标在图上 #offer #*
< 300 好，我先看看`,
  `> 0 您好，云禾服饰，专做批发，有需要随时找我
< 900 过几天我去市场，顺便看看你们的版
> 60 欢迎，来之前说一声，我给您挂好`,
  `< 0 有没有*，发图看看 #inquiry #*
> 120 有，这是本周上的，6 个色 #offer #*
< 60 我和合伙人商量一下
> 30 好的，不急`,
];

const GROUP_TALK = `> 0 各位老板，今天到了一批新款，图片稍后发群里
< 240 有没有大码的
> 50 有，尺码是齐的，要的私信我留货`;

const IDENTITY_TALKS = {
  COLLEAGUE: `< 0 仓库说那批卫衣下午到，你那边要留多少
> 80 先给我留 200 件，谢谢`,
  SUPPLIER: `> 0 上次订的那批货什么时候能到
< 400 后天发出，单子一会儿发你`,
  PEER: `< 0 你们那边这周人多吗
> 500 还行，周末会多一些`,
};

function talkOf(world: Records, contact: Contact, index: number): string {
  const { contactType, identityKind } = contact;
  if (contactType === CONTACT.group) return GROUP_TALK;
  if (identityKind) return IDENTITY_TALKS[identityKind];
  const talks = isBound(world, contact) ? CUSTOMERS : NEWCOMERS;
  return withGoods(pick(talks, index), world, contact);
}

interface Line {
  sent: boolean;
  after: number;
  text: string;
  topic?: Topic;
  product?: string;
}

function linesOf(talk: string): Line[] {
  let after = 0;
  return talk.split("\n").map((line) => {
    const [said = "", topic, product] = line.split(" #");
    const [side, wait, ...words] = said.split(" ");
    after += Number(wait) * 1000;
    return { sent: side === ">", after, text: words.join(" "), topic: topic as Topic, product };
  });
}

/**
 * Gives every contact who was in touch within the last month a conversation on that day. Today's
 * lie before now: in the opening hours or, while there were none yet, after midnight.
 */
export function sampleTalks(world: Records): void {
  const now = world.now();
  for (const [index, contact] of world.contacts.entries()) {
    const day = startOfDay(contact.lastContactAt);
    if (now - day > 30 * DAY) continue;
    const lines = linesOf(talkOf(world, contact, index));
    const length = lines.at(-1)?.after ?? 0;
    const first = now > day + OPENING ? day + OPENING : day;
    const open = Math.min(now, day + CLOSING) - first;
    const squeeze = Math.min(1, open / (length + 1));
    const start = first + ((index % 9) / 9) * Math.max(0, open - length);
    contact.lastContactAt = 0;
    for (const { after, ...line } of lines) {
      say(world, contact, { ...line, at: Math.floor(start + after * squeeze) });
    }
  }
}
