/*
 * Decides which tabs the home header offers, from the roles of the current user. The roles are
 * read at the time of the call, so a list built before a change of role keeps the old tabs.
 */
import { isManager, isOperator, isSpacialStaff, isStaff } from "@/session/roles";

export enum EHomeTabKey {
  HOME = "home",
  MANAGER = "manager",
  PERFORMANCE = "performance",
  PROBLEM = "problem",
  DAILY = "daily",
}

export interface HomeTab {
  key: EHomeTabKey;
  item: { title: string };
}

const tab = (key: EHomeTabKey, title: string): HomeTab => ({ key, item: { title } });

/** Those who sell or lead sellers have figures of their own; the office has none. */
export const hasDailyFigures = (): boolean =>
  isOperator() || isStaff() || isManager() || isSpacialStaff();

/**
 * A manager gets the page 管理 in the place where others with daily figures get 个人, never both.
 */
export function headerTabs(): HomeTab[] {
  const home = tab(EHomeTabKey.HOME, "首页");
  if (!hasDailyFigures()) return [home];
  return [
    home,
    isManager() ? tab(EHomeTabKey.MANAGER, " 管理") : tab(EHomeTabKey.PERFORMANCE, "个人"),
    tab(EHomeTabKey.DAILY, "日报"),
  ];
}
