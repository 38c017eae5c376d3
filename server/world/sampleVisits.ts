/*
 * Makes the sample visits of the first work phone: cards that plan visits, and records of visits
 * already made. Both start from visitedFriends and count their dates from the friend's last
 * purchase, which keeps them in step. The records also link to a stage of the regular's completed
 * card; sampleVisitRecords builds that card again with earlierCard to get the stage's references.
 */
import { DAY, startOfDay } from "../businessTime";
import { documentAddress } from "../samples/address";
import { bindingsOf } from "./bindings";
import { buyersOf, type Contact } from "./contacts";
import { messagesOf } from "./messages";
import { pick } from "./pick";
import { idleDays, lastOrderOf } from "./sampleFriends";
import { tradeOf } from "./sampleGoods";
import { type Picture, pictureDocument } from "./samplePictures";
import { deviceOf, PHONES } from "./sessions";
import type { NewTask } from "./tasks";
import { stagesOf, visitCard } from "./visitCards";
import type { VisitRecord } from "./visits";
import type { World } from "./world";

/**
 * Two friends on the first phone: a newcomer who has just bought, and a regular who has been
 * visited many times and may need more by now. In both chats the employee wrote last.
 */
export function visitedFriends(world: World): { newcomer: Contact; regular: Contact } {
  const buyers = buyersOf(world, deviceOf(world, PHONES.first).staffId);
  // A friend without messages drops out as well. Since unanswered-chat tasks need a last message
  // from the customer, these friends can't get one of those too.
  const friends = buyers.filter((one) => messagesOf(world, one).at(-1)?.sent);
  // Both limits are included, so whoBought(2, 5) accepts somebody who last bought 2 or 5 days ago.
  // The friend must trade in women's wear because the products on the cards are women's clothes.
  const whoBought = (from: number, to: number) => {
    const cameThen = (one: Contact) => idleDays(one, world) >= from && idleDays(one, world) <= to;
    return pick(
      friends.filter((one) => cameThen(one) && tradeOf(world, one) === "女装"),
      0,
    );
  };
  // The ranges don't overlap, so the two can't be the same friend. The regular's lower limit
  // equals the 15 days after which the restocking visit is planned, so that day has already come.
  return { newcomer: whoBought(2, 5), regular: whoBought(15, 30) };
}

/**
 * A friend without an order counts as having bought at time 0, the start of 1970.
 */
const purchaseOf = (sample: World, friend: Contact): number => lastOrderOf(friend, sample) ?? 0;

/**
 * The products show three cases: one picture, several pictures, and no material but an issue that
 * says so. The dress has to stay first, because the regular's card takes only the first product
 * and its suggested reply asks about a dress.
 */
function boughtProducts(sample: World) {
  const picture = (name: Picture) => documentAddress(pictureDocument(sample, name));
  return [
    {
      productRef: "style-2618",
      title: "2618",
      facts: ["款号：2618", "拿货 30 件：酒红 M、L 各 15 件"],
      text: "款号：2618\n法式收腰连衣裙，醋酸面料不易皱\n建议冷水手洗，挂着晾干",
      imageUrls: [picture("dress.png")],
      issues: [],
    },
    {
      productRef: "style-3307",
      title: "通勤衬衫直筒裤套装",
      facts: ["拿货 20 套：雾蓝 S 到 XL 各 5 套"],
      text: "衬衫和裤子可以拆开卖\n裤子是高腰直筒，小个子也能穿",
      imageUrls: [picture("shirt.png"), picture("trousers.png"), picture("blueTrousers.png")],
      issues: [],
    },
    {
      productRef: "style-1190",
      title: "针织打底衫",
      facts: ["拿货 10 件：米白均码"],
      text: "",
      imageUrls: [],
      issues: [{ code: "NO_MATERIAL", message: "这款还没有图片和介绍，请向客户说明" }],
    },
  ];
}

/** A card completed weeks ago, whose visit has left a problem open. */
function earlierCard(sample: World, regular: Contact) {
  // The stage and the completion both lie one day after the purchase. If the regular bought 20
  // days ago, the card was completed 19 days ago.
  const at = purchaseOf(sample, regular);
  const asks = ["确认货已收到，件数没有差异"];
  return {
    ...visitCard(regular, {
      at,
      stages: [{ title: "首次关怀", after: 1, status: "COMPLETED", asks }],
    }),
    completedAt: at + DAY,
  };
}

