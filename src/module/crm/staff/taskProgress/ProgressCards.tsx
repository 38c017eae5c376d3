/*
 * Draws task rules and customer states as a grid of tabs, each with its figures above its name. It
 * holds no state: the caller passes the active id and receives the pressed one, and the highlight
 * follows once a new active id comes back.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { FigureText } from "@/component/label/FigureText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import type { Id } from "@/core/reading/answer";
import { type Card, cardFigures } from "./progressTable";

interface ProgressCardsProps {
  cards: Card[];
  /**
   * Compared with taskRuleId by ===, so it must have the same type as in the cards: the string "6"
   * would mark no card whose id is the number 6.
   */
  active: Id;
  onPress: (rule: Id) => void;
}

/** The rules and the customer states, four to a row. */
export function ProgressCards({ cards, active, onPress }: ProgressCardsProps) {
  // An empty grid would still take up its bottom margin.
  if (cards.length === 0) return null;
  return (
    <View role="tablist" style={styles.grid}>
      {cards.map((card) => {
        const isActive = card.taskRuleId === active;
        return (
          <Pressable
            key={card.taskRuleId}
            role="tab"
            aria-selected={isActive}
            aria-label={`${card.taskName} ${card.finishItemNum}/${card.itemNum}`}
            style={styles.place}
            onPress={() => onPress(card.taskRuleId)}
          >
            <View style={[styles.card, isActive && styles.activeCard]}>
              <FigureText
                text={cardFigures(card)}
                style={[styles.figures, isActive && styles.active]}
              />
              <Text style={[styles.name, isActive && styles.active]}>{card.taskName}</Text>
            </View>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * The padding of 3 around each quarter leaves 6 between neighbours. The grid's margin of -3 takes
 * back the outer 3, so the cards line up with the edges of the box; marginBottom overrides it
 * below.
 */
const styles = StyleSheet.create({
  grid: { flexDirection: "row", flexWrap: "wrap", margin: -3, marginBottom: theme.space.s },
  place: { width: "25%", padding: 3 },
  card: {
    flexGrow: 1,
    minHeight: 56,
    paddingVertical: 6,
    alignItems: "center",
    justifyContent: "center",
    gap: 2,
    borderWidth: 1,
    borderColor: theme.color.line,
    borderRadius: theme.radius.m,
  },
  activeCard: { borderColor: colors.taskActive },
  figures: { fontSize: 15, fontWeight: "700", textAlign: "center", color: theme.color.text },
  name: {
    alignSelf: "stretch",
    fontSize: 11,
    textAlign: "center",
    color: theme.color.textSecondary,
  },
  active: { color: colors.taskActive },
});
