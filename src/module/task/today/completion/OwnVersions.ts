import { sleep } from "@/core/async/sleep";
import type { AiTaskCategory } from "../../aiTask";
import type { SnapshotEntry } from "./completionEntry";
import type { SnapshotResult } from "./completionReceipts";

const PATIENCE_MS = 3000;

interface Completed {
  entry: SnapshotEntry;
  result: SnapshotResult;
}

/** A completion whose turn has come is sent; the next one's comes with its answer. */
interface Sent {
  turn: Promise<unknown>;
  answer: Promise<unknown>;
}

/**
 * Each completion makes a new version of its category, which the next one has to name, and employees
 * press faster than the list reloads. So a completion waits for the answer to the one before it, and
 * names the newest version if only completions from here have outdated its card. If anything else
 * has changed, the server still refuses it.
 */
export class OwnVersions {
  private readonly last = new Map<AiTaskCategory, Sent>();
  /** The newest version made here, and those that only completions from here have outdated. */
  private readonly made = new Map<AiTaskCategory, { newest: string; outdated: string[] }>();

  /**
   * `complete` gets the version to name for a card that shows `shown`, and returns nothing if there
   * was nothing to complete.
   */
  inTurn(
    category: AiTaskCategory,
    shown: string,
    complete: (version: string) => Promise<Completed | undefined>,
  ): Promise<Completed | undefined> {
    const turn = this.turnAfter(this.last.get(category));
    const answer = turn.then(async () => {
      const own = this.made.get(category);
      const completed = await complete(own?.outdated.includes(shown) ? own.newest : shown);
      if (completed) this.note(category, completed);
      return completed;
    });
    this.last.set(category, { turn, answer: answer.catch(() => {}) });
    return answer;
  }

  private async turnAfter(before: Sent | undefined): Promise<void> {
    await before?.turn;
    if (before) await Promise.race([before.answer, sleep(PATIENCE_MS)]);
  }

  /** The server accepted the entry's version, so nothing else had changed since. */
  private note(category: AiTaskCategory, { entry, result }: Completed): void {
    const { snapshotVersion: named } = entry;
    const own = this.made.get(category);
    const earlier = own?.newest === named ? own.outdated : [];
    this.made.set(category, { newest: result.snapshotVersion, outdated: [...earlier, named] });
  }
}
