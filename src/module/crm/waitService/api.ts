import {
  asDate,
  asFlag,
  asId,
  asNumber,
  asPage,
  asRecord,
  asRows,
  asText,
  type Id,
  required,
} from "@/core/reading/answer";
import {
  fetchInactiveList,
  fetchServedList,
  fetchToJoinList,
  fetchToServeList,
  getFormalUserBySn,
} from "@/session/api/gateway";
import { accepted, withData } from "@/session/api/request";
import { waitServicePanelEnum } from "@/session/enums/formalCustomer";
import { type RowOf, TAG_FIELDS } from "../list/rows";

const FIELDS = {
  ...TAG_FIELDS,
  /** The customer's id, or that of a record about the customer in `formalUserId`. */
  id: required(asId),
  formalUserId: asId,
  name: asText,
  inactiveDays: asNumber,
  addressList: asRows({ detailAddress: asText }),
  activeDeviceNum: asNumber,
  deviceNum: asNumber,
  lastLoginTime: asDate,
  lastUseTime: asDate,
  belongStaffName: asText,
  serveStaffName: asText,
  serveDate: asDate,
  nextServeDate: asDate,
  serveContent: asText,
  canScanCode: asFlag,
  audioId: asText,
  audioDuration: asNumber,
};

export type WaitingRow = RowOf<typeof FIELDS> & {
  /** Its recording's player is open. */
  showPlay?: boolean;
};

export const customerIdOf = ({ formalUserId, id }: Pick<WaitingRow, "formalUserId" | "id">): Id =>
  formalUserId ?? id;

const LISTS = {
  [waitServicePanelEnum.waitFollow]: fetchToServeList,
  [waitServicePanelEnum.waitHandover]: fetchToJoinList,
  [waitServicePanelEnum.valid]: fetchInactiveList,
  [waitServicePanelEnum.served]: fetchServedList,
};

export const fetchWaiting = (tab: waitServicePanelEnum, fields: object) =>
  LISTS[tab](fields).then(withData(asPage(FIELDS)));

/** The customer whose shop has this patrol code; without an id when there is none. */
export async function fetchFormalUserBySn(sn: string | number) {
  const { data } = accepted(await getFormalUserBySn({ sn }));
  return asRecord({ id: asId })(data);
}
