import { action, makeObservable, observable } from "mobx";
import { ECallType } from "@/core/enums/callType";
import { ListBaseStore, type ListedRow, type PageRequest } from "@/core/list/ListBaseStore";
import {
  asDate,
  asId,
  asList,
  asNumber,
  asOptionalRecord,
  asPage,
  asText,
  type Checked,
  withDefault,
} from "@/core/reading/answer";
import { withData } from "@/session/api/request";
import { callRecordsRequest } from "@/session/api/workphone";
import { CommonStore } from "@/session/commonStore";

/** Tags come in groups; one that comes alone is a group of its own. */
function asTagGroup(value: unknown): string[] | undefined {
  const tags = asList(asText)(Array.isArray(value) ? value : [value]);
  return tags.length > 0 ? tags : undefined;
}

const callPage = asPage({
  id: asId,
  phoneNumber: asText,
  callType: withDefault(asNumber, ECallType.OTHER),
  callDate: asDate,
  /** Seconds. */
  duration: asNumber,
  /** The business system's customer behind the number. */
  customerInfo: asOptionalRecord({ name: asText, tags: asList(asTagGroup) }),
  description: asText,
  /** Where the number is registered. */
  phoneLocation: asText,
});

export type CallRecord = Checked<typeof callPage>["rows"][number] & ListedRow;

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
    makeObservable(this, { searchText: observable, callType: observable, setCallTab: action });
  }

  setCallTab(callType: ECallType): void {
    this.callType = callType;
  }

  override formData() {
    const { callType, searchText: searchKey } = this;
    return { phoneSn: CommonStore.phoneSn, callType, searchKey };
  }

  override executeRequest(params: PageRequest) {
    return callRecordsRequest(params).then(withData(callPage));
  }
}
