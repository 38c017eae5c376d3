/*
 * Describes with one table of field readers how a contact is read, and derives the contact's type
 * from that table, so the two cannot drift apart.
 */
import {
  asDate,
  asId,
  asList,
  asOptionalRecord,
  asText,
  type Checked,
  maybe,
  type record,
  text,
} from "@/core/reading/answer";

/**
 * Shared by the contact and its two nested records, so WeChatContactsCard can read any of them
 * alike.
 */
const wxRecordFields = {
  nickName: asText,
  wxUserName: asText,
  avatar: maybe(text),
  lastMessageDate: asDate,
};

/** A WeChat contact as the workbench knows it. */
export const wxContactFields = {
  ...wxRecordFields,
  id: asId,
  wxUserId: asId,
  name: asText,
  mobile: asText,
  /** The last follow-up. */
  contactDate: asDate,
  wxContactInfo: asOptionalRecord(wxRecordFields),
  wxUserInfo: asOptionalRecord(wxRecordFields),
  customerInfo: asOptionalRecord({
    intention: asText,
    lastFollowDate: asDate,
    lastServeDate: asDate,
    tags: asList(asList(asText)),
  }),
};

export type WxContact = Checked<ReturnType<typeof record<typeof wxContactFields>>>;
