/*
 * Lays out the body of the visit sheet from one store: customer, notices and current stage first,
 * then contact, content and feedback, and last the related stages and the follow-up. It keeps no
 * state of its own; typed text goes straight back through store.update. The mode decides how much
 * appears, as a completion drops the last two parts and words its content label as a confirmation.
 * Saving lies outside, and contentRef lets the owner put the focus on the content field.
 */
import { observer } from "mobx-react-lite";
import type { Ref } from "react";
import { StyleSheet, View } from "react-native";
import { Text, type TextInputHandle } from "@/component/Text";
import { theme } from "@/component/theme";
import { clean } from "../../card/visit/blockTexts";
import { PendingPlanAction } from "../../plan/PendingPlanAction";
import type { PurchaseFollowupNode } from "../../visitModel/purchaseFollowup";
import { purchaseStyles } from "../purchaseStyles";
import { ContactFields } from "./ContactFields";
import { FollowupFields } from "./FollowupFields";
import { Disclosure, NoteField, Section } from "./formParts";
import { RelatedStages } from "./RelatedStages";
import type { VisitSheetStore } from "./VisitSheetStore";

interface PurchaseActivityFormProps {
  store: VisitSheetStore;
  contentRef: Ref<TextInputHandle>;
}

export const PurchaseActivityForm = observer(({ store, contentRef }: PurchaseActivityFormProps) => {
  // draft.toggleFeedback is handed over below without its object. That works because VisitDraft
  // makes its methods with autoBind; an unbound one would lose `this`.
  const { form, mode, draft, editable, currentStage, openAction } = store;
  const isUnreached = draft.values.contactResult === "NOT_REACHED";
  const spokenLabel = isUnreached ? "联系情况（必填）" : "实际沟通内容（必填）";
  // The mode wins over the result: a completion with NOT_REACHED still gets the confirmation
  // label. The placeholder further down looks at the result alone, so the mode does not change it.
  const contentLabel = mode === "completion" ? "完成确认记录（可补充实际沟通）" : spokenLabel;
  // The awaiting notice takes the place of the completion hint, so at most one of them shows. The
  // notice itself locks nothing: the text fields go by `editable`, and the feedback section can
  // still be opened and closed for reading while they are locked.
  return (
    <>
      <View style={purchaseStyles.stack}>
        {!!form.customerName && <Text style={purchaseStyles.label}>{form.customerName}</Text>}
        {store.phase.name === "awaiting" ? (
          <Text style={[purchaseStyles.caption, styles.notice]}>
            结果待确认期间，原表单只读。关闭后重新进入仍使用同一请求查询；请勿重复补录。
          </Text>
        ) : (
          mode === "completion" && (
            <Text style={purchaseStyles.caption}>
              确认已完成本卡回访，将保存手动确认记录并更新待办；可修改实际联系渠道、时间和内容。
            </Text>
          )
        )}
        {openAction && (
          <PendingPlanAction
            operation={openAction}
            busy={store.busy}
            onRetry={store.retryOpenAction}
          />
        )}
        {currentStage && <CurrentStage stage={currentStage} />}
      </View>
      <ContactFields store={store} />
      <Section label={contentLabel}>
        <NoteField
          ref={contentRef}
          testID="purchase-record-content"
          aria-label={contentLabel}
          placeholder={
            isUnreached ? "简单记一句，例如：电话未接，明天再联系" : "记一句这次实际聊了什么"
          }
          maxLength={10000}
          editable={editable}
          value={draft.values.content}
          onChangeText={(content) => store.update({ content })}
        />
      </Section>
      <Disclosure
        title="客户反馈"
        testID="purchase-feedback-toggle"
        isOpen={draft.isFeedbackOpen}
        onToggle={draft.toggleFeedback}
      >
        <NoteField
          testID="purchase-record-feedback"
          aria-label="客户反馈"
          placeholder="只记录客户真实反馈"
          maxLength={4000}
          editable={editable}
          value={draft.values.customerFeedback}
          onChangeText={(customerFeedback) => store.update({ customerFeedback })}
        />
      </Disclosure>
      {mode !== "completion" && <RelatedStages store={store} />}
      {mode !== "completion" && <FollowupFields store={store} />}
    </>
  );
});

/**
 * Gives the stage as plain text; ticking requirements is left to RelatedStages. Date and note
 * appear only if `clean` leaves something of them, but what is printed is the uncleaned value.
 * Requirements are numbered by position, so index 0 reads "1.", while requirementRef serves as the
 * key and must be unique within the stage.
 */
const CurrentStage = ({ stage }: { stage: PurchaseFollowupNode }) => (
  <View testID="purchase-current-stage" style={styles.stage}>
    <View style={purchaseStyles.row}>
      <Text style={purchaseStyles.label}>{stage.title}</Text>
      <Text style={styles.tag}>本次阶段</Text>
    </View>
    {!!clean(stage.purchaseDate) && (
      <Text style={purchaseStyles.caption}>消费 {stage.purchaseDate}</Text>
    )}
    {!!clean(stage.note) && <Text style={purchaseStyles.caption}>{stage.note}</Text>}
    {stage.requirements.map(({ requirementRef, text }, index) => (
      <Text key={requirementRef} style={purchaseStyles.body}>{`${index + 1}. ${text}`}</Text>
    ))}
  </View>
);

/**
 * In the awaiting text `notice` stands after the shared caption style, so its colour replaces the
 * caption's secondary one.
 */
const styles = StyleSheet.create({
  notice: {
    padding: 10,
    borderRadius: theme.radius.m,
    backgroundColor: "#FFF3DF",
    color: "#8A4F00",
  },
  stage: {
    gap: theme.space.xs,
    padding: theme.space.m,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.inset,
  },
  tag: {
    paddingHorizontal: 6,
    borderRadius: theme.radius.s,
    backgroundColor: "#E2EAFF",
    fontSize: 11,
    lineHeight: 18,
    color: theme.color.accent,
  },
});
