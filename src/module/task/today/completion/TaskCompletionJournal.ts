import { randomUUID } from "@/core/platform/random";
import { deviceStorage } from "@/core/platform/storage";
import type { DeviceStorage } from "@/core/platform/types";
import { isPositiveWhole, isTrimmedText } from "@/core/reading/answer";
import { isUuid } from "@/core/reading/ids";
import { JOURNAL_LIMIT, openJournal } from "@/core/storage/journal";
import { sha256Hex } from "@/core/text/sha256";
import {
  completionRequestHash,
  isManagedRequest,
  isReceiptOfManaged,
  isReceiptOfSnapshot,
  isSoundEntry,
  type ManagedEntry,
  type PendingCompletionEntry,
  type SnapshotEntry,
  snapshotCompletionIdentity,
  snapshotCompletionRequestHash,
  subjectOf,
} from "./completionEntry";

type Problem =
  | "IDENTITY_UNAVAILABLE"
  | "JOURNAL_INVALID"
  | "REQUEST_INVALID"
  | "JOURNAL_FULL"
  | "KEY_INVALID"
  | "RECEIPT_NOT_TERMINAL"
  | "RECEIPT_MISMATCH";

export class CompletionJournalError extends Error {
  override name = "CompletionJournalError";

  constructor(readonly code: `TASK_COMPLETION_${Problem}`) {
    super("任务处理记录暂不可用，请稍后重试");
  }
}

function fail(problem: Problem): never {
  throw new CompletionJournalError(`TASK_COMPLETION_${problem}`);
}

type CompletionStorage = Pick<DeviceStorage, "getItem" | "setItem">;

/** Not the cached `appStorage`: an entry counts only once it is on the phone. */
export const defaultTaskCompletionStorage = (): CompletionStorage => deviceStorage;

interface JournalOptions {
  /** From `completionActorScope`: one employee on one work phone, across sessions. */
  actorScope: string;
  storage?: CompletionStorage;
  createKey?: () => string;
}

type Receipt = Readonly<Record<string, unknown>>;
type Schema = PendingCompletionEntry["schemaVersion"];

/**
 * The completions whose outcome isn't known yet. An entry is written before its request leaves and
 * stays until the server has said what became of its key. Entries never expire, and a damaged
 * journal is never repaired: a fresh key could complete a task twice.
 */
export class TaskCompletionJournal {
  readonly storageKey: string;
  readonly snapshotStorageKey: string;
  private readonly actorScope: string;
  private readonly createKey: () => string;
  private readonly lists: Record<Schema, ReturnType<typeof openJournal<PendingCompletionEntry>>>;

  constructor(options: JournalOptions) {
    const {
      actorScope,
      storage = defaultTaskCompletionStorage(),
      createKey = randomUUID,
    } = options;
    if (!isTrimmedText(actorScope, 512)) fail("IDENTITY_UNAVAILABLE");
    this.actorScope = actorScope;
    this.createKey = createKey;
    const digest = sha256Hex(actorScope);
    this.storageKey = `@workphone/pending-completion/v1/${digest}`;
    this.snapshotStorageKey = `@workphone/pending-completion/snapshot-v1/${digest}`;
    const open = (key: string, schema: Schema) =>
      openJournal<PendingCompletionEntry>(key, {
        storage,
        chain: this.storageKey,
        damaged: () => fail("JOURNAL_INVALID"),
        check(entries) {
          const isSound = (one: PendingCompletionEntry) =>
            isSoundEntry(one, actorScope) && one.schemaVersion === schema;
          if (!entries.every(isSound)) fail("JOURNAL_INVALID");
        },
      });
    this.lists = { 1: open(this.storageKey, 1), 2: open(this.snapshotStorageKey, 2) };
  }

  /** The managed entries, then the snapshot entries, each kind oldest first. */
  pending(): Promise<PendingCompletionEntry[]> {
    return this.serial(() => this.read());
  }

