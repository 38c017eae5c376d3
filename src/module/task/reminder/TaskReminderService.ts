import { reaction } from "mobx";
import { inTurn } from "@/core/async/inTurn";
import { jxFetch } from "@/core/http/jxFetch";
import { NavigationService } from "@/core/navigation/NavigationService";
import { AUTH_ROUTES, MAIN_TABS, TAB_TASK } from "@/core/navigation/routeNames";
import { currentAppState } from "@/core/platform/appState";
import { deviceInfo } from "@/core/platform/device";
import { notifications } from "@/core/platform/notifications";
import { envConfig, IS_DEMO } from "@/core/settings/config";
import { settings } from "@/core/settings/settings";
import { CommonStore } from "@/session/commonStore";
import { type ReminderOwner, reminderOwner } from "@/session/identity";
import { SessionRelayCoordinator } from "@/session/relay";
import type { TaskReminderReport } from "../plan/protocol/planApi";
import { reasonCodeOf } from "../plan/protocol/planError";
import { ReminderScope } from "./ReminderScope";
import {
  blockingSetting,
  cancelReminder,
  clearExpiredNotifications,
  clearNotifications,
  createReminderChannel,
  showReminder,
} from "./reminderNotification";
import {
  isUnexpired,
  type ReminderData,
  readLiveReminder,
  readPoll,
  type TaskReminderCommand,
} from "./reminderRules";

const PROTECTED_ROUTES: string[] = Object.values(AUTH_ROUTES);
/** The server says with these that the scope isn't this phone's any more. */
const SCOPE_LOST: unknown[] = ["NO_PERMISSION", "BINDING_CHANGED", "PERMISSION_CHANGED"];

/** Loaded lazily, not at the app's start. */
const planApi = () => import("../plan/protocol/planApi");

const isReminderServer = (baseUrl: string) =>
  [envConfig.testServerUrl, envConfig.releaseServerUrl].some(
    (server) => server.replace(/\/$/, "") === baseUrl,
  );

/** The current owner: undefined after a logout, although the user stays in memory. */
function capture(): ReminderOwner | undefined {
  const { user, phoneSn, querySessionActive } = CommonStore;
  const owner = reminderOwner(user, phoneSn, jxFetch.getRequestConfig().baseURL);
  return owner && querySessionActive && isReminderServer(owner.baseUrl) ? owner : undefined;
}

/** Steps never overlap. The next poll makes up for a failed one. */
const inChain = (step: () => Promise<void>) => inTurn("task reminders", step).catch(() => {});

/**
 * Turns the server's reminders into one notification, reports the result of each to the server, and
 * opens the task tab on a press. It polls when the owner changes and when the app comes to the
 * foreground. During every `await` the owner can change and the app can go to the background.
 */
class TaskReminders {
  private installed = false;
  private observing = false;
  private notificationChannelReady = false;
  /** A new object at each change, so that a returning employee doesn't get an earlier answer. */
  private owner: ReminderOwner | undefined;
  /** Unknown until a poll has named it. */
  private scope: ReminderScope | undefined;
  /** A pressed reminder that waits to be opened. */
  private pending: ReminderData | undefined;

  /** Call it as early as possible, so that no press on a notification is missed. */
  register(): void {
    const hasReminders =
      deviceInfo().os === "android" && !IS_DEMO && !settings.PELMAR_PARTNER_BUILD;
    if (this.installed || !hasReminders) return;
    this.installed = true;
    notifications.onPress((data) => this.handlePress(data));
    notifications.launchedBy().then(
      (data) => this.handlePress(data),
      () => {},
    );
  }

  /** Starts polling. Not urgent, so the app calls it some time after its start, or a press does. */
  start(): void {
    this.register();
    if (this.observing || !this.installed) return;
    this.observing = true;
    // The serial number can't be watched itself; the revision rises with it.
    const ownerKey = () => CommonStore.authRevision > 0 && capture()?.key;
    reaction(ownerKey, () => this.receive(), { fireImmediately: true });
  }

  /** Resolves when the poll has ended. If polling hasn't begun yet, starts it and doesn't wait. */
  async foreground(): Promise<void> {
    if (!this.observing) return this.start();
    void inChain(clearExpiredNotifications);
    await this.receive();
  }

