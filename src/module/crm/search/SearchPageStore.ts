/*
 * Holds the state of a quick search: the text in the field, the keyword that the results belong
 * to, and the recent keywords. Typing changes the text alone; `search` switches to the results,
 * and a load with reset then fixes the keyword for all pages that follow. Each request that goes
 * out also moves its keyword to the front of the history. The history is kept in memory first and
 * then saved under the account that was current when the store was created.
 */
import { action, actionBound, makeObservable, observable, observableRef, runInAction } from "mobx";
import { ListBaseStore, type PageAnswer, type PageRequest } from "@/core/list/ListBaseStore";
import { logFailure } from "@/core/log/failure";
import { asId, asList, asPage, asText, filledText } from "@/core/reading/answer";
import { appStorage } from "@/core/storage/appStorage";
import { getR1CustomerListPage } from "@/session/api/customerRoutes";
import { startRequest, withData, withoutSession } from "@/session/api/request";
import { CommonStore } from "@/session/commonStore";
import { FormalScopeEnum } from "@/session/enums/formalCustomer";
import { referenceAccountKey } from "@/session/identity";
import type { RowOf } from "../list/rows";
import type { IFilterData } from "../taskEnums";
import { searchApiOpts } from "./searchKeys";

const HISTORY_LENGTH = 5;

const FIELDS = { id: asId, keyName: asText, name: asText, customerName: asText };
/** It also has the field that `keyName` names. */
export type SearchRow = RowOf<typeof FIELDS> & Record<string, unknown>;

/** Quick search for a keyword, with the last few as its history. */
export class SearchPageStore extends ListBaseStore<SearchRow> {
  /** The text in the search field. */
  searchValue = "";
  /**
   * Newest first, without duplicates. It is observed by reference, so it has to be replaced, not
   * changed in place.
   */
  searchHistoryList: string[] = [];
  showResult = false;
  /** Each employee who uses this phone has a history of their own. */
  private readonly history = {
    key: "searchHistory",
    id: referenceAccountKey(CommonStore.user),
  };
  /** The keyword of the current results: their next page mustn't use text typed since. */
  private searched = "";

  constructor(
    private readonly searchApiKey: string = searchApiOpts.business,
    private readonly searchProps: IFilterData = {},
  ) {
    super();
    makeObservable<SearchPageStore>(this, {
      searchValue: observable,
      searchHistoryList: observableRef,
      showResult: observable,
      type: actionBound,
      search: action,
      pushSearchHistory: action,
      clearHistory: actionBound,
    });
  }

  /**
   * Emptying the field takes the results away at once; any other text leaves them until the next
   * search.
   */
  type(text: string): void {
    this.searchValue = text;
    if (!text) this.showResult = false;
  }

  /** Shows the results, which the screen then loads. False if there is no keyword. */
  search(text: string): boolean {
    this.searchValue = text;
    this.showResult = text !== "";
    return this.showResult;
  }

  override load(reset?: boolean, pageNo?: number) {
    // Just a reset takes over the typed text. With "139" searched and "1390" typed since, page 2
    // still asks for "139".
    if (reset) this.searched = this.searchValue;
    return super.load(reset, pageNo);
  }

  /**
   * searchProps are spread last, so a `scope` among them replaces the one for quick search.
   */
  override formData(): IFilterData {
    return {
      searchKeyWord: this.searched,
      searchToken: this.searched,
      scope: FormalScopeEnum.quickSearch,
      ...this.searchProps,
    };
  }

  override async executeRequest(request: PageRequest): Promise<PageAnswer<SearchRow>> {
    // An empty keyword counts as a success without rows, and stays out of the history.
    if (!this.searched) return { code: 0 };
    this.pushSearchHistory(this.searched);
    const answer =
      this.searchApiKey === searchApiOpts.formal
        ? getR1CustomerListPage({ ...request, searchToken: this.searched })
        : startRequest(withoutSession.readFrom, { apiKey: this.searchApiKey, jsonParam: request });
    return answer.then(withData(asPage(FIELDS)));
  }

  async getSearchHistory(): Promise<void> {
    // If reading fails, the list in memory stands in for the stored one, so it stays as it was.
    const stored: unknown = await appStorage.load(this.history).catch(() => this.searchHistoryList);
    // After an await the code is no longer inside an action, so the change needs one of its own.
    // What was stored is checked again and freed of duplicates.
    runInAction(() => {
      this.searchHistoryList = [...new Set(asList(filledText)(stored))];
    });
  }

  /**
   * A known text moves to the front: "a" pushed onto [b, a] gives [a, b]. Beyond HISTORY_LENGTH
   * the oldest drops out.
   */
  pushSearchHistory(text: string): void {
    const others = this.searchHistoryList.filter((one) => one !== text);
    this.keepHistory([text, ...others].slice(0, HISTORY_LENGTH));
  }

  clearHistory(): void {
    this.keepHistory([]);
  }

  /**
   * The screen sees the new list without waiting for storage. A failed save is logged and the list
   * in memory stays.
   */
  private keepHistory(texts: string[]): void {
    this.searchHistoryList = texts;
    appStorage
      .save({ ...this.history, data: texts })
      .catch((error) => logFailure("Search history", error));
  }

  dispose(): void {
    this.loads.dispose();
  }
}
