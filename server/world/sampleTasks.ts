/*
 * Makes the sample tasks of a day for the holder of each work phone. Orders, visits and unanswered
 * chats name their own friends first. The remaining buyers form one shared pool, from which
 * stories, specials and quiet tasks draw in that order, and whoever is left may get a routine
 * task. So the order of the steps in dayOfTasks decides who gets what, while the list it returns
 * is arranged separately.
 */
import { DAY, dayOf } from "../businessTime";
import type { Fields } from "../call";
import { isTaken } from "./bindings";
import { completionVersionAfter } from "./completionVersion";
import { buyersOf, type Contact } from "./contacts";
import { customersOf } from "./customers";
import { messagesOf } from "./messages";
import { take } from "./pick";
import { preferencesOf } from "./portraits";
import {
  type FindFriend,
  hasBought,
  hasSaid,
  idleDays,
  isDue,
  isNew,
  type Suits,
} from "./sampleFriends";
import { tradeOf, withGoods } from "./sampleGoods";
import { ordersOf } from "./sampleOrders";
import { pictureDocument } from "./samplePictures";
import { planStories, quietTasks } from "./samplePlan";
import { renkaTasks } from "./sampleRenkaTasks";
import { sampleVisitCards } from "./sampleVisits";
import type { NewTask, TaskType } from "./tasks";
import type { World } from "./world";

type SampleTask = Omit<NewTask, "staffId">;

/**
 * Both the choice of the friend and the search for the evidence message use this text, so it has
 * to match the words in the sample chat.
 */
const DEFECT = "有两件拉链是坏的";

/**
 * An asterisk in the reason or the reply marks the place for the friend's goods; `task` passes
 * both texts through withGoods.
 */
type Routine = [taskType: TaskType, subType: string, tag: string, reason: string, reply: string];

const RESTOCK: Routine = [
  "repurchase",
  "到期补货",
  "该补货了",
  "上次拿的*该卖得差不多了，问问要不要补。",
  "老板，上次那几款*卖得怎么样？好卖的码我先给您留着。",
];

const FIRST_ORDER: Routine = [
  "activation",
  "新客首单",
  "还没拿过货",
  "加好友后还没有拿过货，发几款*试试。",
  "老板，这周上了几款走量的*，发图给您看看？",
];

/** For a friend who has no other task. */
function routineFor(friend: Contact, sample: World): Routine | undefined {
  // Tested first, so a friend who is due and also new is asked about restocking.
  if (isDue(10)(friend, sample)) return RESTOCK;
  // The limit itself is excluded: a last contact 59 days ago passes, one exactly 60 days ago
  // doesn't.
  const wasInTouch = sample.now() - friend.lastContactAt < 60 * DAY;
  return isNew(friend, sample) && wasInTouch ? FIRST_ORDER : undefined;
}

/**
 * Builds a task from the routine's texts and lets `more` add to the card or replace its common
 * fields. A `more` of { taskTitle, bizData: { elapsedDays: 25 } } gives a card with that title,
 * and a bizData with both suggestedReply and elapsedDays.
 */
function task(
  sample: World,
  friend: Contact,
  [taskType, subType, tagText, reason, reply]: Routine,
  more = {},
) {
  // Taken out of `more` because the card sets its own bizData last, which would otherwise replace
  // this one and lose its fields.
  const { bizData, ...card }: { bizData?: Fields } = more;
  return {
    taskType,
    subType,
    wxContactId: friend.wxContactId,
    card: {
      tagText,
      taskReason: withGoods(reason, sample, friend),
      preferenceTags: preferencesOf(sample, friend),
      ...card,
      bizData: { suggestedReply: withGoods(reply, sample, friend), ...bizData },
    },
  };
}

/** Every second order task has the newer contact actions. */
const orderTasks = (sample: World, staffId: number): SampleTask[] =>
  ordersOf(sample, staffId).map(({ friend, evidence }, n) =>
    task(
      sample,
      friend,
      ["customer_purchase_order", "拿货开单", "", "", "单子开好了，发您核对一下。"],
      { bizData: { purchaseOrderEvidence: evidence, employeeContactActionsVersion: n % 2 } },
    ),
  );

