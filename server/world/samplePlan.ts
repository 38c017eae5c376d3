import { DAY, dayOf } from "../businessTime";
import { buyersOf } from "./contacts";
import type { Followup, PlanMarks } from "./plan";
import type { NewTask, TaskType } from "./tasks";
import type { World } from "./world";

interface Story {
  taskType: TaskType;
  taskTitle: string;
  taskReason: string;
  marks(now: number): PlanMarks;
}

const inDays = (now: number, days: number) => `${dayOf(now + days * DAY)}T00:00:00.000+08:00`;

/** Put off two days ago, until that many days from today. */
const putOff = (now: number, days: number, note: string, rest: Partial<Followup> = {}) => ({
  followup: {
    waitingType: "WAIT_CUSTOMER",
    nextCheckAt: inDays(now, days),
    lastAction: { label: "保存跟进", note, occurredAt: new Date(now - 2 * DAY).toISOString() },
    ...rest,
  },
});

/** A task in every state that the plan knows. */
const STORIES: Story[] = [
  {
    taskType: "promise_followup",
    taskTitle: "今天截单前确认发货地址",
    taskReason: "客户换了档口，物流下午四点截单，发货前要问清新地址",
    marks: () => ({ urgent: true }),
  },
  {
    taskType: "repurchase",
    taskTitle: "问问针织开衫卖得怎样",
    taskReason: "客户说先卖两天再定补不补，今天到了约好的日子",
    marks: (now) => putOff(now, 0, "先卖两天看看"),
  },
  {
    taskType: "promise_followup",
    taskTitle: "杏色风衣到货后通知",
    taskReason: "客户要的杏色风衣 M 码缺货，答应到货就告诉她",
    marks: (now) => putOff(now, 3, "工厂说这周出货", { waitingType: "WAIT_WAREHOUSE" }),
  },
  {
    taskType: "promise_followup",
    taskTitle: "跟进阔腿裤换码",
    taskReason: "客户有六条阔腿裤要换大一码，等她把货寄回来",
    marks: (now) =>
      putOff(now, 2, "等客户寄回", {
        newProgress: "客户说货已经寄出",
        proposal: {
          kind: "PROGRESS",
          proposalId: "proposal-1",
          summary: "客户已寄回要换的货，可以安排发新码",
          evidenceRefs: [{ label: "聊天：“换码的裤子昨天寄出了”" }],
        },
      }),
  },
  {
    taskType: "activation",
    taskTitle: "约新客户来看版",
    taskReason: "客户看了新款图，想来档口看实物，日子还没定",
    marks: (now) =>
      putOff(now, 1, "说这几天来", {
        waitingType: "APPOINTMENT",
        proposal: {
          kind: "APPOINTMENT",
          proposalId: "proposal-2",
          summary: "客户说五天后来市场拿货，顺便看版",
          evidenceRefs: [{ label: "聊天：“过五天我过去一趟”" }],
          suggestedNextCheckAt: inDays(now, 5),
        },
      }),
  },
  {
    taskType: "repurchase",
    taskTitle: "确认半裙补单数量",
    taskReason: "客户提过半裙想补单，数量还没说",
    marks: (now) =>
      putOff(now, 1, "等客户盘点", { revalidationReason: "原销售单已修改，需核实后再处理" }),
  },
];

const QUIET_REASONS = [
  "上次拿的打底衫该卖得差不多了，问问要不要补",
  "往年这个时候都来拿外套，今年还没有动静",
  "常拿的连衣裙出了新颜色，发图给客户看看",
];

/** Enough tasks without haste that the plan's other tasks run over several pages. */
const QUIET_TASKS = 24;

export const samplePlanTasks = (sample: World): NewTask[] =>
  sample.devices.slice(0, 1).flatMap(({ staffId }) => {
    const friends = buyersOf(sample, staffId);
    const quiet = Array.from({ length: QUIET_TASKS }, (_, n) => ({
      taskType: "repurchase" as const,
      taskTitle: "问问要不要补货",
      taskReason: QUIET_REASONS[n % QUIET_REASONS.length],
    }));
    return [...STORIES, ...quiet].map(({ taskType, taskTitle, taskReason }, n) => ({
      staffId,
      taskType,
      wxContactId: friends.at(-1 - (n % friends.length))?.wxContactId,
      card: { taskTitle, taskReason },
    }));
  });

/** The marks of a sample task, which is known by its title. */
export const sampleMarks = (title: unknown, now: number): PlanMarks | undefined =>
  STORIES.find((story) => story.taskTitle === title)?.marks(now);
