import { friendsOf } from "./contacts";
import type { NewTask, TaskType } from "./tasks";
import type { World } from "./world";

const REASONS: [TaskType, string][] = [
  ["promise_followup", "答应客户到货后通知，今天该回话了"],
  ["activation", "加好友后还没有拿过货，发几款新款试试"],
  ["repurchase", "上次拿的货该卖得差不多了，问问要不要补"],
];

/** A day's tasks for everyone who has a work phone. */
export const sampleTasks = (sample: World): NewTask[] =>
  sample.devices.flatMap(({ staffId }) =>
    friendsOf(sample, staffId)
      .slice(0, 15)
      .flatMap(({ wxContactId }) =>
        REASONS.map(([taskType, taskReason]) => ({
          staffId,
          wxContactId,
          taskType,
          card: { taskReason },
        })),
      ),
  );