  /** If the task has an entry already, returns that one, with its own version, key and hash. */
  async prepare(taskRef: string, visibleVersion: string) {
    if (!isManagedRequest(taskRef, visibleVersion)) fail("REQUEST_INVALID");
    return this.enter<ManagedEntry>({
      schemaVersion: 1,
      ...this.origin(),
      taskRef,
      visibleVersion,
      idempotencyKey: this.createKey(),
      requestHash: completionRequestHash(taskRef, visibleVersion),
    });
  }

  async prepareSnapshot(opportunityId: number, snapshotVersion: string) {
    const identity = snapshotCompletionIdentity(snapshotVersion);
    if (!isPositiveWhole(opportunityId) || !identity) return fail("REQUEST_INVALID");
    return this.enter<SnapshotEntry>({
      schemaVersion: 2,
      protocol: "SNAPSHOT_V1",
      ...this.origin(),
      opportunityId,
      snapshotVersion,
      businessDate: identity.businessDate,
      idempotencyKey: this.createKey(),
      requestHash: snapshotCompletionRequestHash(opportunityId, snapshotVersion),
    });
  }

  async settle(receipt: Receipt): Promise<void> {
    if (receipt.status !== "COMMITTED" && receipt.status !== "REJECTED") {
      fail("RECEIPT_NOT_TERMINAL");
    }
    await this.remove(
      receipt,
      (one) => one.schemaVersion === 1 && isReceiptOfManaged(receipt, one),
    );
  }

  async settleSnapshot(receipt: Receipt): Promise<void> {
    if (receipt.status !== "COMMITTED" || receipt.protocol !== "SNAPSHOT_V1") {
      fail("RECEIPT_NOT_TERMINAL");
    }
    await this.remove(
      receipt,
      (one) => one.schemaVersion === 2 && isReceiptOfSnapshot(receipt, one),
    );
  }

  /**
   * For an entry whose version the server has refused, and whose key it then didn't know. Versions
   * only rise, so a copy of the request that is still on its way is refused too.
   */
  discardOutdated({ idempotencyKey, requestHash }: SnapshotEntry): Promise<void> {
    return this.remove({ idempotencyKey }, (one) => one.requestHash === requestHash);
  }

  private origin() {
    const { actorScope } = this;
    return { state: "PENDING", createdAt: new Date().toISOString(), actorScope } as const;
  }

  private enter<Entry extends PendingCompletionEntry>(entry: Entry) {
    return this.serial(async () => {
      const entries = await this.read();
      const known = entries.find((one): one is Entry => subjectOf(one) === subjectOf(entry));
      if (known) return { operation: known, existing: true };
      if (entries.length >= JOURNAL_LIMIT) fail("JOURNAL_FULL");
      const key = entry.idempotencyKey;
      if (!isUuid(key) || entries.some((one) => one.idempotencyKey === key)) fail("KEY_INVALID");
      await this.write(entry.schemaVersion, [...entries, entry]);
      return { operation: entry, existing: false };
    });
  }

  /** A key that has gone was settled by somebody else, such as the recovery. */
  private remove({ idempotencyKey }: Receipt, fits: (entry: PendingCompletionEntry) => boolean) {
    return this.serial(async () => {
      const entries = await this.read();
      const entry = entries.find((one) => one.idempotencyKey === idempotencyKey);
      if (!entry) return;
      if (!fits(entry)) fail("RECEIPT_MISMATCH");
      const others = entries.filter((one) => one !== entry);
      await this.write(entry.schemaVersion, others);
    });
  }

  private serial<T>(operation: () => Promise<T>): Promise<T> {
    return this.lists[1].step(operation);
  }

  private async read(): Promise<PendingCompletionEntry[]> {
    const entries = (await Promise.all([this.lists[1].read(), this.lists[2].read()])).flat();
    const areDistinct = (names: string[]) => new Set(names).size === entries.length;
    const isSound =
      entries.length <= JOURNAL_LIMIT &&
      areDistinct(entries.map(subjectOf)) &&
      areDistinct(entries.map((one) => one.idempotencyKey));
    return isSound ? entries : fail("JOURNAL_INVALID");
  }

  private write(schema: Schema, entries: PendingCompletionEntry[]): Promise<void> {
    return this.lists[schema].write(entries.filter((one) => one.schemaVersion === schema));
  }
}
