import { DAY, dayOf } from "../businessTime";
import type { Contact } from "./contacts";
import { pick } from "./pick";
import type { Followup, PlanMarks } from "./plan";
import { type FindFriend, hasSaid, isDue, type Suits } from "./sampleFriends";
import { withGoods } from "./sampleGoods";
import { deviceOf, PHONES } from "./sessions";
import type { TaskType } from "./tasks";
import type { World } from "./world";

interface Story {
  suits: Suits;
  taskType: TaskType;
  taskTitle: string;
  taskReason: string;
  marks(now: number): PlanMarks;
}

const inDays = (now: number, days: number) => `${dayOf(now + days * DAY)}T00:00:00.000+08:00`;

const saved = (note: string, at: number) => ({
  label: "保存跟进",
  note,
  occurredAt: new Date(at).toISOString(),
});

/** Put off two days ago, until `days` days from today. */
const putOff = (now: number, days: number, note: string, rest: Partial<Followup> = {}) => ({
  followup: {
    waitingType: "WAIT_CUSTOMER",
    nextCheckAt: inDays(now, days),
    lastAction: saved(note, now - 2 * DAY),
    ...rest,
  },
});

/** A task in every state that the plan knows. */
const STORIES: Story[] = [
  {
    suits: hasSaid("我们换了档口"),
    taskType: "promise_followup",
    taskTitle: "今天截单前确认发货地址",
    taskReason: "客户换了档口，物流下午四点截单，发货前要问清新地址",
    marks: () => ({ urgent: true }),
  },
  {
    suits: hasSaid("先卖两天"),
    taskType: "repurchase",
    taskTitle: "问问针织开衫卖得怎样",
    taskReason: "客户说先卖两天再定补不补，今天到了约好的日子",
    marks: (now) => putOff(now, 0, "先卖两天看看"),
  },
  {
    suits: hasSaid("杏色风衣 M 码"),
    taskType: "promise_followup",
    taskTitle: "杏色风衣到货后通知",
    taskReason: "客户要的杏色风衣 M 码缺货，答应到货就通知",
    marks: (now) => putOff(now, 3, "工厂说这周出货", { waitingType: "WAIT_WAREHOUSE" }),
  },
  {
    suits: hasSaid("昨天寄出了"),
    taskType: "promise_followup",
    taskTitle: "跟进要换码的货",
    taskReason: "客户有六件要换大一码，等货寄回来",
    marks: (now) =>
      putOff(now, 2, "等客户寄回", {
        newProgress: "客户说货已经寄出",
        proposal: {
          kind: "PROGRESS",
          proposalId: "proposal-1",
          summary: "客户已寄回要换的货，可以安排发新码",
          evidenceRefs: [{ label: "聊天：“要换大一码的那六件昨天寄出了”" }],
        },
      }),
  },
  {
    suits: hasSaid("过几天我去市场"),
    taskType: "activation",
    taskTitle: "约新客户来看版",
    taskReason: "客户说过几天来市场，想看看版，日子还没定",
    marks: (now) =>
      putOff(now, 1, "说这几天来", {
        waitingType: "APPOINTMENT",
        // Saved now: the friend wrote two days ago, perhaps at a later hour than this.
        lastAction: saved("说这几天来", now),
        proposal: {
          kind: "APPOINTMENT",
          proposalId: "proposal-2",
          summary: "客户说过几天来市场，顺便看版",
          evidenceRefs: [{ label: "聊天：“过几天我去市场，顺便看看你们的版”" }],
          suggestedNextCheckAt: inDays(now, 5),
        },
      }),
  },
  {
    suits: hasSaid("半裙走得不错，想补单"),
    taskType: "repurchase",
    taskTitle: "确认半裙补单数量",
    taskReason: "客户提过半裙想补单，数量还没说",
    marks: (now) =>
      putOff(now, 1, "等客户盘点", { revalidationReason: "原销售单已修改，需核实后再处理" }),
  },
];

/** For friends who haven't ordered for at least this many days. */
const QUIET: [days: number, title: string, reason: string][] = [
  [20, "问问怎么没来拿货", "往常这个时候该来拿货了，这次还没有动静"],
  [8, "问问要不要补货", "上次拿的*该卖得差不多了，问问要不要补"],
  [1, "发新颜色给客户看", "常拿的*出了新颜色，发图给客户看看"],
];

/** Enough tasks without urgency that the plan's other tasks fill several pages. */
const QUIET_TASKS = 30;

/** These tasks quote a friend's words, so they choose their friends before other tasks do. */
export const planStories = (find: FindFriend) =>
  STORIES.flatMap((story) => {
    const friend = find(story.suits);
    return friend ? planTask(friend, story.taskType, story.taskTitle, story.taskReason) : [];
  });

/** Only for the first phone. */
export function quietTasks(sample: World, staffId: number, find: FindFriend) {
  if (staffId !== deviceOf(sample, PHONES.first).staffId) return [];
  return Array.from({ length: QUIET_TASKS }, (_, n) => {
    const [days, title, reason] = pick(QUIET, n);
    const friend = find(isDue(days));
    return friend ? planTask(friend, "repurchase", title, withGoods(reason, sample, friend)) : [];
  }).flat();
}

const planTask = (
  { wxContactId }: Contact,
  taskType: TaskType,
  taskTitle: string,
  taskReason: string,
) => ({ taskType, wxContactId, card: { taskTitle, taskReason } });

/** The marks of a sample task, which is known by its title. */
export const sampleMarks = (title: unknown, now: number): PlanMarks | undefined =>
  STORIES.find((story) => story.taskTitle === title)?.marks(now);
