import { deviceStorage } from "@/core/platform/storage";
import { asList } from "@/core/reading/answer";
import { reminderId } from "./reminderRules";

const MAX_SEEN = 200;

const keyOf = (digest: string) => `@workphone/task-reminders/sent/${digest}`;

/** The reminders that were shown for one server and scope. They outlive logins and restarts. */
export class ReminderScope {
  private constructor(
    readonly scopeRef: string,
    /** Names the stored list and the notification. */
    readonly digest: string,
    /** Oldest first. */
    private seen: string[],
  ) {}

  /** If the stored list can't be read, nothing counts as seen. */
  static async load(baseUrl: string, scopeRef: string): Promise<ReminderScope> {
    const { sha256Hex } = await import("@/core/text/sha256");
    const digest = sha256Hex(JSON.stringify([baseUrl, scopeRef]));
    const seen = await deviceStorage
      .getItem(keyOf(digest))
      .then((stored) => asList(reminderId)(JSON.parse(stored ?? "[]")))
      .catch(() => []);
    return new ReminderScope(scopeRef, digest, seen.slice(-MAX_SEEN));
  }

  hasSeen(id: string): boolean {
    return this.seen.includes(id);
  }

  /** If the phone can't store them, they are only remembered until the app ends. */
  async markSeen(ids: string[]): Promise<void> {
    this.seen = [...new Set([...this.seen, ...ids])].slice(-MAX_SEEN);
    await deviceStorage.setItem(keyOf(this.digest), JSON.stringify(this.seen)).catch(() => {});
  }
}
