/*
 * Chooses the closing actions of a card from the view's traits and draws them in a divided row,
 * loose below the content, or not at all. `Source` leads to the chat through `openChat`; beside it
 * stands either the host's actions or the completion button that the card has built.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { PressStop } from "@/component/button/PressStop";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { TaskIcon } from "../TaskIcon";
import { openChat } from "./cardActions";
import type { SourceAction } from "./chatLinks";
import type { CardView } from "./describeCard";
import { look } from "./look";
import { RenkaCardAction } from "./RenkaCardAction";

interface CardFooterProps {
  view: CardView;
  planActions: ReactNode;
  completeButton: ReactNode;
}

/** The way to the source message, and the way to finish the task. */
export function CardFooter({ view, planActions, completeButton }: CardFooterProps) {
  const { isRule, isLegacy, isGuarded, hasContactActions } = view.traits;
  const source = view.source && <Source {...view.source} />;
  // The wrapper keeps a press on the host's actions from reaching a purchase order's card, which
  // opens the chat. Null lets `??` below fall back to the completion button.
  const hostActions = planActions ? <PressStop>{planActions}</PressStop> : null;

  // Without contact actions the first match decides: a rule shows nothing, legacy mode shows just
  // the host's actions, and otherwise host actions stand without a frame. A guarded task keeps its
  // source link above them, as in 聊天记录 before 计划. A card with none of these goes on to the framed
  // row.
  if (!hasContactActions) {
    if (isRule) return null;
    if (isLegacy) return hostActions;
    if (hostActions) {
      return (
        <>
          {isGuarded && <View style={styles.alone}>{source}</View>}
          {hostActions}
        </>
      );
    }
  }
  // A rule's card that gets here shows its source and no way to complete it.
  return (
    <View style={[look.divided, styles.frame]}>
      {source}
      {!isRule && <View style={styles.end}>{hostActions ?? completeButton}</View>}
    </View>
  );
}

const Source = ({ label, text, icon, link, reason }: SourceAction) => (
  <RenkaCardAction label={label} reason={reason} onPress={() => openChat(link)}>
    <TaskIcon name={icon} />
    <Text style={styles.source}>{text}</Text>
  </RenkaCardAction>
);

const styles = StyleSheet.create({
  frame: {
    minHeight: 54,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.s,
    marginHorizontal: theme.space.m,
  },
  end: { flex: 1, alignItems: "flex-end" },
  alone: { alignSelf: "flex-start", marginHorizontal: theme.space.m },
  source: { fontSize: theme.font.body, color: theme.color.textSecondary },
});
