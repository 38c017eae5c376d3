import { DAY, dayOf } from "../businessTime";
import type { Fields } from "../call";
import { isBound, isTaken } from "./bindings";
import { completionVersionAfter } from "./completionVersion";
import { buyersOf, type Contact } from "./contacts";
import { customersOf } from "./customers";
import { messagesOf } from "./messages";
import { pick } from "./pick";
import { garmentDocument, ordersOf, talkingBuyers } from "./sampleOrders";
import { renkaTasks } from "./sampleRenkaTasks";
import { sampleVisitCards } from "./sampleVisits";
import type { NewTask, TaskType } from "./tasks";
import type { World } from "./world";

type SampleTask = Omit<NewTask, "staffId">;

/** More than two pages. */
const ROUTINE_TASKS = 36;

const PREFERENCES = [
  { tag: "连衣裙", dim: "category", source: "order" },
  { tag: "通勤风", dim: "style", source: "chat" },
  { tag: "少量多次", dim: "concentration", source: "order" },
  { tag: "针织衫", dim: "category", source: "order" },
];

type Routine = [taskType: TaskType, subType: string, tag: string, reason: string, reply: string];

const ROUTINES: Routine[] = [
  [
    "promise_followup",
    "到货通知",
    "今天到期",
    "答应客户到货后通知，货今天上午已到仓。",
    "姐，您等的那批货到了，今天给您发吗？",
  ],
  [
    "activation",
    "新客首单",
    "还没拿过货",
    "加好友后还没有拿过货，发几款新款试试。",
    "老板，这周上了几个走量的新款，发图给您看看？",
  ],
  [
    "repurchase",
    "到期补货",
    "该补货了",
    "上次拿的货该卖得差不多了，问问要不要补。",
    "姐，上次那几款卖得怎么样？好卖的码我先给您留着。",
  ],
  [
    "promise_followup",
    "邀约到店",
    "本周来市场",
    "客户说这周来市场，约个时间到档口看版。",
    "您哪天过来？我在东门二楼，提前把新版给您挂好。",
  ],
];

function task(
  friend: Contact,
  [taskType, subType, tagText, taskReason, reply]: Routine,
  more = {},
) {
  const { bizData, ...card }: { bizData?: Fields } = more;
  const preferenceTags = PREFERENCES.slice(Number(friend.wxContactId.slice(-1)) % 4);
  return {
    taskType,
    subType,
    wxContactId: friend.wxContactId,
    card: {
      tagText,
      taskReason,
      preferenceTags,
      ...card,
      bizData: { suggestedReply: reply, ...bizData },
    },
  };
}

/** The second has the newer contact actions. */
const orderTasks = (sample: World, staffId: number): SampleTask[] =>
  ordersOf(sample, staffId).map(({ friend, evidence }, n) =>
    task(friend, ["customer_purchase_order", "拿货开单", "", "", "单子开好了，发您核对一下。"], {
      bizData: { purchaseOrderEvidence: evidence, employeeContactActionsVersion: n % 2 },
    }),
  );

/** For friends who had the last word. The second has the newer contact actions. */
function unrepliedTasks(sample: World, buyers: Contact[]): SampleTask[] {
  const waiting = buyers.flatMap((friend) => {
    const last = messagesOf(sample, friend).at(-1);
    return last && !last.sent ? [{ friend, last }] : [];
  });
  return waiting.slice(0, 3).map(({ friend, last }, n) => {
    const reason = `客户说“${last.text}”，还没有回复。`;
    return task(
      friend,
      ["unreplied_reminder", "未回复", "等你回话", reason, "好的，马上给您安排。"],
      {
        bizData: n === 1 && { employeeContactActionsVersion: 1, originalMessageId: last.msgId },
      },
    );
  });
}

const arrangement =
  (name: string, reason: string, arrangementScript: string) => (friend: Contact) =>
    task(friend, ["boss_assigned_followup", name, "今天完成", reason, arrangementScript], {
      taskTitle: `${name}：逐个联系老客户`,
      bizData: { arrangementId: `arrangement-${name}`, arrangementScript },
    });

const fair = arrangement(
  "订货会邀约",
  "老板点名的重点客户，确认能不能到场。",
  "姐，下周三我们开春款订货会，当天下单每件少 3 元，给您留个位置？",
);
const clearance = arrangement(
  "清库存",
  "这位客户拿过同类款，适合推尾货。",
  "老板，针织衫还剩 200 件，整批走 35 一件，您先挑。",
);

