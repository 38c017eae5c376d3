/*
 * Shows, lists and clears the phone's local notifications and passes on presses. The id given to
 * show becomes the identifier that displayed returns and cancel takes. Presses reach the app in
 * two ways: onPress for those that come while it listens, launchedBy for the last one recorded.
 */
import * as Expo from "expo-notifications";
import { askInTurn } from "./askInTurn";
import type { Notifications } from "./types";

const IN_FRONT = {
  shouldShowBanner: true,
  shouldShowList: true,
  shouldPlaySound: true,
  shouldSetBadge: false,
};

const dataOf = ({ request }: Expo.Notification): unknown => request.content.data;

export const notifications: Notifications = {
  async createChannel(id, name) {
    const importance = Expo.AndroidImportance.HIGH;
    // A channel that names no sound has the default one.
    await Expo.setNotificationChannelAsync(id, { name, importance, enableVibrate: true });
  },
  // Asks only when not yet allowed and doesn't report the answer; areAllowed tells it afterwards.
  async requestPermission() {
    if (!(await notifications.areAllowed())) await askInTurn(Expo.requestPermissionsAsync);
  },
  areAllowed: async () => (await Expo.getPermissionsAsync()).granted,
  // A channel that doesn't exist counts as not blocked.
  isChannelBlocked: async (id) =>
    (await Expo.getNotificationChannelAsync(id))?.importance === Expo.AndroidImportance.NONE,
  async show({ id, channelId, ...content }) {
    // Without a handler nothing is shown while the app is in the foreground.
    Expo.setNotificationHandler({ handleNotification: async () => IN_FRONT });
    // A trigger with nothing but a channel means at once.
    await Expo.scheduleNotificationAsync({ identifier: id, content, trigger: { channelId } });
  },
  displayed: async () =>
    (await Expo.getPresentedNotificationsAsync()).map((one) => ({
      id: one.request.identifier,
      data: dataOf(one),
    })),
  cancel: (id) => Expo.dismissNotificationAsync(id),
  onPress(listener) {
    Expo.addNotificationResponseReceivedListener((press) => listener(dataOf(press.notification)));
  },
  async launchedBy() {
    const press = Expo.getLastNotificationResponse();
    return press && dataOf(press.notification);
  },
};
