/*
 * Lists the draft's stages and, under each involved one, the requirements that can be ticked as
 * covered. Both kinds of ticks live in the draft, as the lists `involved` and `covered`, and are
 * changed through the store; local state only remembers whether the section is open. The current
 * stage stands as a heading without a checkbox, so it can't be unticked here.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { requirementKey, toggle } from "../../visitModel/activityDraft";
import { canRecordRequirements, nodeStatus } from "../../visitModel/contactCodes";
import type { PurchaseFollowupNode } from "../../visitModel/purchaseFollowup";
import { Control } from "../purchaseControls";
import { purchaseStyles } from "../purchaseStyles";
import { Disclosure } from "./formParts";
import type { VisitSheetStore } from "./VisitSheetStore";

/** The other stages that the same contact has covered, and what was confirmed in it. */
export const RelatedStages = observer(({ store }: { store: VisitSheetStore }) => {
  const isCorrection = store.mode === "correction";
  // The mode sets only the initial state: a correction starts open, a new record closed. Toggles
  // after that are kept even while the section is hidden, because the component stays mounted when
  // it returns null.
  const [isOpen, setIsOpen] = useState(isCorrection);
  const { stages, values } = store.draft;
  // Hiding the section does not clear its ticks from the draft.
  if (!canRecordRequirements(values.contactResult) || stages.length === 0) return null;
  return (
    <Disclosure
      title="关联其他阶段与沟通事项"
      testID="purchase-facts-toggle"
      isOpen={isOpen}
      onToggle={() => setIsOpen(!isOpen)}
    >
      <Text style={purchaseStyles.caption}>
        {isCorrection
          ? "只勾选本次实际联系的阶段与沟通事项。"
          : "只勾选本次实际联系的额外阶段与沟通事项，最多32个阶段。"}
      </Text>
      {stages.map((stage) => (
        <Stage key={stage.planTaskRef} store={store} stage={stage} />
      ))}
    </Disclosure>
  );
});

const Stage = observer((props: { store: VisitSheetStore; stage: PurchaseFollowupNode }) => {
  const { store, stage } = props;
  const { planTaskRef, title } = stage;
  const { involved, covered } = store.draft.values;
  // Decides whether the requirements show, for the current stage as well: its heading is there
  // regardless, but its requirements appear only while its planTaskRef is in `involved`.
  const isInvolved = involved.includes(planTaskRef);
  // The current stage is recognised by object identity, so store.currentStage must be the very
  // object in draft.stages. A copy with the same planTaskRef would get a checkbox instead of the
  // heading.
  return (
    <View>
      {stage === store.currentStage ? (
        <Text style={[purchaseStyles.label, styles.current]}>{title} · 本次阶段</Text>
      ) : (
        <Tick
          testID={`purchase-extra-${planTaskRef}`}
          text={`${title} · ${nodeStatus(stage.status)} · 本次也已联系`}
          isTicked={isInvolved}
          disabled={!store.editable}
          onPress={() => store.selectNode(planTaskRef)}
        />
      )}
      <View style={styles.requirements}>
        {(isInvolved ? stage.requirements : []).map(({ requirementRef, text }) => {
          // `covered` is one flat list for all stages, so the key is made from both refs. With
          // requirementRef alone, two stages sharing a requirement would be ticked together.
          const key = requirementKey(planTaskRef, requirementRef);
          return (
            <Tick
              key={key}
              testID={`purchase-fact-${planTaskRef}-${requirementRef}`}
              text={text}
              isTicked={covered.includes(key)}
              disabled={!store.editable}
              onPress={() => store.update({ covered: toggle(covered, key) })}
            />
          );
        })}
      </View>
    </View>
  );
});

interface TickProps {
  testID: string;
  text: string;
  isTicked: boolean;
  disabled: boolean;
  onPress: () => void;
}

/**
 * The box sign is part of the visible text only. The aria-label leaves it out, and aria-checked
 * carries the state instead. The remaining props are spread last, so a `style` added to TickProps
 * would replace the one set here.
 */
const Tick = ({ text, isTicked, ...props }: TickProps) => (
  <Control role="checkbox" aria-label={text} aria-checked={isTicked} style={styles.tick} {...props}>
    <Text style={isTicked ? purchaseStyles.link : purchaseStyles.body}>
      {isTicked ? "☑" : "☐"} {text}
    </Text>
  </Control>
);

const styles = StyleSheet.create({
  current: { marginTop: theme.space.s },
  requirements: { paddingLeft: theme.space.l },
  tick: { minHeight: theme.touch, justifyContent: "center" },
});
