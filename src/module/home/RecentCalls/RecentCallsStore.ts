/*
 * Holds the filters of the call list and sends the requests for its pages. The tab and the search
 * text are observable, so a view can follow them; formData reads both at the time it is called,
 * and executeRequest passes the parameters it is given on to the server.
 */
import { action, makeObservable, observable } from "mobx";
import { ECallType } from "@/core/enums/callType";
import { ListBaseStore, type ListedRow, type PageRequest } from "@/core/list/ListBaseStore";
import { callRecordsRequest } from "@/session/api/workphone";
import { CommonStore } from "@/session/commonStore";

export interface CallRecord extends ListedRow {
  id: number | string;
  phoneNumber?: string | null;
  callType: ECallType;
  callDate?: string | null;
  /** Seconds. */
  duration?: number | null;
  /** The business system's customer behind the number. */
  customerInfo?: { name?: string | null; tags?: string[][] | null } | null;
  description?: string | null;
  /** Where the number is registered. */
  phoneLocation?: string | null;
}

/** The calls of this work phone, as the server keeps them. */
export class RecentCallsStore extends ListBaseStore<CallRecord> {
  searchText = "";
  callType = ECallType.ALL;
  readonly callTabs = [
    { title: "所有通话", key: ECallType.ALL },
    { title: "未接来电", key: ECallType.MISSED },
  ];

  constructor() {
    super();
    // The members are listed by hand because MobX's makeAutoObservable refuses a class that has a
    // superclass.
    makeObservable(this, { searchText: observable, callType: observable, setCallTab: action });
  }

  /**
   * Changes the filter only; nothing is requested here.
   */
  setCallTab(callType: ECallType): void {
    this.callType = callType;
  }

  override formData() {
    const { callType, searchText: searchKey } = this;
    return { phoneSn: CommonStore.phoneSn, callType, searchKey };
  }

  override executeRequest(params: PageRequest) {
    return callRecordsRequest<{ rows: CallRecord[]; total: number }>(params);
  }
}
