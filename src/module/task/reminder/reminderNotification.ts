import { plainTime } from "@/core/date/parse";
import { notifications } from "@/core/platform/notifications";
import { type ReminderData, readLiveReminder, TASK_REMINDER } from "./reminderRules";

// A reminder as the phone shows it: one notification for each server and scope.

const CHANNEL = "workphone-task-reminders";
const ID_PREFIX = "task-reminder-";
/** A timer for longer would run at once. */
const LONGEST_TIMER_MS = 2 ** 31 - 1;

export type NotifyFailure = "NOTIFICATIONS_DISABLED" | "CHANNEL_DISABLED" | "NOTIFY_FAILED";

/** The phone's notifications have no time-out of their own. */
let expiry: ReturnType<typeof setTimeout> | undefined;

export const createReminderChannel = () => notifications.createChannel(CHANNEL, "任务提醒");

/** The setting of the phone that would keep a reminder from the employee. */
export async function blockingSetting(): Promise<NotifyFailure | undefined> {
  const [areAllowed, isBlocked] = await Promise.all([
    notifications.areAllowed(),
    notifications.isChannelBlocked(CHANNEL),
  ]);
  if (!areAllowed) return "NOTIFICATIONS_DISABLED";
  return isBlocked ? "CHANNEL_DISABLED" : undefined;
}

export async function showReminder(
  digest: string,
  reminder: ReminderData,
): Promise<NotifyFailure | undefined> {
  try {
    await notifications.show({
      id: ID_PREFIX + digest,
      title: "温馨提醒你处理任务",
      body: "请查看并处理任务。",
      data: { kind: TASK_REMINDER, ...reminder },
      channelId: CHANNEL,
    });
  } catch {
    return "NOTIFY_FAILED";
  }
  const timeLeft = Math.max(1, plainTime(reminder.expiresAt) - Date.now());
  clearTimeout(expiry);
  expiry = setTimeout(
    () => cancelReminder(digest).catch(() => {}),
    Math.min(timeLeft, LONGEST_TIMER_MS),
  );
  return undefined;
}

export const cancelReminder = (digest: string) => notifications.cancel(ID_PREFIX + digest);

async function cancelWhere(isMeant: (data: unknown) => boolean): Promise<void> {
  for (const { id, data } of await notifications.displayed()) {
    if (id.startsWith(ID_PREFIX) && isMeant(data)) await notifications.cancel(id);
  }
}

export const clearNotifications = () => cancelWhere(() => true);

/** No timer runs while the app sleeps. */
export const clearExpiredNotifications = () => cancelWhere((data) => !readLiveReminder(data));
