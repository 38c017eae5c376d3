import { useFocusEffect } from "@react-navigation/native";
import { NavigationService } from "@/core/navigation/NavigationService";
import { MAIN_TABS } from "@/core/navigation/routeNames";

const forward = () => NavigationService.navigate(MAIN_TABS);

/**
 * Old links call the tabs "HomeScreen". Navigating to the tabs closes every screen above them, so
 * this waits for the focus: another screen may have been opened while this one was being loaded.
 */
export function LegacyHomeRedirectScreen() {
  useFocusEffect(forward);
  return null;
}
