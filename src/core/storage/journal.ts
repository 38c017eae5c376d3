import { inTurn } from "../async/inTurn";
import { deviceStorage } from "../platform/storage";
import type { DeviceStorage } from "../platform/types";

/** Entries that a journal holds at most; a longer list counts as damaged. */
export const JOURNAL_LIMIT = 1000;

/** A copy that equals what a later read gives. */
export const asStored = <T>(value: T): T => JSON.parse(JSON.stringify(value));

interface JournalRules<Entry> {
  /**
   * Handles a stored string that isn't a list of at most 1000 entries: throws the feature's own
   * error, so that nothing is overwritten, or returns the entries to go on with. The cause is the
   * parser's error, if the string couldn't be parsed.
   */
  damaged(cause: unknown): Entry[];
  /** Throws the feature's own error when an entry breaks a rule. */
  check?(entries: Entry[]): void;
  storage?: Pick<DeviceStorage, "getItem" | "setItem">;
  /** Journals with the same chain take turns; by default each has its own. */
  chain?: string;
}

/**
 * A list in the phone's storage that outlives a crash: writes whose outcome isn't known yet, kept
 * until the server's receipt settles them. It holds nothing in memory, so any number of journals
 * may be open under one key, and callers may change what it returns.
 *
 *     await journal.step(async () => {
 *       const entries = await journal.read();
 *       await journal.write([...entries, entry]);
 *     });
 */
export function openJournal<Entry>(
  key: string,
  { damaged, check, storage = deviceStorage, chain = key }: JournalRules<Entry>,
) {
  return {
    /** Everything that reads and then writes runs in one step. */
    step: <T>(work: () => Promise<T>): Promise<T> => inTurn(chain, work),

    async read(): Promise<Entry[]> {
      const text = await storage.getItem(key);
      if (text === null) return [];
      let stored: unknown;
      let cause: unknown;
      try {
        stored = JSON.parse(text);
      } catch (error) {
        cause = error;
      }
      if (!Array.isArray(stored) || stored.length > JOURNAL_LIMIT) return damaged(cause);
      check?.(stored);
      return stored;
    },

    write: (entries: readonly Entry[]): Promise<void> =>
      storage.setItem(key, JSON.stringify(entries)),
  };
}
