import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { RefreshState } from "@/core/list/refreshState";
import type { Id } from "@/core/reading/answer";
import { isId64 } from "@/core/reading/ids";
import { type ChatRecordQuery, getChatRecords } from "@/session/api/bff/chatRecords";
import { withData } from "@/session/api/request";
import {
  type ChatRecordMessage,
  type ChatRecordPage,
  mergeUniqueMessages,
  readChatPage,
} from "./messages";

const { Idle, HeaderRefreshing, FooterRefreshing, NoMoreData, Failure } = RefreshState;

export const CHAT_RECORD_PAGE_SIZE = 30;

export interface ChatNeeds {
  pageSize: number;
  olderCursorOf(page: ChatRecordPage): string | undefined;
  request: typeof getChatRecords<{ msgId: string }>;
}

const USUAL: ChatNeeds = {
  pageSize: CHAT_RECORD_PAGE_SIZE,
  olderCursorOf: (page) => page.olderCursor ?? page.nextCursor,
  request: getChatRecords,
};

type Place = Pick<ChatRecordQuery, "anchorMsgId" | "beforeMsgId" | "afterMsgId">;

/**
 * The chat with one contact, page by page: back from its newest message, or both ways from an
 * anchor. Loads never throw: the fields say what happened, and a failure keeps the messages.
 */
export class ChatRecordStore {
  readonly anchorMessageId: string | undefined;
  /** The newest first. */
  messages: ChatRecordMessage[] = [];
  /** Of the first page and the older ones. */
  refreshState = Idle;
  olderCursor: string | undefined = undefined;
  newerCursor: string | undefined = undefined;
  /** Unset without an anchor, and before the first answer. */
  anchorFound: boolean | undefined = undefined;
  /** The first page is loading, and there is nothing to show yet. */
  loading = false;
  /** The first page has failed to load, and there is nothing to show. */
  loadFailed = false;
  newerLoading = false;
  newerLoadFailed = false;
  /** How many first pages have come. Each replaces all that was held, and the list starts over. */
  firstPages = 0;

  private readonly loads = new LatestLoads();
  private readonly needs: ChatNeeds;

  constructor(
    readonly wxContactId: Id,
    anchor?: unknown,
    needs: Partial<ChatNeeds> = {},
  ) {
    this.anchorMessageId = isId64(anchor) ? anchor : undefined;
    this.needs = { ...USUAL, ...needs };
    makeAutoObservable<this, "loads" | "needs">(
      this,
      {
        messages: observableRef,
        wxContactId: false,
        anchorMessageId: false,
        loads: false,
        needs: false,
      },
      { autoBind: true },
    );
  }

  get isAnchorMode(): boolean {
    return this.anchorMessageId !== undefined;
  }

  /** The older name of `olderCursor`. */
  get nextCursor(): string | undefined {
    return this.olderCursor;
  }

  get anchorUnavailable(): boolean {
    return this.anchorFound === false;
  }

  get hasNewer(): boolean {
    return this.newerCursor !== undefined;
  }

  /** Counted from the newest message; -1 when the anchor isn't held. */
  get anchorIndex(): number {
    if (!this.isAnchorMode) return -1;
    return this.messages.findIndex(({ msgId }) => msgId === this.anchorMessageId);
  }

  async reload(): Promise<void> {
    if (this.loading) return;
    const load = this.loads.begin();
    this.loading = this.messages.length === 0;
    this.loadFailed = false;
    this.newerLoading = false;
    this.newerLoadFailed = false;
    this.refreshState = HeaderRefreshing;
    const page = await this.fetch(this.isAnchorMode ? { anchorMsgId: this.anchorMessageId } : {});
    if (load.late) return;
    runInAction(() => {
      this.loading = false;
      this.loadFailed = !page && this.messages.length === 0;
      if (page) this.startWith(page);
      else this.refreshState = Failure;
    });
  }

  /** The next older page. */
  async loadMore(): Promise<void> {
    const cursor = this.olderCursor;
    if (!cursor || (this.refreshState !== Idle && this.refreshState !== Failure)) return;
    const load = this.loads.join();
    this.refreshState = FooterRefreshing;
    const page = await this.fetch({ beforeMsgId: cursor });
    if (load.late) return;
    runInAction(() => {
      if (!page) {
        this.refreshState = Failure;
        return;
      }
      this.messages = mergeUniqueMessages(this.messages, page.list);
      this.olderCursor = movedOn(this.needs.olderCursorOf(page), cursor);
      this.refreshState = this.computeOlderRefreshState(page.list.length, this.olderCursor);
    });
  }

  async loadNewer(): Promise<void> {
    const cursor = this.newerCursor;
    if (!cursor || this.newerLoading || this.loading) return;
    const load = this.loads.join();
    this.newerLoading = true;
    this.newerLoadFailed = false;
    const page = await this.fetch({ afterMsgId: cursor });
    if (load.late) return;
    runInAction(() => {
      this.newerLoading = false;
      this.newerLoadFailed = !page;
      if (!page) return;
      this.messages = mergeUniqueMessages(page.list, this.messages);
      this.newerCursor = movedOn(page.newerCursor, cursor);
    });
  }

  /** The user pulls at the newest end. */
  refresh(): Promise<void> {
    return this.isAnchorMode ? this.loadNewer() : this.reload();
  }

  /** After a failure. Where there is no older page, it was the pull that failed. */
  retry(): Promise<void> {
    return this.olderCursor ? this.loadMore() : this.reload();
  }

  dispose(): void {
    this.loads.dispose();
    this.loading = false;
  }

  /** Returns undefined if the request fails. */
  private async fetch(place: Place): Promise<ChatRecordPage | undefined> {
    const { request, pageSize } = this.needs;
    try {
      const answer = await request({ wxContactId: this.wxContactId, ...place, pageSize });
      return withData(readChatPage)(answer).data;
    } catch {
      return undefined;
    }
  }

  private startWith(answer: ChatRecordPage): void {
    if (this.isAnchorMode) {
      this.anchorFound =
        answer.anchorFound === true &&
        answer.list.some(({ msgId }) => msgId === this.anchorMessageId);
    }
    // Any other part of the chat would be mistaken for the one asked for.
    const page: ChatRecordPage = this.anchorUnavailable ? { list: [] } : answer;
    this.firstPages += 1;
    this.messages = mergeUniqueMessages(page.list, []);
    this.olderCursor = this.needs.olderCursorOf(page);
    this.newerCursor = this.isAnchorMode ? page.newerCursor : undefined;
    // The stretch round an anchor may be short although there is more before it.
    const { olderCursor, isAnchorMode } = this;
    this.refreshState = this.computeOlderRefreshState(page.list.length, olderCursor, isAnchorMode);
  }

  /** Whether an older page may be asked for after one of this size. */
  computeOlderRefreshState(size: number, cursor: string | undefined, mayBeShort = false) {
    return cursor && (mayBeShort || size >= this.needs.pageSize) ? Idle : NoMoreData;
  }
}

/** A cursor that comes back as it was sent would ask for the same page for ever. */
const movedOn = (cursor: string | undefined, sent: string) =>
  cursor === sent ? undefined : cursor;