/** For every buyer who wrote last. The second task has the newer contact actions. */
const unrepliedTasks = (sample: World, staffId: number): SampleTask[] =>
  buyersOf(sample, staffId)
    .map((friend) => ({ friend, last: messagesOf(sample, friend).at(-1) }))
    .filter(({ last }) => last?.sent === false)
    .map(({ friend, last }, n) => {
      // Friends without messages are gone by now, since `undefined === false` doesn't hold; the
      // `?.` only satisfies the type checker.
      const reason = `客户说“${last?.text}”，还没有回复。`;
      // Except for the second task, bizData is `false` here, and spreading `false` in `task` adds
      // nothing.
      return task(
        sample,
        friend,
        ["unreplied_reminder", "未回复", "等你回话", reason, "好的，我看一下，马上回您。"],
        {
          bizData: n === 1 && { employeeContactActionsVersion: 1, originalMessageId: last?.msgId },
        },
      );
    });

/** A task for one friend whom it suits, perhaps with a part of the card that others don't have. */
interface Special {
  /**
   * If no buyer in the pool suits, the special is left out of the day.
   */
  suits: Suits;
  routine: Routine;
  more?(friend: Contact, sample: World): Fields;
}

/**
 * The script becomes the suggested reply and also goes into bizData. Only the reply passes through
 * withGoods, so an asterisk in the script would stay as it is in bizData.
 */
const arrangement = (name: string, reason: string, arrangementScript: string): Special => ({
  suits: hasBought,
  routine: ["boss_assigned_followup", name, "今天完成", reason, arrangementScript],
  // For the fair this gives the id `arrangement-订货会邀约`, which strangerTasks writes out in full.
  // Renaming the fair means changing both.
  more: () => ({
    taskTitle: `${name}：逐个联系老客户`,
    bizData: { arrangementId: `arrangement-${name}`, arrangementScript },
  }),
});

const fair = arrangement(
  "订货会邀约",
  "老板点名的重点客户，确认能不能到场。",
  "老板，下周三我们开新款订货会，当天下单每件少 3 元，给您留个位置？",
);
const clearance = arrangement(
  "清库存",
  "常来的老客户，适合推尾货。",
  "老板，仓库还剩 200 件尾货，35 一件，您先挑。",
);

const arrival: Special = {
  suits: isDue(3),
  routine: [
    "promise_followup",
    "到货通知",
    "今天到期",
    "客户上次来档口时，答应到货后通知，货已经到仓。",
    "老板，您等的*到了，今天给您发吗？",
  ],
};
const invitation: Special = {
  suits: hasSaid("这两天我去市场"),
  routine: [
    "promise_followup",
    "邀约到店",
    "本周来市场",
    "客户说这几天来市场，约个时间到档口看版。",
    "您哪天过来？我提前把新版给您挂好。",
  ],
};

/**
 * Worked through from top to bottom, with each entry drawing from the buyers whom the earlier ones
 * left. An entry can stand here twice, as `fair` does, to give the same kind of task to a second
 * friend.
 */
const SPECIALS: Special[] = [
  {
    suits: hasSaid(DEFECT),
    routine: [
      "promise_followup",
      "售后跟进",
      "2 项待确认",
      "客户收货后提了问题，逐项办完。",
      "我马上处理。",
    ],
    more: (friend, sample) => ({ bizData: progressOf(sample, friend) }),
  },
  {
    suits: isDue(30),
    routine: [
      "boss_assigned_followup",
      "",
      "老板关注",
      "一个多月没来拿货了，问问原因。",
      "最近生意怎么样？",
    ],
    more: () => ({ taskTitle: "了解拿货下降的原因" }),
  },
  {
    suits: isDue(22),
    routine: [
      "repurchase",
      "大客复购",
      "大客户",
      "三周多没来拿货了。",
      "老板，新款给您留了一手，今天发图给您？",
    ],
    // The number comes from the friend's own orders, but the "three weeks" in the reason is fixed
    // text, so it relies on the 22 days in `suits`.
    more: (friend, sample) => ({
      taskTitle: "大客户该回头了",
      bizData: { elapsedDays: idleDays(friend, sample) },
    }),
  },
  {
    suits: isDue(18),
    routine: [
      "repurchase",
      "送券促单",
      "有优惠券",
      "最近拿得少了，送张券请客户再来。",
      "给您申请了一张券。",
    ],
    more: () => ({
      bizData: {
        couponTemplate: { couponName: "老客回馈券", amount: 50, scope: "满 1000 元", validDays: 7 },
      },
    }),
  },
  {
    // routineFor uses the same ten days. A women's wear buyer taken here gets a card with a
    // picture of the goods, and others who are due get the plain RESTOCK later.
    suits: (friend, sample) => isDue(10)(friend, sample) && tradeOf(sample, friend) === "女装",
    routine: [
      "repurchase",
      "到期补货",
      "该补货了",
      "好卖的连衣裙补到货了，问问要不要拿。",
      "老板，2618 补到货了，红、杏两色齐码，给您留一手？",
    ],
    more: (_, sample) => ({
      bizData: {
        goodsSnapshot: {
          goodsName: "2618 法式收腰连衣裙（红、杏两色）",
          goodsImage: `${sample.origin}/doc/stream/${pictureDocument(sample, "dress.png")}`,
          onSaleDate: dayOf(sample.now() - 40 * DAY),
        },
      },
    }),
  },
  invitation,
  fair,
  arrival,
  clearance,
  fair,
];

