/*
 * Renders the part of the visit form that says how a contact went, over which channel and when.
 * Values are read from the sheet store's draft and presses go back through the store, so the only
 * state held here is whether the date picker was opened. When the form's contact is fixed, result
 * and channel turn into plain text, while the time keeps its button.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { BusinessDatePicker } from "@/component/form/date/BusinessDatePicker";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { formatPlanTime } from "../../plan/protocol/planTimes";
import { contactChannelLabel, contactResultLabel } from "../../visitModel/contactCodes";
import { Choice } from "../purchaseControls";
import { purchaseStyles } from "../purchaseStyles";
import { formStyles, Section } from "./formParts";
import type { VisitSheetStore } from "./VisitSheetStore";
import { hasFixedContact } from "./visitForm";

/**
 * The keys are the channel codes that go into the draft, and their order is the order of the
 * choices. A draft channel that is not among them leaves every choice unmarked.
 */
const CHANNELS = { PHONE: "电话", OFFLINE: "当面", WECHAT: "微信" };

interface Props {
  store: VisitSheetStore;
}

/** The contact's result, channel and time. */
export const ContactFields = observer(({ store }: Props) => {
  const { contactResult, contactChannel } = store.draft.values;
  // Guards the result and the channel only. The contact time below can still be changed in a fixed
  // contact, as long as the store is editable.
  const isFixed = hasFixedContact(store.form);
  return (
    <Section label="本次联系结果">
      {isFixed ? (
        <Text style={purchaseStyles.body}>
          {contactResultLabel(contactResult)} · 保留原记录联系结果
        </Text>
      ) : (
        <ResultChoices store={store} />
      )}
      {contactResult !== "" && <Text style={purchaseStyles.caption}>{resultCaption(store)}</Text>}
      <View style={[purchaseStyles.row, styles.spread]}>
        {isFixed ? (
          <Text style={purchaseStyles.body}>
            {contactChannelLabel(contactChannel)} · 保留原记录渠道
          </Text>
        ) : (
          <View role="radiogroup" aria-label="联系渠道" style={formStyles.choices}>
            {Object.entries(CHANNELS).map(([channel, label]) => (
              <Choice
                key={channel}
                testID={`purchase-channel-${channel}`}
                chosen={channel === contactChannel}
                disabled={!store.editable}
                onPress={() => store.update({ contactChannel: channel })}
              >
                {label}
              </Choice>
            ))}
          </View>
        )}
        <ContactTime store={store} />
      </View>
    </Section>
  );
});

/**
 * Completion is tested first, so its caption wins over the result: a completion with NOT_REACHED
 * still reads as a confirmed visit. The caller leaves the caption out while no result is chosen.
 */
function resultCaption({ mode, draft }: VisitSheetStore): string {
  if (mode === "completion") return "按人工确认完成本卡回访，联系结果和沟通事项按实际记录。";
  return draft.values.contactResult === "NOT_REACHED"
    ? "本次只留联系记录，回访继续待办。"
    : "只记录本次实际沟通的阶段和事项。";
}

const ResultChoices = observer(({ store }: Props) => {
  // Built on each render because the first label depends on the store: with a current stage it
  // speaks of this stage, without one of this contact.
  const results = [
    {
      result: "COMMUNICATED",
      icon: "✓",
      label: store.currentStage ? "本阶段已联系" : "本次已联系",
    },
    { result: "NOT_REACHED", icon: "↗", label: "未联系上" },
  ];
  return (
    <View role="radiogroup" aria-label="本次联系结果" style={formStyles.choices}>
      {results.map(({ result, icon, label }) => (
        <Choice
          key={result}
          testID={`purchase-result-${result}`}
          icon={icon}
          chosen={result === store.draft.values.contactResult}
          disabled={!store.editable}
          style={[formStyles.share, styles.result]}
          onPress={() => store.chooseResult(result)}
        >
          {label}
        </Choice>
      ))}
    </View>
  );
});

/**
 * A new contactTime that reaches VisitDraft.edit can also change the ticked stages, as long as
 * those still follow the time.
 */
const ContactTime = observer(({ store }: Props) => {
  const [isPicking, setIsPicking] = useState(false);
  const { contactTime } = store.draft.values;
  // The picker needs both isPicking and an editable store, so it hides when the form turns
  // read-only while it is open. Hiding it that way does not reset isPicking; onClose does.
  return (
    <>
      <Button
        text={`${formatPlanTime(contactTime)} ✎`}
        testID="purchase-contact-time"
        aria-label="修改实际联系时间"
        disabled={!store.editable}
        onPress={() => setIsPicking(true)}
      />
      <BusinessDatePicker
        visible={isPicking && store.editable}
        title="选择实际联系时间"
        mode="dayAndTime"
        value={contactTime}
        onConfirm={(chosen) => store.update({ contactTime: chosen })}
        onClose={() => setIsPicking(false)}
      />
    </>
  );
});

const styles = StyleSheet.create({
  spread: { justifyContent: "space-between" },
  result: { paddingVertical: theme.space.s },
});
