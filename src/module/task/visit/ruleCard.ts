import { asRecord, asText, maybe, text, withDefault } from "@/core/reading/answer";

/** What visits read of a rule card. Cards carry their ids as numbers; payloads want texts. */
export const readRuleCard = asRecord({
  wxContactId: withDefault(asText, ""),
  customerId: asText,
  nickname: asText,
  bizData: asRecord({ suggestedReply: withDefault(maybe(text), "") }),
});
