/*
 * Puts together the card of one task. `describeCard` first turns the task and the display settings
 * into a view, and the parts then draw from it from top to bottom: header, matter, completion
 * items, offers, tags, suggestion, footer. The completion button is built here, but the suggestion
 * or the footer decides where it appears. Presses that finish something go out through the host's
 * callbacks, and a purchase order gets a frame that can itself be pressed.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { theme } from "@/component/theme";
import { CrmTagsSection } from "@/module/tags/CrmTagsSection";
import type { TaskPresentationMode } from "@/session/api/taskContract";
import { CommonStore } from "@/session/commonStore";
import type { AiTask } from "../aiTask";
import { Offers, Suggestion, TaskMatter } from "./CardContent";
import { CardFooter } from "./CardFooter";
import { CardHeader } from "./CardHeader";
import { CompleteButton } from "./CompleteButton";
import { CompletionItem } from "./CompletionItem";
import { openChat } from "./cardActions";
import { describeCard } from "./describeCard";
import { look } from "./look";
import { PurchaseFollowupBlock } from "./visit/PurchaseFollowupBlock";

interface AiTaskCardProps {
  task: AiTask;
  onComplete: (task: AiTask) => void;
  /**
   * While set, it blocks the completion button and also the confirm buttons of the completion
   * items.
   */
  isCompleting?: boolean;
  mode?: TaskPresentationMode;
  /** It is the inner part of a plan row, which draws the frame and the title. */
  planVariant?: boolean;
  /**
   * Handed on to `describeCard`; leaving it out counts as false.
   */
  renka?: boolean;
  /** The host's own actions, in place of the completion button. */
  planActions?: ReactNode;
  /** Without it the completion items have no buttons. */
  onCompletionItemAction?: ((itemRef: string, method: string) => void) | undefined;
  /**
   * Blocks the completion button alone: the completion items look at `isCompleting` instead.
   */
  completionDisabled?: boolean;
}

/** The card of a task in either task view. It never changes the task itself: its host does. */
export const AiTaskCard = observer((props: AiTaskCardProps) => {
  const { task, isCompleting = false, planVariant = false, planActions } = props;
  // The parts read the fields of `view.task`, while `onComplete` hands back the very `task` that
  // the host passed in.
  const view = describeCard(task, {
    mode: props.mode ?? "GOVERNED_MVR",
    renka: props.renka ?? false,
    planVariant,
    providerType: CommonStore.user?.providerType,
  });
  const { traits, taggedContact } = view;

  // A function, because the two places want different sizes: small beside the suggestion, large in
  // the footer of a purchase order.
  const completeButton = (large: boolean) => (
    <CompleteButton
      view={view}
      large={large}
      isCompleting={isCompleting}
      disabled={props.completionDisabled ?? false}
      onPress={() => props.onComplete(task)}
    />
  );
  // Built once and placed once: a rule's card hands it to the follow-up block to put before its
  // actions, any other card shows it right after the offers.
  const crmTags = taggedContact !== undefined && (
    <View style={styles.tagRow}>
      <CrmTagsSection wxContactId={taggedContact} variant="task-inline" />
    </View>
  );

  // Both frames below wrap the same content. In legacy mode without contact actions the footer
  // draws no completion button, so the suggestion's heading carries it, unless the host brings its
  // own actions.
  const content = (
    <>
      <View style={styles.parts}>
        <CardHeader header={view.header} />
        <TaskMatter view={view} />
        {view.completionItems.map((item) => (
          <CompletionItem
            key={item.itemRef}
            item={item}
            disabled={isCompleting}
            onAction={props.onCompletionItemAction}
          />
        ))}
        <Offers {...view.task.bizData} />
        {traits.isRule ? <PurchaseFollowupBlock task={task} beforeActions={crmTags} /> : crmTags}
        {view.hasSuggestion && (
          <Suggestion
            reply={view.task.bizData.suggestedReply}
            action={!traits.hasContactActions && !planActions && completeButton(false)}
          />
        )}
      </View>
      <CardFooter
        view={view}
        planActions={planActions}
        completeButton={completeButton(traits.isPurchaseOrder)}
      />
    </>
  );

  const frame = planVariant ? undefined : look.frame;
  if (!traits.isPurchaseOrder) {
    return (
      <View testID="ai-task-card" style={frame}>
        {content}
      </View>
    );
  }
  // The whole surface opens the chat, yet it stays out of the focus order. An accessible parent
  // would be read as one element and hide the buttons inside it from a screen reader.
  return (
    <Pressable
      testID="ai-task-purchase-order-card"
      accessible={false}
      tabIndex={-1}
      style={frame}
      onPress={() => openChat(view.purchaseLinks.card)}
    >
      {content}
    </Pressable>
  );
});

/**
 * The -10 of `tagRow` mirrors the gap of 10 in `parts`, so the two have to change together.
 */
const styles = StyleSheet.create({
  /** The row is tall enough to tap, so it needs no gaps: this cancels them. */
  tagRow: { marginVertical: -10 },
  parts: { gap: 10, padding: theme.space.m },
});
