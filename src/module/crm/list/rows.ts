import type { ListedRow } from "@/core/list/ListBaseStore";
import {
  asDate,
  asFlag,
  asId,
  asList,
  asNumber,
  asOptionalRecord,
  asText,
  type Checked,
  type record,
  required,
} from "@/core/reading/answer";

// The fields that the lists' cards read, as tables for `asPage`.

export type RowOf<Fields extends Parameters<typeof record>[0]> = Checked<
  ReturnType<typeof record<Fields>>
>;

export const TAG_FIELDS = {
  intention: asId,
  /** The product lines that the customer holds, and those of them that it uses. */
  sysTypeNames: asList(asText),
  activeSysTypeNames: asList(asText),
  bizTypeName: asText,
  industryNames: asList(asText),
};
export type TagFields = RowOf<typeof TAG_FIELDS>;

/** Who the follow-up was assigned to, and the deadline. */
const assignInfo = asOptionalRecord({ staffName: asText, deadLine: asDate });

export const OPPORTUNITY_FIELDS = {
  id: required(asId),
  dimension: asId,
  scSourceId: asId,
  name: asText,
  intention: asId,
  bizType: asText,
  /** Names, joined by ",". */
  industry: asText,
  createdByName: asText,
  lastFollowDate: asDate,
  assignInfo,
};
export type OpportunityRow = RowOf<typeof OPPORTUNITY_FIELDS> & ListedRow;

/** An empty figure becomes null: the card leaves out only figures that the row doesn't have. */
const figure = (value: unknown) => (value === undefined ? undefined : (asNumber(value) ?? null));

export const CUSTOMER_FIELDS = {
  ...TAG_FIELDS,
  id: required(asId),
  name: asText,
  city: asText,
  avatar: asText,
  isCollected: asFlag,
  belongStaffName: asText,
  lastServeDate: asDate,
  revenueLevel: figure,
  receiptActiveLevel: figure,
  deviceNum: figure,
  activeDeviceNum: asNumber,
  supplierLevel: figure,
  companySupplierRatio: asNumber,
  electronSupplierRatio: asNumber,
  clerkNum: figure,
  owingGoods: figure,
  assignInfo,
};
export type CustomerRow = RowOf<typeof CUSTOMER_FIELDS> & ListedRow;
