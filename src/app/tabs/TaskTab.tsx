/*
 * Passes the business day, taken anew at each render, to the task screen.
 */
import { businessToday } from "@/core/businessDay";
import { AITaskScreenHost } from "@/module/task/today/AITaskScreenHost";

export const TaskTab = () => <AITaskScreenHost businessDay={businessToday()} />;
