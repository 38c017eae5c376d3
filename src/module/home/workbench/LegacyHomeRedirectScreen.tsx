import { useFocusEffect } from "@react-navigation/native";
import { NavigationService } from "@/core/navigation/NavigationService";
import { MAIN_TABS } from "@/core/navigation/routeNames";

const forward = () => NavigationService.navigate(MAIN_TABS);

/**
 * Old links name the tabs "HomeScreen". Going there closes all above them, so it waits for the
 * focus: another screen may have been opened while this one was being loaded.
 */
export function LegacyHomeRedirectScreen() {
  useFocusEffect(forward);
  return null;
}
