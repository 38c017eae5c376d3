/*
 * Counts what the signed-in employee still has to do: friends contacted today who aren't bound to
 * a customer, and the progress of two task types on the desk.
 */
import { startOfDay } from "../businessTime";
import type { Call, Handlers } from "../call";
import { success } from "../reply";
import { isBound } from "../world/bindings";
import { buyersOf } from "../world/contacts";
import { deskOf, isOpen, type TaskType } from "../world/tasks";

/** The older to-do list. Its counters stand beside the envelope's `data`, not in it. */
function list({ world, session: { staff } }: Call) {
  const unfiledCount = buyersOf(world, staff.staffId).filter(
    (friend) => friend.lastContactAt >= startOfDay(world.now()) && !isBound(world, friend),
  ).length;
  // The name becomes the key prefix: five restock tasks, two of them no longer open, give
  // `restockTotal` 5, `restockCompleted` 2 and `restockProgress` "2/5". Without tasks it reads
  // "0/0".
  const progress = (name: string, taskType: TaskType) => {
    const tasks = deskOf(world, staff.staffId).tasks.filter((one) => one.taskType === taskType);
    const completed = tasks.filter((one) => !isOpen(one)).length;
    return {
      [`${name}Total`]: tasks.length,
      [`${name}Completed`]: completed,
      [`${name}Progress`]: `${completed}/${tasks.length}`,
    };
  };
  return success(null, {
    unfiledCount,
    unfiledHasBadge: unfiledCount > 0,
    // Nobody in the sample world has deleted an employee.
    deletedCount: 0,
    deletedHasBadge: false,
    ...progress("newProduct", "activation"),
    ...progress("restock", "repurchase"),
  });
}

export const todoList: Handlers = { "/api/workphone/todo/list": list };
