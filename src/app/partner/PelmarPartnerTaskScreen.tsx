/*
 * Shows the empty task screen, saying the test account has no tasks.
 */
import { PelmarTaskEmptyScreen } from "@/module/task/PelmarTaskEmptyScreen";

export const PelmarPartnerTaskScreen = () => (
  <PelmarTaskEmptyScreen description="当前测试账号暂无待办" />
);