export function sampleVisitCards(sample: World, staffId: number): NewTask[] {
  // Both friends belong to the holder of the first phone, so other employees get no visit cards.
  if (staffId !== deviceOf(sample, PHONES.first).staffId) return [];
  const { newcomer, regular } = visitedFriends(sample);
  const materials = boughtProducts(sample);
  // The regular appears on two cards that count from the same purchase: the restocking visit and
  // the completed first one.
  return [
    visitCard(newcomer, {
      at: purchaseOf(sample, newcomer),
      materials,
      suggestedReply: "老板，前两天拿的货都收到了吧？我把图片和卖点发您，上架直接能用。",
      stages: [
        {
          title: "首次关怀",
          after: 1,
          note: "拿货 60 件，走的物流",
          asks: ["确认货已收到，件数没有差异", "发送已购商品的图片和卖点"],
        },
        { title: "上架反馈", after: 3, asks: ["问问是否已经上架", "了解哪个颜色问的人多"] },
      ],
    }),
    visitCard(regular, {
      at: purchaseOf(sample, regular),
      materials: materials.slice(0, 1),
      suggestedReply: "老板，上次的连衣裙卖得怎么样？好卖的码要不要先补一手？",
      stages: [{ title: "补货回访", after: 15, asks: ["了解各码还剩多少", "问问是否需要补货"] }],
    }),
    earlierCard(sample, regular),
  ];
}

/**
 * `as const` keeps the channels and results as literal types, which a VisitRecord needs; plain
 * strings wouldn't fit.
 */
const ROUTINE_VISITS = [
  ["PHONE", "COMMUNICATED", "电话问了上批货的销售情况，M 码走得最快。"],
  ["WECHAT", "REACHED_REPLIED", "微信发了新款图片，客户说过两天来看版。"],
  ["OFFLINE", "COMMUNICATED", "客户到档口看了新款，当面对了上个月的账。"],
  ["PHONE", "NOT_REACHED", "电话没人接，改天再打。"],
] as const;

/** More than a page. */
const ROUTINE_COUNT = 22;

export function sampleVisitRecords(sample: World): VisitRecord[] {
  const { regular } = visitedFriends(sample);
  const { staffId, wxContactId } = regular;
  const { customerId } = pick(bindingsOf(sample, regular), 0);
  const common = { staffId, wxContactId, customerId, origin: "MANUAL" as const, links: [] };
  /** 15:00 on the day after the last purchase, or `daysBefore` days earlier. */
  const afternoon = (daysBefore = 0) =>
    startOfDay(purchaseOf(sample, regular)) + (1 - daysBefore) * DAY + 15 * 3_600_000;

  // The visits lie six days apart and go back in time: the first is 5 days before the afternoon
  // after the purchase, the last 5 + 21 * 6 = 131 days before it. So all are older than the phone
  // call added below.
  const routine = Array.from({ length: ROUTINE_COUNT }, (_, n) => {
    // There are more records than texts, so this relies on pick starting again from the beginning
    // of the list.
    const [channel, result, content] = pick([...ROUTINE_VISITS], n);
    return { ...common, channel, result, content, at: afternoon(5 + n * 6) };
  });
  // The links of the phone call carry these three values, so they have to come from the same card
  // that sampleVisitCards shows.
  const { planTaskRef, expectedRevision, opportunityVersion } = pick(
    stagesOf(earlierCard(sample, regular)),
    0,
  );
  const stage = { planTaskRef, expectedRevision, opportunityVersion };
  // visitedFriends chose the regular by a last message, so there is one to quote, and the employee
  // sent it.
  const quoted = pick(messagesOf(sample, regular).slice(-1), 0);
  const records: Omit<VisitRecord, "recordRef">[] = [
    ...routine,
    {
      ...common,
      channel: "PHONE",
      result: "COMMUNICATED",
      at: afternoon(),
      content: "电话确认货已收到，客户当天就上架了。",
      customerFeedback: "版型不错，就是有两件腰带没配上",
      problem: "两条腰带要补发，等仓库核实",
      links: [
        { ...stage, linkKind: "CONTACT", coverageResult: "REACHED" },
        { ...stage, linkKind: "REQUIREMENT", coverageResult: "CONFIRMED", requirementRef: "ask-1" },
      ],
    },
    {
      ...common,
      origin: "WECHAT_AUTO",
      channel: "WECHAT",
      result: "REACHED_REPLIED",
      at: quoted.at,
      content: quoted.text,
      anchorMessageId: quoted.msgId,
    },
  ];
  // Numbered by place: the routine visits are visit-1 to visit-22, the phone call visit-23 and the
  // WeChat record visit-24. A record inserted earlier shifts the later numbers.
  return records.map((record, n) => ({ ...record, recordRef: `visit-${n + 1}` }));
}
