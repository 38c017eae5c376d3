import { samplePlanTasks } from "./samplePlan";
import { sampleTasks } from "./sampleTasks";
import type { NewTask } from "./tasks";
import type { World } from "./world";

/** What makes the tasks of a new world, in the order in which the lists show them. */
export const TASK_SAMPLES: ((sample: World) => NewTask[])[] = [sampleTasks, samplePlanTasks];
