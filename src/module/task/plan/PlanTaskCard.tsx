/*
 * Renders one row of the plan: a head with position, title, reason and follow-up box, then the
 * shared card, then the notice of an open write. The row keeps no state. It derives what may be
 * pressed from the item and its pending write through `planControls`, and hands each press to
 * `screen`. What `screen` and its store change comes back through the observer, which renders the
 * row again.
 */
import { computed } from "mobx";
import { observer } from "mobx-react-lite";
import { Pressable, StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { twoDigits } from "@/core/numbers/twoDigits";
import { taskPresentationMode } from "@/session/api/taskContract";
import { isRuleTask } from "../aiTask";
import { AiTaskCard } from "../card/AiTaskCard";
import { readCard } from "../card/cardFields";
import { ACCENT_FILL, look, WARNING } from "../card/look";
import { renkaCardKind } from "../card/renkaCard";
import { completionWord } from "../categories/categories";
import { TaskIcon, type TaskIconName } from "../TaskIcon";
import { PendingPlanAction } from "./PendingPlanAction";
import type { PlanScreenStore } from "./PlanScreenStore";
import { ProposalLines } from "./ProposalLines";
import { pendingProgress, planControls } from "./planControls";
import { followupLines } from "./planTexts";
import type { PlanItem } from "./protocol/planItem";

interface PlanTaskCardProps {
  item: PlanItem;
  /**
   * Counts from 0, while the row shows positions from 1.
   */
  index: number;
  screen: PlanScreenStore;
}

/** A row of the plan: the shared task card, with the plan's own title, notes and buttons. */
export const PlanTaskCard = observer(({ item, index, screen }: PlanTaskCardProps) => {
  const { store } = screen;
  const { card, planTaskRef } = item;
  // `screen` drops a completion, confirmation or retry while the task is busy, so the row disables
  // its buttons meanwhile instead of letting a press do nothing.
  const busy = store.isBusy(planTaskRef);
  // Through a computed value, so that the open writes of other tasks don't re-render this row.
  const controls = planControls(item, computed(() => store.pendingFor(planTaskRef)).get());
  // `sheet` is the mode that `openSheet` gets, and without one the row has no button for later.
  // `notice` is the operation that the block below the card offers to retry.
  const { sheet, notice } = controls;
  const contract = store.context?.taskContract;
  // Counts only while the store has no task contract. Once there is one, it decides the mode for
  // the row whatever the origin. Here an origin other than `LEGACY_QNDA` counts as governed.
  const modeByOrigin = item.origin === "LEGACY_QNDA" ? "LEGACY_QNDA" : "GOVERNED_MVR";
  // A rule task gives the shared card no `planActions`. Of the two buttons built below, only
  // `later` is then shown, in a row of its own under the card, and completing is left to the
  // card's `onComplete`.
  const isRule = isRuleTask(card);

  // Built once and shown in one of two places: inside `actions`, or below the card of a rule task.
  // The two exclude each other through `isRule`, so its `testID` stays unique within the row.
  const later = sheet && (
    <Action
      testID={`plan-followup-${planTaskRef}`}
      text="稍后跟进"
      icon="calendar"
      disabled={busy}
      onPress={() => screen.openSheet(item, sheet)}
    />
  );
  // Only version 1 leaves out the divider, side margins and minimum height of `ownRow`. Another
  // version, or a card without `bizData`, gets them.
  const isFooter = card.bizData?.employeeContactActionsVersion === 1;
  // The completion button stays in place and is merely disabled when the task can't be completed,
  // whereas `later` disappears altogether when there is no sheet to open.
  const actions = (
    <View
      testID={`plan-actions-${planTaskRef}`}
      style={[styles.actions, !isFooter && styles.ownRow]}
    >
      {later}
      <Action
        testID={`plan-complete-${planTaskRef}`}
        text={completionWord(card.taskType) ?? "标记完成"}
        icon="checkCircle"
        isMain
        disabled={!controls.complete || busy}
        onPress={() => screen.complete(item)}
      />
    </View>
  );

  // Confirm callbacks are passed only where `controls` allows them, so undefined means that this
  // row can't confirm. The reason is tested with a ternary because `&&` would leave an empty
  // string directly in a View, which React Native accepts only inside a Text.
  return (
    <View testID="plan-task-card" style={look.frame}>
      <View style={styles.head}>
        <View style={styles.titleRow}>
          <Text style={styles.position}>{twoDigits(index + 1)}</Text>
          <Text style={styles.title}>{card.taskTitle || card.subType}</Text>
        </View>
        {item.selectionReason && !renkaCardKind(readCard(card), store.isRenka) ? (
          <Text style={look.note}>{item.selectionReason}</Text>
        ) : null}
        {item.followup && (
          <FollowupBox
            item={item}
            busy={busy}
            onConfirm={controls.confirmProposal ? () => screen.confirmProposal(item) : undefined}
          />
        )}
      </View>
      <AiTaskCard
        planVariant
        task={card}
        renka={store.isRenka}
        mode={contract ? taskPresentationMode(contract) : modeByOrigin}
        isCompleting={busy}
        completionDisabled={!controls.complete || busy}
        planActions={isRule ? undefined : actions}
        onComplete={() => screen.complete(item)}
        onCompletionItemAction={
          controls.confirmItem ? (ref, method) => screen.confirmItem(item, ref, method) : undefined
        }
      />
      {isRule && later && <View style={[styles.actions, styles.ownRow]}>{later}</View>}
      {notice && (
        <View style={styles.notice}>
          <PendingPlanAction
            operation={notice}
            busy={busy}
            onRetry={() => screen.retryPending(item)}
          />
        </View>
      )}
    </View>
  );
});

interface FollowupBoxProps {
  item: PlanItem;
  busy: boolean;
  /**
   * Undefined if the proposal can't be confirmed now; its lines are then shown without the button.
   */
  onConfirm: (() => void) | undefined;
}

function FollowupBox({ item, busy, onConfirm }: FollowupBoxProps) {
  // Each line serves as its own React key, so the lines within `facts`, and those within
  // `warnings`, must differ from each other.
  const { facts, warnings } = followupLines(item);
  // `confirmProposal` takes its `proposalId` from the same function, so for one item the proposal
  // on show is the one that a press confirms. Keep both on this source.
  const proposal = pendingProgress(item);
  return (
    <View style={[look.box, styles.followup]}>
      {facts.map((line) => (
        <Text key={line} style={look.note}>
          {line}
        </Text>
      ))}
      {warnings.map((line) => (
        <Text key={line} style={[look.note, styles.warning]}>
          {line}
        </Text>
      ))}
      {item.todayLinked && <Text style={look.note}>已安排到今日清单，两处是同一件事</Text>}
      {proposal && (
        <>
          <Text style={[look.note, styles.warning]}>AI 识别到新进展，需核对后确认</Text>
          <ProposalLines proposal={proposal} />
          {onConfirm && (
            <Button
              text="确认这个新进展"
              disabled={busy}
              style={styles.confirm}
              onPress={onConfirm}
            />
          )}
        </>
      )}
    </View>
  );
}

interface ActionProps {
  testID: string;
  text: string;
  icon: TaskIconName;
  isMain?: boolean;
  disabled: boolean;
  onPress: () => void;
}

/**
 * The props not named here, which are `testID`, `disabled` and `onPress`, are spread onto the
 * Pressable. A prop added to `ActionProps` goes there too unless it is taken out in this list.
 */
function Action({ text, icon, isMain, ...props }: ActionProps) {
  const color = isMain ? theme.color.accent : theme.color.textSecondary;
  // The Pressable is the touch area and the pill inside it the visible button, so feedback for
  // pressed and disabled is set on the outer element and fades both icon and text.
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [
        look.row,
        look.target,
        pressed && look.pressed,
        props.disabled && look.faded,
      ]}
      {...props}
    >
      <View style={[look.row, styles.pill, isMain && styles.mainPill]}>
        <TaskIcon name={icon} color={color} />
        <Text style={[styles.actionText, { color }]}>{text}</Text>
      </View>
    </Pressable>
  );
}