  flushPending(): void {
    const { pending, owner, scope } = this;
    if (!pending || !owner || !scope) return;
    if (!this.canReceive(owner) || !NavigationService.isReady()) return;
    const isOwn = pending.scopeRef === scope.scopeRef && pending.baseUrl === owner.baseUrl;
    const opens = isOwn && isUnexpired(pending);
    const route = NavigationService.getCurrentRouteName();
    if (opens && (!route || PROTECTED_ROUTES.includes(route))) return;
    // Cleared first, because the navigation calls this method again.
    this.pending = undefined;
    if (!opens) return;
    NavigationService.navigate(MAIN_TABS, { screen: TAB_TASK });
  }

  private handlePress(data: unknown): void {
    const reminder = readLiveReminder(data);
    if (!reminder || !isReminderServer(reminder.baseUrl)) return;
    this.pending = reminder;
    this.start();
    this.flushPending();
  }

  private current(owner: ReminderOwner): boolean {
    return owner === this.owner && owner.key === capture()?.key;
  }

  private canReceive(owner: ReminderOwner): boolean {
    return currentAppState() === "active" && this.current(owner);
  }

  private rebind(): void {
    const owner = capture();
    if (owner?.key === this.owner?.key) return;
    this.owner = owner;
    this.scope = undefined;
    void inChain(clearNotifications);
  }

  private async receive(): Promise<void> {
    this.rebind();
    const { owner } = this;
    if (!owner || currentAppState() !== "active") return;
    await inChain(async () => {
      if (!this.canReceive(owner)) return;
      if (!this.notificationChannelReady) await this.prepareChannel(owner);
      // A call under a session that has just been replaced would end the login.
      await SessionRelayCoordinator.settled();
      if (!this.canReceive(owner)) return;
      await this.poll(owner).catch((failure) => this.afterFailedPoll(owner, failure));
    });
  }

  private async prepareChannel(owner: ReminderOwner): Promise<void> {
    await createReminderChannel();
    if (!this.canReceive(owner)) return;
    // Set before the dialog: closing it looks like a return to the app, which mustn't ask again.
    this.notificationChannelReady = true;
    await notifications.requestPermission();
  }

  private async poll(owner: ReminderOwner): Promise<void> {
    const { pollTaskReminders } = await planApi();
    if (!this.canReceive(owner)) return;
    const answer = readPoll(await pollTaskReminders(owner));
    if (!answer || !this.canReceive(owner)) return;

    let { scope } = this;
    if (scope?.scopeRef !== answer.scopeRef) {
      await clearNotifications();
      scope = await ReminderScope.load(owner.baseUrl, answer.scopeRef);
      if (!this.canReceive(owner)) return;
      this.scope = scope;
    }
    this.flushPending();
    await this.deliver(owner, scope, answer.taken);
  }

  private async deliver(owner: ReminderOwner, scope: ReminderScope, taken: TaskReminderCommand[]) {
    const unseen = taken.filter(({ reminderId }) => !scope.hasSeen(reminderId));
    let failure = unseen.length > 0 ? await blockingSetting() : undefined;
    if (!this.canReceive(owner)) return;

    const fresh = unseen.filter(isUnexpired);
    const expiresAt = fresh.at(-1)?.expiresAt;
    if (expiresAt) {
      const { digest, scopeRef } = scope;
      failure ??= await showReminder(digest, { baseUrl: owner.baseUrl, scopeRef, expiresAt });
      if (!this.current(owner)) return cancelReminder(digest);
      if (!failure) await scope.markSeen(fresh.map(({ reminderId }) => reminderId));
    }

    const reports = taken.flatMap((command): TaskReminderReport[] => {
      const { reminderId } = command;
      if (scope.hasSeen(reminderId)) return [{ reminderId, result: "SENT" }];
      if (!failure || !fresh.includes(command)) return [];
      return [{ reminderId, result: "FAILED", reasonCode: failure }];
    });
    const { reportTaskReminder } = await planApi();
    if (!this.current(owner)) return;
    await Promise.allSettled(reports.map((report) => reportTaskReminder(owner, report)));
  }

  private async afterFailedPoll(owner: ReminderOwner, failure: unknown): Promise<void> {
    if (!this.current(owner)) return;
    // If the scope is known already, the press that brought the app to the foreground is handled
    // without the network.
    if (!SCOPE_LOST.includes(reasonCodeOf(failure))) return this.flushPending();
    this.scope = undefined;
    this.pending = undefined;
    await clearNotifications();
  }
}

export const TaskReminderService = new TaskReminders();
