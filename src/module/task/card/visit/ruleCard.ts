import { asRecord, asText, asTextOrEmpty, maybe, text, withDefault } from "@/core/reading/answer";

/** What visits need from a rule card. Cards have numbers as ids; payloads need strings. */
export const readRuleCard = asRecord({
  wxContactId: asTextOrEmpty,
  customerId: asText,
  nickname: asText,
  bizData: asRecord({ suggestedReply: withDefault(maybe(text), "") }),
});
