/*
 * Draws one visit record as a card: its content, a caption line, and the feedback and problem
 * where there are any. Each button appears only if the record has the data its action needs, and
 * the press is handed to the VisitHistoryStore, which opens the chat or an inner sheet. The card
 * keeps no state of its own.
 */
import { observer } from "mobx-react-lite";
import { View } from "react-native";
import { Button } from "@/component/button/Button";
import { Text } from "@/component/Text";
import { formatPlanTime } from "../../plan/protocol/planTimes";
import { contactChannelLabel, contactResultLabel } from "../../visitModel/contactCodes";
import { purchaseStyles } from "../purchaseStyles";
import type { PurchaseActivityRecord } from "../visitRecord";
import type { VisitHistoryStore } from "./VisitHistoryStore";

interface RecordCardProps {
  store: VisitHistoryStore;
  record: PurchaseActivityRecord;
}

export const RecordCard = observer(({ store, record }: RecordCardProps) => {
  const { customerFeedback, problem, followupSubjectRef } = record;
  // The store shares one `loading` flag between pages and the reading of a record to correct. So
  // while one record is being fetched for correction, the buttons of the other cards rest too.
  const disabled = store.loading;
  return (
    <View testID="purchase-record" style={[purchaseStyles.section, purchaseStyles.card]}>
      <Text selectable style={purchaseStyles.body}>
        {record.content}
      </Text>
      <Text style={purchaseStyles.caption}>{recordCaption(record)}</Text>
      {!!customerFeedback && <Text style={purchaseStyles.body}>客户反馈：{customerFeedback}</Text>}
      {!!problem?.summary && <Text style={purchaseStyles.body}>待跟踪问题：{problem.summary}</Text>}
      <View style={purchaseStyles.links}>
        {record.contactChannel === "WECHAT" && !!record.anchorMessageId && (
          <Button text="查看实际聊天" disabled={disabled} onPress={() => store.openChat(record)} />
        )}
        {!!record.recordRevision && (
          <Button text="更正记录" disabled={disabled} onPress={() => store.edit(record)} />
        )}
        {!!followupSubjectRef && (
          <Button
            text="问题后续跟踪"
            disabled={disabled}
            onPress={() => store.followProblem(followupSubjectRef)}
          />
        )}
      </View>
    </View>
  );
});

/**
 * Joins what is known about the contact into one line, in a fixed order: time, channel, result,
 * person, correction mark.
 */
function recordCaption(record: PurchaseActivityRecord): string {
  // One of the three marks is enough, so a record counts as corrected even if it names no earlier
  // record but its origin contains CORRECTION.
  const isCorrected =
    record.recordOrigin?.includes("CORRECTION") ||
    record.correctionOfRecordRef ||
    record.correctionOfRef;
  const parts = [
    formatPlanTime(record.contactTime),
    contactChannelLabel(record.contactChannel),
    contactResultLabel(record.contactResult),
    record.executorName,
    isCorrected && "已更正",
  ];
  // Missing parts fall out before joining, so no separator is left dangling. With a time, a
  // channel and a result, but no name and no correction, three parts remain with two dots between
  // them.
  return parts.filter(Boolean).join(" · ");
}
