import { AUTH_STACK, MAIN_STACK } from "@/core/navigation/routeNames";
import { MomentsDeepLinkSvc } from "@/module/moments/push/MomentsDeepLinkSvc";
import { TaskReminderService } from "@/module/task/reminder/TaskReminderService";
import { AuthStack } from "./AuthStack";
import { MainStack } from "./MainStack";
import { NavigationFrame } from "./NavigationFrame";
import { createSwitchNavigator } from "./switchNavigator";

const Switch = createSwitchNavigator();

/** The logged-out and the logged-in stack, one of them at a time. */
export const Navigator = ({ onNavigated }: { onNavigated(): void }) => (
  <NavigationFrame
    onNavigated={() => {
      onNavigated();
      openPressedNotifications();
    }}
  >
    <Switch.Navigator>
      <Switch.Screen name={AUTH_STACK} component={AuthStack} />
      <Switch.Screen name={MAIN_STACK} component={MainStack} />
    </Switch.Navigator>
  </NavigationFrame>
);

/** A press can come before the navigator is ready, or before somebody is logged in. */
function openPressedNotifications(): void {
  MomentsDeepLinkSvc.flushPending();
  TaskReminderService.flushPending();
}
