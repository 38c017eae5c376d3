import { asRecord, asText, asTextOrEmpty, maybe, text, withDefault } from "@/core/reading/answer";

/** What visits read of a rule card. Cards carry their ids as numbers; payloads want texts. */
export const readRuleCard = asRecord({
  wxContactId: asTextOrEmpty,
  customerId: asText,
  nickname: asText,
  bizData: asRecord({ suggestedReply: withDefault(maybe(text), "") }),
});
