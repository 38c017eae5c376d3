import { DAY, dateTimeOf } from "../businessTime";
import { isBound } from "./bindings";
import { CONTACT, type Contact } from "./contacts";
import { messagesOf } from "./messages";
import { worldPart } from "./part";
import { pick } from "./pick";
import { goodsFor, tradeOf } from "./sampleGoods";
import type { World } from "./world";

/** Milliseconds from the request for a portrait until its generation begins and ends. */
export const GENERATION = { begins: 8_000, ends: 18_000 };

/** How a friend buys: the source of the portrait and of every tag on the friend's page. */
interface Character {
  portrait: string;
  tags: string[];
  /** As the orders show it. */
  habit: string;
  /** What the staff have tagged. */
  staffTags: string[];
}

const CHARACTERS: Character[] = [
  {
    portrait:
      "每周固定看新款，先拿一两手试卖，走得好会很快补单。看重面料和上身效果。建议上新当天先发实拍图，并留出补单的货。",
    tags: ["爱拿新款", "补单快", "看重面料"],
    habit: "少量多次",
    staffTags: ["爱拿新款", "喜欢先看样衣再下大单", "常补单"],
  },
  {
    portrait:
      "习惯多家比价后再下单，偏爱走量的基本款，常问有没有整手优惠。清仓和特价活动的回应最积极，建议活动前一天单独通知。",
    tags: ["价格敏感", "走量为主"],
    habit: "整手拿货",
    staffTags: ["价格敏感", "实体店", "需要重点跟进"],
  },
  {
    portrait:
      "边开店边直播，要货急、退换也多。最关心现货数量和发货时间，建议推荐库存充足的款，并说清发货时效。",
    tags: ["直播卖货", "要求现货", "要货急"],
    habit: "卖多少补多少",
    staffTags: ["直播带货", "要求发顺丰", "VIP客户"],
  },
];

export const characterOf = ({ wxContactId }: Contact): Character =>
  pick(CHARACTERS, Number(wxContactId.slice(-3)));

export const isBuyer = ({ contactType, identityKind }: Contact): boolean =>
  contactType === CONTACT.person && !identityKind;

/**
 * When each contact's portrait was requested. Newly bound friends, and the third bound friend of
 * the samples, have no entry until somebody first opens their page.
 */
const portraitRequestsOf = worldPart((sample) => {
  const buyers = sample.contacts.filter((one) => isBuyer(one) && isBound(sample, one));
  const portrayed = buyers.filter((_, n) => n !== 2);
  return new Map(portrayed.map((one) => [one.wxContactId, one.lastContactAt - DAY]));
});

const NO_PORTRAIT = {
  status: 0,
  portraitText: "",
  tags: [] as string[],
  generatedAt: null,
  lastSuccessAt: null,
  nextRetryAt: null,
  resultVersion: null,
  appliedKnowledgeRevision: null,
};

export function portraitOf(world: World, contact: Contact) {
  const requests = portraitRequestsOf(world);
  const askedAt = requests.get(contact.wxContactId) ?? world.now();
  requests.set(contact.wxContactId, askedAt);
  const age = world.now() - askedAt;
  if (age < GENERATION.ends) {
    return { ...NO_PORTRAIT, generationState: age < GENERATION.begins ? "QUEUED" : "RUNNING" };
  }
  if (messagesOf(world, contact).length === 0) {
    return { ...NO_PORTRAIT, status: 4, generationState: "INSUFFICIENT_DATA" };
  }
  const { portrait: portraitText, tags } = characterOf(contact);
  const doneAt = dateTimeOf(askedAt + GENERATION.ends);
  return {
    ...NO_PORTRAIT,
    status: 1,
    portraitText,
    tags,
    generationState: "SUCCEEDED",
    generatedAt: doneAt,
    lastSuccessAt: doneAt,
    resultVersion: "1",
    resultOrigin: "verified",
  };
}

const STYLES = ["通勤简约", "法式复古", "休闲宽松", "甜美"];

/** Preferences from the orders of the contact's customers, and from the chat. */
export function preferencesOf(world: World, contact: Contact) {
  const ordered = isBound(world, contact)
    ? [
        { dim: "category", tag: goodsFor(world, contact), source: "order" },
        { dim: "concentration", tag: characterOf(contact).habit, source: "order" },
      ]
    : [];
  if (messagesOf(world, contact).length === 0) return ordered;
  const isWomens = tradeOf(world, contact) === "女装";
  const style = isWomens ? pick(STYLES, Number(contact.wxContactId.slice(-3))) : "休闲宽松";
  return [{ dim: "style", tag: style, source: "chat" }, ...ordered];
}
