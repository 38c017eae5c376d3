/*
 * Chooses the shortcuts for a page and ties each to the screen it opens.
 */
import { NavigationService } from "@/core/navigation/NavigationService";
import type { UnregisteredRoute } from "@/core/navigation/routeTable";
import { isManager, isStaff } from "@/session/roles";
import type { AiIconProps } from "../AiIcon";
import { EPageFrom } from "../pageTypes";

interface QuickOption {
  label: string;
  icon: AiIconProps["name"];
  action(): void;
}

const option = (label: string, icon: QuickOption["icon"], route: UnregisteredRoute) => ({
  label,
  icon,
  // Wrapped in a function so that navigation waits for the tap instead of happening while the list
  // is built.
  action: () => NavigationService.navigate(route),
});

/** The shortcuts above the input, for the current user. */
export function quickOptions(pageType: string): QuickOption[] {
  // Other pages have no shortcuts. The roles below are read on each call, so the list follows the
  // user of that moment.
  if (pageType !== EPageFrom.FOLLOW) return [];
  return [
    option("商机跟进", "calendar", "StatisticScreen"),
    option("跟进记录", "document", "FollowListScreen"),
    ...(isManager() || isStaff() ? [option("公海寻机", "globe", "PrivateSeaListScreen")] : []),
  ];
}