/** Each shows a part of the card that the routine tasks don't have. */
const SPECIALS: ((friend: Contact, sample: World) => SampleTask)[] = [
  fair,
  (friend, sample) =>
    task(
      friend,
      [
        "promise_followup",
        "售后跟进",
        "2 项待确认",
        "客户收货后提了问题，逐项办完。",
        "我马上处理。",
      ],
      { bizData: progressOf(sample, friend) },
    ),
  (friend) =>
    task(
      friend,
      [
        "repurchase",
        "送券促单",
        "有优惠券",
        "最近拿得少了，送张券请客户再来。",
        "给您申请了一张券。",
      ],
      {
        bizData: {
          couponTemplate: {
            couponName: "老客回馈券",
            amount: 50,
            scope: "满 1000 元",
            validDays: 7,
          },
        },
      },
    ),
  (friend, sample) =>
    task(friend, pick(ROUTINES, 2), {
      bizData: {
        goodsSnapshot: {
          goodsName: "2618 法式收腰连衣裙（红、杏两色）",
          goodsImage: `${sample.origin}/doc/stream/${garmentDocument(sample, "dress.png")}`,
          onSaleDate: dayOf(sample.now() - 2 * DAY),
        },
      },
    }),
  (friend) =>
    task(
      friend,
      ["repurchase", "大客复购", "大客户", "往常三周拿一次货，这次已经超了。", "给您留了新款。"],
      { taskTitle: "大客户该回头了", bizData: { elapsedDays: 26 } },
    ),
  (friend) =>
    task(
      friend,
      [
        "boss_assigned_followup",
        "",
        "老板关注",
        "上个月拿货少了一半，问问原因。",
        "最近生意怎么样？",
      ],
      { taskTitle: "了解拿货下降的原因" },
    ),
  clearance,
  fair,
];

function progressOf(sample: World, friend: Contact): Fields {
  const [first, second] = messagesOf(sample, friend).filter(({ sent }) => !sent);
  return {
    completionVersion: completionVersionAfter(friend.wxContactId),
    completionItems: [
      { itemRef: "arrival", label: "确认到货", status: "done", value: "已收到，件数没有差异" },
      {
        itemRef: "sales",
        label: "了解销售情况",
        value: "M 码卖得快，XL 还压着 8 件",
        nextAction: "和客户确认怎么处理",
        actions: ["transfer", "reorder", "both"],
        evidenceMessageId: first?.msgId,
      },
      {
        itemRef: "defects",
        label: "处理次品",
        detail: "客户已发来照片",
        businessItems: [
          { itemRef: "defects-noted", label: "登记次品", done: true },
          { itemRef: "defects-sent", label: "补发两件", done: false },
        ],
        evidenceMessageId: first?.msgId,
        feedbackMessageId: second?.msgId,
      },
    ],
  };
}

/** The boss can also name a customer who isn't the employee's friend in WeChat yet. */
function strangerTasks(sample: World, staffId: number): SampleTask[] {
  const customer = customersOf(sample, staffId).find((one) => one.mobile && !isTaken(sample, one));
  if (!customer) return [];
  const card = {
    nickname: `${customer.name} ${customer.ownerName}`,
    mobile: customer.mobile,
    customerId: customer.customerId,
    taskReason: "还没有加微信，先打电话邀请。",
    bizData: { arrangementId: "arrangement-订货会邀约" },
  };
  return [{ taskType: "boss_assigned_followup", subType: "订货会邀约", card }];
}

function dayOfTasks(sample: World, staffId: number): SampleTask[] {
  const talking = talkingBuyers(sample, staffId);
  const buyers = buyersOf(sample, staffId);
  const [firstOrder, ...orders] = orderTasks(sample, staffId);
  const [firstUnreplied, ...unreplied] = unrepliedTasks(sample, talking.slice(1));
  const newcomers = buyers.filter((one) => !isBound(sample, one));
  const routines = Array.from({ length: ROUTINE_TASKS }, (_, n) => {
    const routine = pick(ROUTINES, n);
    const isForNew = routine[0] === "activation" && newcomers.length > 0;
    return task(isForNew ? pick(newcomers, Math.floor(n / 4)) : pick(buyers, n + 14), routine);
  });
  return [
    ...renkaTasks(sample, staffId),
    firstUnreplied ?? [],
    firstOrder ?? [],
    ...SPECIALS.map((make, n) => make(pick(talking, n + 3), sample)),
    ...sampleVisitCards(sample, staffId),
    ...orders,
    ...unreplied,
    ...strangerTasks(sample, staffId),
    ...routines,
  ].flat();
}

/** A day's tasks for everyone who has a work phone: every category, and every kind of card. */
export const sampleTasks = (sample: World): NewTask[] =>
  sample.devices.flatMap(({ staffId }) =>
    dayOfTasks(sample, staffId).map((one) => ({ ...one, staffId })),
  );
