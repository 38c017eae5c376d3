import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { asId, asPage, asText, type Id, required } from "@/core/reading/answer";
import { isId } from "@/core/reading/ids";
import { withData } from "@/session/api/request";
import { fetchWxCustomerContacts } from "@/session/api/workphone";
import { type ChatNeeds, ChatRecordStore } from "../ChatRecordStore";

/** The chat of one staff account with the contact. */
export interface ChatTab {
  /** The contact's id under that account, as it came. */
  id: Id;
  /** `id` as a string: the page and the server may each send a number or a string. */
  key: string;
  title: string;
}

const CURRENT_ACCOUNT = "当前微信";

const PAGING: Partial<ChatNeeds> = { pageSize: 50, olderCursorOf: (page) => page.nextCursor };

const readAccounts = asPage({
  wxContactId: required(asId),
  staffName: asText,
  wxUserName: asText,
});

/** One tab, or none if the id isn't a positive integer. */
const tabsOf = (id: Id | undefined, title: string): ChatTab[] =>
  id !== undefined && isId(String(id)) ? [{ id, key: String(id), title }] : [];

/** The staff accounts that hold one contact, and the chat of the chosen one. */
export class ChatModalStore {
  tabs: ChatTab[] = [];
  /** Each choice of a tab has a store of its own, so no answer can land in another's chat. */
  chat: ChatRecordStore | undefined = undefined;
  private accountsFailed = false;
  private readonly loads = new LatestLoads();

  constructor(private readonly fetchAccounts = fetchWxCustomerContacts) {
    makeAutoObservable<this, "loads" | "fetchAccounts">(
      this,
      { tabs: observableRef, chat: observableRef, loads: false, fetchAccounts: false },
      { autoBind: true },
    );
  }

  get currentKey(): string | undefined {
    return this.chat && String(this.chat.wxContactId);
  }

  get failed(): boolean {
    return this.accountsFailed || this.chat?.loadFailed === true;
  }

  /** `id` is the contact under the account that the page shows. */
  async open(wxUserId: Id, id: Id | undefined): Promise<void> {
    this.dispose();
    const load = this.loads.begin();
    const answer = await this.fetchAccounts({ contactWxUserId: wxUserId })
      .then(withData(readAccounts))
      .catch(() => undefined);
    if (load.late) return;
    runInAction(() => {
      this.accountsFailed = !answer;
      if (!answer) return;
      const listed = answer.data.rows.flatMap((row) =>
        tabsOf(row.wxContactId, row.staffName || row.wxUserName || CURRENT_ACCOUNT),
      );
      this.tabs = listed.length > 0 ? listed : tabsOf(id, CURRENT_ACCOUNT);
      const first = this.tabs.find(({ key }) => key === String(id)) ?? this.tabs[0];
      if (first) this.choose(first);
    });
  }

  choose(tab: ChatTab): void {
    if (tab.key === this.currentKey) return;
    this.chat?.dispose();
    this.chat = new ChatRecordStore(tab.id, undefined, PAGING);
    void this.chat.reload();
  }

  /** Forgets the contact, and whatever is on its way. */
  dispose(): void {
    this.loads.dispose();
    this.chat?.dispose();
    this.chat = undefined;
    this.tabs = [];
    this.accountsFailed = false;
  }
}
