/*
 * Renders a task's purchase follow-up: the plan with its stages, a suggested reply if there is
 * one, and a row of buttons. The texts come ready from `blockTexts`, where an empty one means that
 * its line is left out. A button opens nothing here but hands the task and its follow-up to the
 * shared `cardSheets`. As a MobX observer, the block draws itself again when a newer suggestion
 * arrives there.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { AiTask } from "../../aiTask";
import { isPurchaseFollowup } from "../../visitModel/purchaseFollowup";
import { Suggestion } from "../CardContent";
import { look } from "../look";
import { blockTexts, isInitialCare } from "./blockTexts";
import { cardSheets, type OpenCardSheet } from "./cardSheets";
import { readRuleCard } from "./ruleCard";

interface PurchaseFollowupBlockProps {
  task: AiTask;
  /** Stands between the suggestion and the actions. */
  beforeActions?: ReactNode;
}

/** The body of a rule card: whom to visit about what, and the ways to do it. */
export const PurchaseFollowupBlock = observer((props: PurchaseFollowupBlockProps) => {
  const { task } = props;
  const followup = task.purchaseFollowup;
  // The rest of the block needs a valid follow-up, as `blockTexts` goes through its nodes, so this
  // check has to come first.
  if (!isPurchaseFollowup(followup)) {
    return <Text style={look.error}>回访信息待核实，请刷新后再处理</Text>;
  }
  const { planName, stages } = blockTexts(followup);
  const { reread } = cardSheets;
  // The reread suggestion counts only for this very task object, not for another object with the
  // same data. If it is empty, the card's own suggestion is used, and if that is empty too, none
  // is shown.
  const reply =
    (reread?.task === task && reread.suggestedReply) || readRuleCard(task).bizData.suggestedReply;
  // The first part of each entry is the kind of sheet to open, and also the button's key and the
  // end of its test id, as in `purchase-manual`.
  const actions: [OpenCardSheet["kind"], string][] = [
    ["materials", isInitialCare(followup) ? "准备图文" : "查看已购商品"],
    ["manual", "补录回访"],
    ["complete", "标记完成"],
  ];
  return (
    <>
      <View style={look.box}>
        <Text style={[look.text, look.strong]}>{planName}</Text>
        {stages.map(({ planTaskRef, ...stage }) => (
          <Stage key={planTaskRef} {...stage} />
        ))}
      </View>
      {reply !== "" && <Suggestion reply={reply} action={null} />}
      {props.beforeActions}
      <View style={[look.divided, styles.actions]}>
        {actions.map(([kind, label]) => (
          <Button
            text={label}
            key={kind}
            testID={`purchase-${kind}`}
            style={styles.action}
            onPress={() => cardSheets.open({ kind, task, followup })}
          />
        ))}
      </View>
    </>
  );
});

type StageTexts = Omit<ReturnType<typeof blockTexts>["stages"][number], "planTaskRef">;

/**
 * A requirement's text can serve as its key because `blockTexts` leaves no text twice within a
 * stage.
 */
const Stage = ({ heading, purchaseDate, note, requirements }: StageTexts) => (
  <View style={[look.divided, styles.stage]}>
    <Text style={look.heading}>{heading}</Text>
    {purchaseDate !== "" && <Text style={look.note}>消费 {purchaseDate}</Text>}
    {note !== "" && <Text style={look.note}>{note}</Text>}
    {requirements.length > 0 && <Text style={look.note}>回访参考</Text>}
    {requirements.map((text, index) => (
      <Text key={text} style={look.text}>{`${index + 1}. ${text}`}</Text>
    ))}
  </View>
);

const styles = StyleSheet.create({
  stage: { gap: 2, paddingTop: theme.space.s },
  /** The row ends the card, and takes the place of its lower padding. */
  actions: { flexDirection: "row", marginBottom: -theme.space.m },
  action: { flex: 1, alignItems: "center" },
});