/**
 * The radius of `pill` is half its height, 17 of 34, which makes the ends round; change the two
 * together. `ownRow` spreads `look.divided` first, so its own height and margin win over equal
 * keys there.
 */
const styles = StyleSheet.create({
  head: { gap: 6, paddingHorizontal: theme.space.m, paddingTop: theme.space.m },
  titleRow: { flexDirection: "row", alignItems: "flex-start", gap: theme.space.s },
  position: {
    paddingHorizontal: 6,
    overflow: "hidden",
    borderRadius: 6,
    backgroundColor: ACCENT_FILL,
    fontSize: theme.font.caption,
    lineHeight: 22,
    fontWeight: "700",
    color: theme.color.accent,
  },
  title: {
    flex: 1,
    fontSize: theme.font.base,
    lineHeight: 22,
    fontWeight: "700",
    color: theme.color.text,
  },
  followup: { gap: 2 },
  warning: { color: WARNING.text },
  confirm: { marginBottom: -10 },
  actions: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "flex-end",
    gap: theme.space.s,
  },
  ownRow: { ...look.divided, minHeight: 54, marginHorizontal: theme.space.m },
  pill: { height: 34, paddingHorizontal: 10, borderRadius: 17, backgroundColor: theme.color.inset },
  mainPill: { backgroundColor: ACCENT_FILL },
  actionText: { fontSize: theme.font.body },
  notice: { paddingHorizontal: theme.space.m, paddingBottom: theme.space.m },
});
