/*
 * Opens the task tab and the to-do list for the member's open tasks.
 */
import { openTasks } from "../../server/world/tasks";
import { first, type Samples } from "../samples";

export const samples: Samples = {
  TabTask: (world, staffId) => ({
    shows: String(first(openTasks(world, staffId)).card.taskReason),
  }),
  TodoListScreen(world, staffId) {
    const restocks = openTasks(world, staffId).filter(({ taskType }) => taskType === "repurchase");
    // With three open repurchase tasks this is 0/3: none of them is done yet.
    return { shows: `0/${restocks.length}` };
  },
};