function progressOf(sample: World, friend: Contact): Fields {
  // The earliest message that contains the words is used. Without a match the id is undefined, and
  // JSON leaves the field out.
  const idOf = (words: string) =>
    messagesOf(sample, friend).find(({ text }) => text.includes(words))?.msgId;
  return {
    completionVersion: completionVersionAfter(friend.wxContactId),
    completionItems: [
      { itemRef: "arrival", label: "确认到货", status: "done", value: "已收到，件数没有差异" },
      {
        itemRef: "sales",
        label: "了解销售情况",
        value: "大码卖得快，小码还压着 8 件",
        nextAction: "和客户确认怎么处理",
        actions: ["transfer", "reorder", "both"],
        evidenceMessageId: idOf("大码卖得快"),
      },
      {
        itemRef: "defects",
        label: "处理次品",
        detail: "客户已发来照片",
        businessItems: [
          { itemRef: "defects-noted", label: "登记次品", done: true },
          { itemRef: "defects-sent", label: "补发两件", done: false },
        ],
        evidenceMessageId: idOf(DEFECT),
        feedbackMessageId: idOf("照片发你了"),
      },
    ],
  };
}

/** The boss can also name a customer who isn't the employee's friend in WeChat yet. */
function strangerTasks(sample: World, staffId: number): SampleTask[] {
  // The card asks the employee to phone first, so a customer without a number is no use here.
  const customer = customersOf(sample, staffId).find((one) => one.mobile && !isTaken(sample, one));
  if (!customer) return [];
  const card = {
    nickname: `${customer.name} ${customer.ownerName}`,
    mobile: customer.mobile,
    customerId: customer.customerId,
    taskReason: "还没有加微信，先打电话邀请。",
    bizData: { arrangementId: "arrangement-订货会邀约" },
  };
  // There is no wxContactId, because no friend exists to point to; code that reads tasks has to
  // allow for that.
  return [{ taskType: "boss_assigned_followup", subType: "订货会邀约", card }];
}

function dayOfTasks(sample: World, staffId: number): SampleTask[] {
  const orders = orderTasks(sample, staffId);
  const visits = sampleVisitCards(sample, staffId);
  const unreplied = unrepliedTasks(sample, staffId);
  // These three kinds choose their friends without the pool, so their friends are removed before
  // anything draws from it.
  const busy = new Set([...orders, ...visits, ...unreplied].map(({ wxContactId }) => wxContactId));
  const rest = buyersOf(sample, staffId).filter(({ wxContactId }) => !busy.has(wxContactId));
  // Every caller of `find` shares `rest`, so a friend given to one is no longer there for the
  // next.
  const find: FindFriend = (suits) => take(rest, (one) => suits(one, sample));

  // Stories draw before the specials. Moved below them, they would find only the friends that the
  // specials had left.
  const stories = planStories(find);
  const specials = SPECIALS.flatMap(({ suits, routine, more }) => {
    const friend = find(suits);
    return friend ? task(sample, friend, routine, more?.(friend, sample)) : [];
  });
  const quiet = quietTasks(sample, staffId, find);
  // This has to follow all the draws, because `rest` stands for the friends without another task
  // only once they are done.
  const routines = rest.flatMap((friend) => {
    const routine = routineFor(friend, sample);
    return routine ? task(sample, friend, routine) : [];
  });
  // One unanswered chat and one order are moved forward, so the start of the list is varied. With
  // three orders, the first stands before the specials and the other two after the visits. Slices
  // of an empty list add nothing.
  return [
    ...renkaTasks(sample, staffId),
    ...unreplied.slice(0, 1),
    ...orders.slice(0, 1),
    ...specials,
    ...visits,
    ...orders.slice(1),
    ...unreplied.slice(1),
    ...strangerTasks(sample, staffId),
    ...routines,
    ...stories,
    ...quiet,
  ];
}

/** A day's tasks for everyone who has a work phone, on the first with every kind of card. */
export const sampleTasks = (sample: World): NewTask[] =>
  sample.devices.flatMap(({ staffId }) =>
    dayOfTasks(sample, staffId).map((one) => ({ ...one, staffId })),
  );
