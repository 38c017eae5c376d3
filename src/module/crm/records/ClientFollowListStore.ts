/*
 * Loads follow records page by page and applies edits to them. The page type selects the endpoint
 * for reading and for commenting, and rows from either end up as the same kind of record. An edit
 * doesn't reload the list: `change` builds a new record and puts it in the place of the old one,
 * from which `days` is grouped anew.
 */
import { computed, makeObservable } from "mobx";
import { getGroupedData } from "@/core/date/dayGroups";
import { nowUtils } from "@/core/date/now";
import { ListBaseStore, type PageRequest, sentPage } from "@/core/list/ListBaseStore";
import { asPage, type Id, isRecord } from "@/core/reading/answer";
import {
  addFollowComment,
  addServeComment,
  fetchFollowLogs,
  updateFollowContent,
} from "@/session/api/gateway";
import { accepted, withData } from "@/session/api/request";
import { contactUserlist } from "@/session/api/workphone";
import { CommonStore } from "@/session/commonStore";
import { EPageType } from "@/session/enums/contacts";
import { openOnlyPlayer } from "../list/openPlayer";
import { type FollowRecord, fromServiceRecord, RECORD_FIELDS, readRecord } from "./followRecord";

const readPage = withData(asPage(RECORD_FIELDS));

/** The follow records of one customer, or those of opportunities. */
export class ClientFollowListStore extends ListBaseStore<FollowRecord> {
  readonly formalUserId: Id | undefined;

  constructor(
    readonly pageType = EPageType.POTENTIAL,
    formalUserId?: Id,
  ) {
    super();
    // `||` also turns 0 or an empty id into undefined, so `formData` then sends no customer at
    // all.
    this.formalUserId = formalUserId || undefined;
    // Caches the groups while they are observed. A plain getter would return new ones on each read
    // and defeat the screen's `useMemo`.
    makeObservable(this, { days: computed });
  }

  get isPageTypeBusiness(): boolean {
    return this.pageType === EPageType.POTENTIAL;
  }

  /** The rows under the name of their day. */
  get days() {
    return getGroupedData<FollowRecord>(this.dataSource);
  }

  override formData() {
    return this.formalUserId ? { formalUserId: this.formalUserId } : {};
  }

  override async executeRequest(jsonParam: PageRequest) {
    if (this.isPageTypeBusiness) return readPage(await fetchFollowLogs(jsonParam));
    const answer = readPage(await contactUserlist(jsonParam));
    const rows = answer.data.rows.map(fromServiceRecord);
    // `sentPage` is given the answer as it was read, before the rows were converted.
    return { ...answer, data: { ...answer.data, rows }, sent: sentPage(answer) };
  }

  /** `isSaved`: another screen has already sent the comment, so only the row changes. */
  async setComment(id: Id, content: string, isSaved = false, extra?: object): Promise<void> {
    // A function rather than a value, because the row may be replaced while the request is under
    // way and has to be looked up again afterwards.
    const commentsOfRow = () => this.datas.get(String(id))?.commentList;
    const countSame = () => commentsOfRow()?.filter((one) => one.content === content).length ?? 0;
    // The same text may have been written before, so finding it proves nothing. With one "ok"
    // already there, `before` is 1, and a count of 2 after the request means that a refresh has
    // brought the new one.
    const before = countSame();
    if (!isSaved) {
      const send = this.isPageTypeBusiness ? addFollowComment : addServeComment;
      accepted(await send({ id, commentContent: content, ...extra }));
    }
    const { staffName, staffId } = CommonStore.user ?? {};
    const comment = { content, staffName, staffId, createdDate: nowUtils.currentTime() };
    const comments = commentsOfRow();
    // A refresh may have brought the comment before the answer came.
    const isShown = countSame() > before;
    // If the row is gone or has no comment list, `comments` is undefined and nothing is appended.
    this.change(id, {
      commentList: comments && (isShown ? comments : [...comments, comment]),
      ...extra,
    });
  }

  /** Unless `isSaved`, the server's answer is used instead of `extra`. */
  async setFollowContent(id: Id, followContent: string, isSaved = false, extra?: object) {
    const fields = isSaved
      ? extra
      : accepted(await updateFollowContent({ id, followContent })).data;
    // The fields come after the typed text, so a `followContent` among them wins. An answer that
    // isn't a record adds nothing.
    this.change(id, { followContent, ...(isRecord(fields) && fields) });
  }

  openPlayer(id: Id): void {
    openOnlyPlayer(this, id);
  }

  expand(id: Id): void {
    this.change(id, { isExpanded: true });
  }

  dispose(): void {
    this.loads.dispose();
  }

  private change(id: Id, fields: object): void {
    // Keys are strings, so the ids 7 and "7" find the same row. A row that has left the list
    // meanwhile is skipped without an error.
    const row = this.datas.get(String(id));
    // The id is put last so that `fields` can't change it and the new record replaces the right
    // row.
    if (row) this.replaceOne(readRecord({ ...row, ...fields, id: row.id }));
  }
}
