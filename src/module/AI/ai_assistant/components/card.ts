/*
 * Recognises an answer that is JSON of type "card" and gives it checked, typed fields.
 */
import { asRecord, asRows, asText, type Checked, required } from "@/core/reading/answer";
import { parseRecord } from "../../bot/jsonText";

const readCard = asRecord({
  // A missing title gets the default, while one that can't be read as text becomes empty.
  title: (title) => (title === undefined ? "商机创建完成" : (asText(title) ?? "")),
  rows: asRows({ name: asText, value: asText }),
  buttons: asRows({ name: required(asText), action: required(asText) }),
});

export type Card = Checked<typeof readCard>;

/** Reads an answer as a card; undefined if it isn't one. */
export function cardIn(answer: string): Card | undefined {
  const fields = parseRecord(answer);
  return fields?.type === "card" && fields.data ? readCard(fields) : undefined;
}
