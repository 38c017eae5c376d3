import { DAY, startOfDay } from "../businessTime";
import { CONTACT, type Contact } from "./contacts";
import { say, type Topic } from "./messages";
import { pick } from "./pick";
import type { Records } from "./records";

/**
 * Lines of the friend begin with "<", those of the employee with ">"; then the seconds waited. The
 * topic and its product follow the words, each after " #".
 */
const TALKS = [
  `< 0 姐，上次那款碎花连衣裙还有现货吗 #inquiry #碎花连衣裙
> 45 有的，M 和 L 各还有 40 件，S 码明天到
< 30 那 M、L 各拿 15 件，今天能发吗 #order
< 10 急着周末上架
> 70 下午四点前付款今天就发
< 120 好，我这就转
> 40 收到，单号晚点发您`,
  `< 0 老板，童装新款图发我看看 #inquiry #秋款卫衣
> 95 好的，这批是秋款卫衣，6 个色 #offer #秋款卫衣
> 15 拿货价 39，一手 5 件起
< 200 质量怎么样，会不会起球 #inquiry #秋款卫衣
> 60 纯棉加密的，可以先拿一手试卖
< 80 行，先来两手 #order`,
  `> 0 彭老板，您上周订的牛仔裤到仓了，今天给您发？
< 300 发吧，走上次那家物流 #delivery
> 50 好的，一共 60 条，尺码单发您核对 #delivery`,
  `< 0 这件针织衫能不能再便宜点 #inquiry #针织衫
> 130 量上 50 件可以给 52 一件
< 90 那我凑 50 件，混色可以吧 #order
> 35 可以混色，不混款`,
  `< 0 收到货了，有两件拉链是坏的 #complaint
> 180 不好意思，您拍个照片给我，下次发货给您补上
< 60 好的，照片发你了
> 45 看到了，补两件，不用退回来`,
  `> 0 姐，秋款外套上新了，给您留了三个色 #offer #秋款外套
< 700 明天我去市场，到档口看
> 40 好，我在东门二楼，到了给我打电话`,
];

const GROUP_TALK = `> 0 各位老板，今天到了一批新款，图片稍后发群里
< 240 有没有大码的
> 50 有，做到 3XL，要的私信我留货`;

const IDENTITY_TALKS = {
  COLLEAGUE: `< 0 仓库说那批卫衣下午到，你那边要留多少
> 80 先给我留 200 件，谢谢`,
  SUPPLIER: `> 0 上次订的那批货什么时候能到
< 400 后天发出，单子一会儿发你`,
  PEER: `< 0 你们那边这周人多吗
> 500 还行，周末会多一些`,
};

function talkOf({ contactType, identityKind }: Contact, index: number): string {
  if (contactType === CONTACT.group) return GROUP_TALK;
  return identityKind ? IDENTITY_TALKS[identityKind] : pick(TALKS, index);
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
 * lie between midnight and now, so that there are some at any hour.
 */
export function sampleTalks(world: Records): void {
  const now = world.now();
  for (const [index, contact] of world.contacts.entries()) {
    const day = startOfDay(contact.lastContactAt);
    if (now - day > 30 * DAY) continue;
    const lines = linesOf(talkOf(contact, index));
    const length = lines.at(-1)?.after ?? 0;
    const open = Math.min(now - day, 19 * 3_600_000);
    const squeeze = Math.min(1, open / (length + 1));
    const start = day + ((index % 9) / 9) * Math.max(0, open - length);
    contact.lastContactAt = 0;
    for (const { after, ...line } of lines) {
      say(world, contact, { ...line, at: Math.floor(start + after * squeeze) });
    }
  }
}
